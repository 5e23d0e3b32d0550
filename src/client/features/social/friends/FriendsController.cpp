/*
 * Keeps the friends, friend requests and blacklist in step with the server, and finds or
 * recommends players. The lists come with the login through InitModel or from
 * RequestRefreshFriendModel; RefreshModelLocalData then adds the player's archived values and
 * requests lists that the login didn't bring. Changes go out as FriendAction requests, through Act
 * or SendFriendRequest, and reach the model only after the server's answer. List loads still in
 * flight at that moment are asked again, so that an older reply can't undo the change.
 */
#include "client/features/social/friends/FriendsController.h"

#include "base/Exceptions.h"
#include "base/Logger.h"
#include "client/archive/Archive.h"
#include "client/services/NamedSteps.h"
#include "client/session/PlayerController.h"
#include "client/session/RefusalTips.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "framework/common/PlayerCode.h"
#include "framework/event/EventDispatcher.h"
#include "framework/time/TimeController.h"
#include "framework/time/TimeEventController.h"
#include "framework/time/TimeEvents.h"
#include "network/PushMessageHandlers.h"
#include "platform/ui/TextField.h"

#include <algorithm>

namespace client {

using config::MessageType;
using protocol::Code;
using protocol::MessageID;
using protocol::SocialAction;

CONTROLLER(FriendsController)
PUSH_STEP(FriendsController, FriendNotifyAction, FriendNotify)
NAMED_STEP_WITH(FriendsController, InitModel, protocol::GetFriendInfoS2C) {
    FriendsController::Instance().InitModel(data);
}
NAMED_STEP(FriendsController, RefreshModelLocalData) {
    FriendsController::Instance().RefreshModelLocalData();
}

namespace {

constexpr float SecondsToRetry = 10;
constexpr std::string_view LastRefresh = "LastManualRefreshRecommendFriendsTime";
constexpr std::string_view AskedRecommended = "SendReqRecommendUID";

// Game time in seconds, the unit of the timestamps and waiting times it is compared with here.
int64_t Now() {
    return TimeController::Instance().GetGameTime();
}

} // namespace

void FriendsController::OnModuleInitialize() {
    model_ = GetModel<FriendsModel>();
    // The subscription is kept so that OnModuleUninitialize can cancel it. The stored data is
    // checked against the new day before the energy information is asked for.
    newDay_ = EventDispatcher::Listen(EventDef::CustomOfTheClock, [this] {
        model_->CheckModelData();
        RequestGetEnergyInfo();
    });
}

void FriendsController::OnModuleUninitialize() {
    newDay_.Cancel();
    retry_.Cancel();
    requests_.Cancel();
    // A flag left set would make the next login skip its own loading of the lists in
    // RefreshModelLocalData.
    hasLists_ = false;
    lastFindTime_ = 0; // the next player doesn't wait for this one's search
}

void FriendsController::InitModel(const protocol::GetFriendInfoS2C& reply) {
    // Tells RefreshModelLocalData, which takes the flag back, that the lists are already here.
    hasLists_ = true;
    model_->InitWithRsp(reply);
    RequestGetEnergyInfo();
}

void FriendsController::RefreshModelLocalData() {
    model_->LoadGainedToday();
    lastManualRefresh_ = Archive::LoadValue<int64_t>(FriendsModel::ArchiveTable, LastRefresh, ArchiveType::Player);
    Archive::LoadObject(askedRecommended_, FriendsModel::ArchiveTable, AskedRecommended, ArchiveType::Player,
                        FriendsModel::IDs());
    model_->CheckModelData();
    // If InitModel has run, it has already filled the lists and asked for the energy information.
    // The flag is used up here, so a later run without a new reply loads both again.
    if (std::exchange(hasLists_, false)) return;
    RequestRefreshFriendModel(); // the login went on without them
    RequestGetEnergyInfo();
}

// The push only says what has changed, so the data itself is requested anew. A type without a case
// throws.
void FriendsController::FriendNotifyAction(const protocol::FriendNotifyS2C& push) {
    using Type = protocol::FriendNotifyS2C_NotifyType;
    switch (push.NotifyType) {
    case Type::FriendInfo: return RequestRefreshFriendModel();
    case Type::FriendEnergyInfo: return RequestGetEnergyInfo();
    }
    throw base::ArgumentOutOfRangeException(Format("客户端没有{0}该类型好友系统推送消息的处理", push.NotifyType));
}

void FriendsController::RequestRefreshFriendModel() {
    // Each load takes a new number, and only the reply to the newest is used. If load 3 starts
    // while load 2 is in flight, the reply to 2 finds listLoad_ at 3 and is dropped, whether it
    // succeeded or failed.
    const auto apply = [this, load = ++listLoad_](const Response<MessageID::GetFriendInfo>& reply) {
        if (load != listLoad_) return;
        if (reply) return model_->InitWithRsp(*reply);
        // The timer calls this method again, which first cancels the timer. So one retry is
        // pending at a time, and retries end with the first success.
        retry_ = TimeEventController::Every(SecondsToRetry, Bind<&FriendsController::RequestRefreshFriendModel>(this));
    };
    retry_.Cancel();
    // The guard is off because a newer load has to go out even while an older one is in flight.
    requests_.Ask<MessageID::GetFriendInfo>({}, apply,
                                            {.failureLog = "请求获取好友功能信息失败！code:{0}",
                                             .guard = RequestGuard::None,
                                             .useMask = false}); // the old lists can be used meanwhile
}

// After a reconnection, the reply to an earlier request can arrive after those to later ones.
void FriendsController::ReplaceOldLoads() {
    // A reply composed before the change would restore the old lists. Asking again raises the load
    // number, which makes that reply void.
    if (requests_.IsInFlight(MessageID::GetFriendInfo)) RequestRefreshFriendModel();
    if (requests_.IsInFlight(MessageID::FriendGetEnergyInfo)) RequestGetEnergyInfo();
}

// --- questions

bool FriendsController::IsInBlacklist(int64_t uid) const {
    return std::ranges::any_of(BlacklistList(), [&](const auto& user) { return user->UID == uid; });
}

int32_t FriendsController::FriendsMaximum() {
    return config::Global::Define()->FriendsMaximum;
}

bool FriendsController::IsBlacklistFull() const {
    return static_cast<int32_t>(BlacklistList().size()) == config::Global::Define()->BlacklistMaximum;
}

// Gives the time since the last login in whole units, rounded down: 90 minutes become 1 hour and
// 1500 minutes become 1 day. Less than a minute, or a timestamp ahead of the clock, counts as 1
// minute. From 31 days on the state is LongAgo, still with the number of days.
FriendsController::OnlineState FriendsController::GetOnlineState(const UserBaseInfo& user) {
    if (user.IsOnline) return {Presence::Online, 0};
    const int64_t minutes = (Now() - user.LastLoginTimestamp) / 60;
    const int64_t days = minutes / (24 * 60);
    const auto state = [](Presence presence, int64_t value) {
        return OnlineState{presence, static_cast<int32_t>(value)};
    };
    if (days > 30) return state(Presence::LongAgo, days);
    if (days > 0) return state(Presence::Days, days);
    if (minutes >= 60) return state(Presence::Hours, minutes / 60);
    return state(Presence::Minutes, std::max<int64_t>(minutes, 1));
}

// Differs from GetOnlineState in its limits: a unit is used up to its highest whole value, and
// anything beyond goes to the next unit with at least 1. 3540 seconds are 59 minutes, while 3541
// seconds are already 1 hour. Past 29 full days the result is LongAgo with the value 0.
FriendsController::OnlineState FriendsController::GetRoundedOnlineState(const UserBaseInfo& user) {
    if (user.IsOnline) return {Presence::Online, 0};
    const int64_t seconds = Now() - user.LastLoginTimestamp;
    struct Unit {
        Presence presence;
        int64_t length;
        int64_t most;
    };
    for (const auto& [presence, length, most] :
         {Unit{Presence::Minutes, 60, 59}, Unit{Presence::Hours, 3600, 23}, Unit{Presence::Days, 86400, 29}})
        if (seconds <= most * length) return {presence, static_cast<int32_t>(std::max<int64_t>(seconds / length, 1))};
    return {Presence::LongAgo, 0};
}

// --- friends

void FriendsController::TryMakeFriend(Ref<UserBaseInfo> user, Action onDone, bool showErrorTips, Action onAsked) {
    // With no local obstacle the request goes out at once. Otherwise showErrorTips decides whether
    // the player learns the reason or nothing happens.
    const int64_t uid = user->UID;
    if (!IsFriend(uid) && !IsFriendsListFull() && !IsInBlacklist(uid))
        return SendFriendRequest(std::move(user), std::move(onDone), std::move(onAsked));
    if (!showErrorTips) return;
    if (IsFriend(uid)) return MessageBoxView::ShowTips(MessageType::AlreadyIsFriend);
    if (IsFriendsListFull()) return MessageBoxView::ShowTips(MessageType::OwnFriendListMaximum);
    // The one obstacle left is the blacklist. The player is asked first, and the friend request is
    // sent only after the removal from the blacklist has succeeded.
    const auto ask = Bind(this, [this, user, onDone, onAsked] { SendFriendRequest(user, onDone, onAsked); });
    MessageBoxView::Show(MessageType::Blacklist2MakeFriend,
                         Bind(this, [this, uid, ask] { RequestRemoveFromBlacklist(uid, ask); }));
}

void FriendsController::SendFriendRequest(Ref<UserBaseInfo> user, Action onDone, Action onAsked) {
    // This tip is shown even if the caller of TryMakeFriend wanted no error tips.
    if (user->UID == PlayerController::Instance().PlayerID)
        return MessageBoxView::ShowTips(MessageType::CannotAddFriendSelf);
    // The lambda captures nothing and takes all it needs as parameters. Those are kept in the
    // coroutine's frame, whereas captures would be gone with the lambda when this method returns,
    // before the reply arrives.
    const auto send = [](FriendsController& self, Ref<UserBaseInfo> who, Action done, Action asked) -> Task<> {
        const auto reply = co_await self.requests_.Ask<MessageID::FriendAction>(
            {.Action = SocialAction::Social_FriendApply, .TargetId = who->UID});
        if (reply.IsDuplicate) co_return;
        // Runs before the check below, which ends the coroutine for codes it doesn't accept. It
        // lets the caller note that the other player still has to answer.
        if (reply.Code == Code::WaitFriendReply && asked) asked();
        if (!CheckNetCodeSuccess(reply.Code)) co_return;
        // The model is changed before done runs, so the caller's code already sees the new friend
        // and the request gone.
        self.model_->AddFriend(who);
        self.model_->RemoveFromRequestFriendList(who->UID);
        self.ReplaceOldLoads();
        if (done) done();
        MessageBoxView::ShowTips(MessageType::AddFriendSuccess);
    };
    requests_.Run(send(*this, std::move(user), std::move(onDone), std::move(onAsked)));
}

void FriendsController::AcceptAllFriendRequests() {
    // The loop needs its own copy, because accepted requests are removed from the model's list.
    // Only the last user may raise a tip, so a full friend list is reported once and not for every
    // request.
    const Users users = RequestFriendList();
    for (const Ref<UserBaseInfo>& user : users) TryMakeFriend(user, {}, user == users.back());
}

// The common path of the simple actions: onDone runs after Code::Success, onFailed after any other
// code, and either may be empty. A duplicate reply runs neither. Loads in flight are replaced
// last, when the callback has already changed the model.
void FriendsController::Act(SocialAction action, int64_t uid, std::string_view failureLog, Action onDone,
                            Action onFailed) {
    const auto apply = [this, onDone, onFailed](const Response<MessageID::FriendAction>& reply) {
        if (reply.IsDuplicate) return;
        if (const Action& next = reply.Code == Code::Success ? onDone : onFailed) next();
        ReplaceOldLoads();
    };
    requests_.Ask<MessageID::FriendAction>(
        {.Action = action, .TargetId = uid}, apply,
        {.failureLog = failureLog, .useMask = action != SocialAction::Social_RemoveBlack});
}

// The request leaves the model only when the server has agreed; after a failure it stays in the
// list.
void FriendsController::RejectFriendRequest(int64_t uid, Action onDone) {
    Act(SocialAction::Social_RejectFriend, uid, "拒绝好友申请失败！code:{0}", Bind(this, [this, uid, onDone] {
            model_->RemoveFromRequestFriendList(uid);
            if (onDone) onDone();
        }));
}

void FriendsController::RequestRemoveFromFriendList(int64_t uid, Action onDone) {
    Act(SocialAction::Social_RemoveFriend, uid, "删除好友失败！code:{0}", Bind(this, [this, uid, onDone] {
            model_->RemoveFriend(uid);
            // The set is written back only if the player was in it.
            if (askedRecommended_.erase(uid) > 0) SaveAskedRecommended(); // may be asked again
            if (onDone) onDone();
        }));
}

void FriendsController::TryAdd2Blacklist(Ref<UserBaseInfo> user, Action onDone) {
    if (IsBlacklistFull()) return MessageBoxView::ShowTips(MessageType::BlacklistMaximumLimit);
    Act(SocialAction::Social_AddBlack, user->UID, "添加黑名单失败！code:{0}", Bind(this, [this, user, onDone] {
            // Blocking also ends a friendship, so the user moves from one list to the other.
            model_->AddBlacklist(user);
            model_->RemoveFriend(user->UID);
            if (onDone) onDone();
        }));
}

void FriendsController::AskToBlock(Ref<UserBaseInfo> user, Action onDone) {
    const MessageType question =
        IsFriend(user->UID) ? MessageType::ChatViewSelectBlockFriend : MessageType::ChatViewSelectBlockStranger;
    // The name goes into a text with markup, so it is escaped to be shown as the player wrote it.
    MessageBoxView::Show(question, Bind(this, [this, user, onDone] { TryAdd2Blacklist(user, onDone); }), {},
                         ui::EscapeMarkup(user->Name()));
}

void FriendsController::RequestRemoveFromBlacklist(int64_t uid, Action onDone) {
    Act(SocialAction::Social_RemoveBlack, uid, "移出黑名单失败！code:{0}", Bind(this, [this, uid, onDone] {
            model_->RemoveFromBlacklist(uid);
            if (onDone) onDone();
        }));
}

// The request has no value: it turns the server's switch to its other state. So it must only be sent for a change, and
// the switch on the screen follows the model again after a refusal.
void FriendsController::RejectFriendRequestSwitcher(bool isOn) {
    const auto show = [this](bool value) {
        return Bind(this, [this, value] { model_->ModifyHasRejectedFriendRequest(value); });
    };
    if (isOn == HasRejectedFriendRequest()) return;
    // The switch has no target player, hence the 0. If the model holds false and the player turns
    // it on, success writes true and a refusal writes false again.
    Act(SocialAction::Social_ChangeFriendAllowSwitch, 0, "切换是否接受好友申请状态失败！code:{0}", show(isOn),
        show(!isOn));
}

void FriendsController::CleanupFriendRequests() {
    Act(SocialAction::Social_CleanFriendApplies, 0, "清空好友申请列表失败！code:{0}",
        Bind(this, [this] { model_->RemoveAllRequestFriendList(); }));
}

// --- the search for players

Task<FriendsController::Users> FriendsController::SearchPlayers(std::string idCode) {
    const auto refuse = [](MessageType type, const auto&... values) {
        MessageBoxView::ShowTips(type, values...);
        return Users();
    };
    if (idCode.empty()) co_return refuse(MessageType::FindUIDFormatIncorrect);
    // With the last search at 100, a waiting time of 10 and the clock at 104, wait is 6 and goes
    // into the tip. At 110 it is 0 and the search may go on.
    if (const int64_t wait = lastFindTime_ + config::Global::Define()->FindFriendsCDtime - Now(); wait > 0)
        co_return refuse(MessageType::InFindFriendsCD, wait);
    const protocol::FindPlayersC2S request{.Ids = PlayersWithCode(idCode)};
    // A code that yields no id is answered here, without a request to the server.
    if (request.Ids.empty()) co_return refuse(MessageType::CannotFindPlayer);
    const auto reply = co_await requests_.Ask<MessageID::FindPlayers>(request);
    if (reply.IsDuplicate) co_return Users();
    if (!reply) {
        RefusalTips::Show(reply.Code);
        co_return Users();
    }
    // An unknown player is no failure for the server.
    if (reply->Players.empty()) co_return refuse(MessageType::CannotFindPlayer);
    // The waiting time starts only after a search that found someone, so a mistyped code can be
    // corrected at once.
    lastFindTime_ = Now();
    Users found;
    for (const protocol::PlayerInfo& player : reply->Players) found.push_back(ToUserBaseInfo(player));
    co_return found;
}

void FriendsController::RequestRefreshRecommendFriends(bool isRefresh, Delegate<void(const Users&)> onLoaded) {
    const auto apply = [this, isRefresh, onLoaded](const Response<MessageID::GetRecommendFriend>& reply) {
        Users users;
        if (reply.Code != Code::Success) {
            GAME_ERROR("推荐好友列表获取失败，手动:{0},code:{1}", isRefresh, reply.Code);
            // The caller gets an empty list on failure too, so it isn't left waiting. The marks
            // and the refresh time stay as they were.
            return onLoaded(users);
        }
        if (reply)
            for (const protocol::PlayerInfo& player : reply->Players) users.push_back(ToUserBaseInfo(player));
        GAME_LOG("手动:{0},推荐好友个数：{1}", isRefresh, users.size());
        // Marks are kept only for players who are still recommended: with 5 and 7 marked and a new
        // list of 7 and 9, only 7 remains. This keeps the archived set from growing without end.
        const size_t dropped = std::erase_if(askedRecommended_, [&](int64_t uid) {
            return std::ranges::none_of(users, [&](const auto& user) { return user->UID == uid; });
        });
        if (dropped > 0) SaveAskedRecommended();
        if (isRefresh) {
            // An automatic load doesn't postpone the next manual refresh. The time is archived
            // because RefreshModelLocalData reads it back at the next login.
            lastManualRefresh_ = Now();
            Archive::SaveValue(lastManualRefresh_, FriendsModel::ArchiveTable, LastRefresh, ArchiveType::Player, true);
        }
        onLoaded(users);
    };
    // Each caller needs an answer, also while another request is in flight.
    requests_.Ask<MessageID::GetRecommendFriend>({.Refresh = isRefresh}, apply, {.guard = RequestGuard::None});
}

// The earliest time for the next manual refresh. RequestRefreshRecommendFriends doesn't compare it
// with the clock, so that is up to the caller.
int64_t FriendsController::NextRecommendRefreshTime() const {
    return lastManualRefresh_ + config::Global::Define()->FindFriendsCDtime;
}

void FriendsController::MarkRecommendAsked(int64_t uid) {
    // The archive is written only when the player wasn't marked before.
    if (askedRecommended_.insert(uid).second) SaveAskedRecommended();
}

void FriendsController::SaveAskedRecommended() const {
    Archive::SaveObject(askedRecommended_, FriendsModel::ArchiveTable, AskedRecommended, ArchiveType::Player, true);
}

} // namespace client
