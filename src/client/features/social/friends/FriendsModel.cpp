/*
 * Keeps friends, blocked players and friend requests in memory, and the friends whose gift was
 * collected today in the player's archive as well. The Add and Remove methods change one list and
 * raise its events; InitWithRsp fills all three lists through them from one server reply. The gift
 * marks last for one logic day: LoadGainedToday reads them with the time of their last clearing,
 * and CheckModelData, which relies on that time and so must run later, clears them once it isn't
 * today.
 */
#include "client/features/social/friends/FriendsModel.h"

#include "client/archive/Archive.h"
#include "client/archive/DailyMark.h"
#include "client/features/social/friends/FriendEvents.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/ModelEvent.h"
#include "protocol/Request.h"

#include <algorithm>

namespace client {

MODEL(FriendsModel)

namespace {

// The archive finds the saved values by these keys, so changing one loses what players have saved
// under it.
constexpr std::string_view GainedToday = "TodayGainedEnergyFromFriendUidSet";
constexpr std::string_view LastClearing = "LastTimestampClearTodayGainedEnergyFromFriendUidSet";

auto FindUser(const FriendsModel::Users& list, int64_t uid) {
    return std::ranges::find(list, uid, [](const Ref<UserBaseInfo>& user) { return user->UID; });
}

void EraseUser(FriendsModel::Users& list, int64_t uid) {
    std::erase_if(list, [&](const Ref<UserBaseInfo>& user) { return user->UID == uid; });
}

} // namespace

Maybe<UserBaseInfo> FriendsModel::GetFriendInfo(int64_t uid) const {
    const auto found = FindUser(friends_, uid);
    return found == friends_.end() ? nullptr : found->Get();
}

// The lists are emptied first because the Add methods skip a player who is listed already, which
// would keep outdated records. The emptying raises events of its own, so a list that stays empty
// is announced too. AddBlacklist puts each player in front, so a reply with A, B, C gives C, B, A.
void FriendsModel::InitWithRsp(const protocol::GetFriendInfoS2C& reply) {
    RemoveAllRequestFriendList();
    friends_.clear();
    SendEvent(ModelEvent::OnFriendModelFriendListChanged);
    blacklist_.clear();
    SendEvent(ModelEvent::OnFriendModelBlacklistChanged);
    for (const protocol::PlayerInfo& player : reply.Friends) AddFriend(ToUserBaseInfo(player));
    for (const protocol::PlayerInfo& player : reply.Blacks) AddBlacklist(ToUserBaseInfo(player));
    for (const protocol::PlayerInfo& player : reply.Applies) AddRequestFriendList(ToUserBaseInfo(player));
    ModifyHasRejectedFriendRequest(reply.NoAcceptFriend);
}

void FriendsModel::AddFriend(const Ref<UserBaseInfo>& user) {
    if (FindUser(friends_, user->UID) != friends_.end()) return;
    friends_.push_back(user);
    SendEvent(ModelEvent::OnFriendModelFriendListChanged);
    EventDispatcher::TriggerEvent(EventDef::OnFriendListChanged);
}

void FriendsModel::AddBlacklist(const Ref<UserBaseInfo>& user) {
    if (FindUser(blacklist_, user->UID) != blacklist_.end()) return;
    blacklist_.insert(blacklist_.begin(), user);
    SendEvent(ModelEvent::OnFriendModelBlacklistChanged);
}

void FriendsModel::AddRequestFriendList(const Ref<UserBaseInfo>& user) {
    if (FindUser(requests_, user->UID) != requests_.end()) return;
    requests_.push_back(user);
    SendEvent(ModelEvent::OnFriendModelFriendRequestListChanged);
    EventDispatcher::TriggerEvent(EventDef::OnRequestFriendListChanged);
}

// As in the other Remove methods, the event is raised even if the player wasn't in the list.
void FriendsModel::RemoveFriend(int64_t uid) {
    EraseUser(friends_, uid);
    SendEvent(ModelEvent::OnFriendModelFriendListChanged);
}

void FriendsModel::RemoveFromBlacklist(int64_t uid) {
    EraseUser(blacklist_, uid);
    SendEvent(ModelEvent::OnFriendModelBlacklistChanged);
}

void FriendsModel::RemoveFromRequestFriendList(int64_t uid) {
    EraseUser(requests_, uid);
    SendEvent(ModelEvent::OnFriendModelFriendRequestListChanged);
    EventDispatcher::TriggerEvent(EventDef::OnRequestFriendListChanged);
}

void FriendsModel::RemoveAllRequestFriendList() {
    requests_.clear();
    SendEvent(ModelEvent::OnFriendModelFriendRequestListChanged);
    EventDispatcher::TriggerEvent(EventDef::OnRequestFriendListChanged);
}

void FriendsModel::ModifyHasRejectedFriendRequest(bool isOn) {
    hasRejectedFriendRequest_ = isOn;
    SendEvent(ModelEvent::OnFriendRequestGateChanged);
}

// One call either adds or removes, so a change shows in the size, and the archive is written just
// then. With 7 marked, adding 7 and 8 takes the size from 1 to 2 and saves; adding them again
// saves nothing.
void FriendsModel::SetGainedToday(const std::vector<int64_t>& uids, bool isGained) {
    const size_t before = gainedToday_.size();
    for (const int64_t uid : uids) {
        if (isGained)
            gainedToday_.insert(uid);
        else
            gainedToday_.erase(uid);
    }
    if (gainedToday_.size() != before) SaveTodayGainedEnergyFromFriendUidSet();
}

void FriendsModel::SaveTodayGainedEnergyFromFriendUidSet() const {
    Archive::SaveObject(gainedToday_, ArchiveTable, GainedToday, ArchiveType::Player, true);
}

void FriendsModel::LoadGainedToday() {
    lastClearing_ = Archive::LoadValue<int64_t>(ArchiveTable, LastClearing, ArchiveType::Player);
    Archive::LoadObject(gainedToday_, ArchiveTable, GainedToday, ArchiveType::Player, IDs());
}

// Further calls on the same day return at once. On a new day both the time and the emptied set are
// saved, so that the archive agrees with memory.
void FriendsModel::CheckModelData() {
    if (LogicDay::IsToday(lastClearing_)) return;
    lastClearing_ = LogicDay::Now();
    Archive::SaveValue(lastClearing_, ArchiveTable, LastClearing, ArchiveType::Player, true);
    gainedToday_.clear();
    SaveTodayGainedEnergyFromFriendUidSet();
}

// Writes nothing to the archive. The lists are emptied without their events; the request gate
// alone raises one.
void FriendsModel::Reset() {
    friends_.clear();
    blacklist_.clear();
    requests_.clear();
    EnergyGainTimesToday = 0;
    CanGainEnergyFromFriendUID.clear();
    GivenEnergyToFriendUID.clear();
    lastClearing_ = 0;
    ModifyHasRejectedFriendRequest(false);
}

} // namespace client
