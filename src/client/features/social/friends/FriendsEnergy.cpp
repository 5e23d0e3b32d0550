/*
 * Loads, collects and gives the daily energy gifts between friends, and answers what the views ask
 * about them. A request changes nothing until a successful reply comes; then the model changes
 * first, so that callbacks, view commands and the quest sync find the new state. The daily count
 * and the sets of waiting and given gifts come from the server at each load and are kept up by the
 * actions in between. A failed reply is logged and leaves the model as it was.
 */
#include "base/Logger.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffTranslator.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/social/friends/FriendEvents.h"
#include "client/features/social/friends/FriendsController.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/Global.h"
#include "config/enums/QuestOccasion.h"
#include "config/records/GlobalDefine.h"

#include <algorithm>

namespace client {

using config::MessageType;
using protocol::Code;
using protocol::MessageID;

bool FriendsController::CheckNetCodeSuccess(Code code) {
    if (code == Code::Success) return true;
    GAME_WARNING("好友系统服务器返回错误码：{0}", code);
    return false;
}

// The count must be below the limit: with a limit of 20, a count of 19 allows one more gift, and
// 20 allows none.
bool FriendsController::CanGainEnergyToday() const {
    return EnergyGainTimesToday() < config::Global::Define()->CollectEnergyMaxNum;
}

bool FriendsController::CanSendEnergyToFriends() const {
    return std::ranges::any_of(FriendsList(), [&](const auto& user) { return NotSendEnergyToPlayer(user->UID); });
}

// The daily limit holds back collecting alone. At the limit this is still true as long as one
// friend has got no gift.
bool FriendsController::CanExchangeEnergy() const {
    return (CanGainEnergyToday() && CanGainEnergyFromFriends()) || CanSendEnergyToFriends();
}

// For a friend in neither set this is false and PlayerNotSendEnergy true; for one whose gift was
// collected both are false, which lets a view tell the two cases apart.
bool FriendsController::CanGetPlayerEnergy(int64_t uid) const {
    return model_->CanGainEnergyFromFriendUID.contains(uid) &&
           !model_->TodayGainedEnergyFromFriendUidSet().contains(uid);
}

bool FriendsController::PlayerNotSendEnergy(int64_t uid) const {
    return !model_->CanGainEnergyFromFriendUID.contains(uid) &&
           !model_->TodayGainedEnergyFromFriendUidSet().contains(uid);
}

void FriendsController::RequestGetEnergyInfo() {
    // Each call takes a new number, so when two loads overlap, only the reply to the latest is
    // applied.
    const auto apply = [this, load = ++energyLoad_](const Response<MessageID::FriendGetEnergyInfo>& reply) {
        if (load != energyLoad_) return;
        if (!CheckNetCodeSuccess(reply.Code)) {
            GAME_WARNING("请求获取好友赠送鸭蛋信息失败!code:{0}", reply.Code);
            return;
        }
        const auto info = reply ? *reply : protocol::FriendGetEnergyInfoS2C();
        model_->EnergyGainTimesToday = info.TodayCollectTimes;
        model_->CanGainEnergyFromFriendUID = {info.CanCollectPlayerIds.begin(), info.CanCollectPlayerIds.end()};
        // A gift that the server offers isn't collected yet, so its local mark goes. With the mark
        // left, CanGetPlayerEnergy would refuse a gift that waits.
        model_->SetGainedToday(info.CanCollectPlayerIds, false);
        model_->GivenEnergyToFriendUID = {info.TodayGivenPlayerIds.begin(), info.TodayGivenPlayerIds.end()};
        SendCmd(UICMD::RefreshAllFriendsEnergyInfo);
    };
    requests_.Ask<MessageID::FriendGetEnergyInfo>({}, apply, {.guard = RequestGuard::None});
}

void FriendsController::RequestGetEnergyFromFriend(int64_t uid, Action onDone) {
    const auto apply = [this, uid, onDone](const Response<MessageID::FriendCollectEnergy>& reply) {
        if (reply.IsDuplicate) return;
        if (!CheckNetCodeSuccess(reply.Code)) {
            GAME_WARNING("领取玩家赠送的鸭蛋服务器返回错误，code:{0}", reply.Code);
            return;
        }
        // A success without a body grants nothing, but the gift still counts as collected.
        const StuffData::Stuffs gained = Grant(reply ? reply->Rewards : std::vector<protocol::Stuff>());
        model_->CanGainEnergyFromFriendUID.erase(uid);
        model_->EnergyGainTimesToday++;
        model_->SetGainedToday({uid}, true);
        ReplaceOldLoads();
        if (onDone) onDone();
        SendCmd(UICMD::GainFriendsEnergy, gained);
    };
    requests_.Ask<MessageID::FriendCollectEnergy>({.PlayerId = uid}, apply);
}

void FriendsController::RequestGiveEnergyToFriend(int64_t uid, Action onDone) {
    const auto apply = [this, uid, onDone](const Response<MessageID::FriendGiveEnergy>& reply) {
        if (reply.IsDuplicate) return;
        if (!CheckNetCodeSuccess(reply.Code)) {
            GAME_WARNING("给玩家{0}赠送鸭蛋服务器返回错误，code:{1}", uid, reply.Code);
            return;
        }
        model_->GivenEnergyToFriendUID.insert(uid);
        ReplaceOldLoads();
        if (onDone) onDone();
        SendCmd(UICMD::GiveEnergyToFriend);
        QuestController::Instance().RequestSyncQuest(config::QuestOccasion::GivenFriendEnergy);
    };
    requests_.Ask<MessageID::FriendGiveEnergy>({.PlayerId = uid}, apply);
}

void FriendsController::RequestQuickGainFriendsEnergy() {
    // The coroutine gets the controller as a parameter, which is copied into its frame. A capture
    // would live in the lambda object, which is gone once this function returns, while the
    // coroutine still waits for the reply.
    const auto run = [](FriendsController& self) -> Task<> {
        const auto reply = co_await self.requests_.Ask<MessageID::FriendOneKeyEnergy>();
        if (reply.IsDuplicate) co_return;
        if (!CheckNetCodeSuccess(reply.Code)) {
            GAME_WARNING("一键获取玩家列表中所有赠送的鸭蛋，服务器返回错误，code:{0}", reply.Code);
            co_return;
        }
        const auto info = reply ? *reply : protocol::FriendOneKeyEnergyS2C();
        FriendsModel& model = *self.model_;
        for (const int64_t uid : info.CollectPlayerIds) model.CanGainEnergyFromFriendUID.erase(uid);
        // Adds one for each friend collected from: at 3, a reply with 2 ids makes 5.
        model.EnergyGainTimesToday += static_cast<int32_t>(info.CollectPlayerIds.size());
        model.SetGainedToday(info.CollectPlayerIds, true);
        // Must be read before the loop marks the whole friend list as given; afterwards it would
        // be false, and the tip would not show.
        const bool hasGiven = self.CanSendEnergyToFriends();
        for (const Ref<UserBaseInfo>& user : self.FriendsList()) model.GivenEnergyToFriendUID.insert(user->UID);
        self.ReplaceOldLoads();
        if (hasGiven) MessageBoxView::ShowTips(MessageType::GiveEnergyToFriendSuccess);
        const StuffData::Stuffs gained = Grant(info.Rewards);
        self.SendCmd(UICMD::RefreshAllFriendsEnergyInfo);
        self.SendCmd(UICMD::GainFriendsEnergy, gained);
        QuestController::Instance().RequestSyncQuest(config::QuestOccasion::GivenFriendEnergy);
    };
    requests_.Run(run(*this));
}

// Adds the rewards to the settlement and returns them in their gameplay form, which the callers
// pass on with GainFriendsEnergy.
StuffData::Stuffs FriendsController::Grant(const std::vector<protocol::Stuff>& rewards) {
    StuffData::Stuffs gained = StuffTranslator::ToGamePlay(rewards);
    SettlementController::Instance().AddStuffs(gained, config::ItemChangeReason::Other);
    return gained;
}

} // namespace client
