/*
 * Tracks the thresholds of a cumulative reward and claims those that have been reached. NeedValue
 * and Rewarded run in parallel, one entry for each threshold. TryReward checks whether a claim may
 * start, the subclass's SendClaim builds its own request, and Claim sends it. Each successful
 * reply leads to the next open threshold, and the collected rewards are shown together at the end.
 */
#include "client/features/daily/activities/ActivityCumulativeRewardComponent.h"

#include "battle/config/ConfigData.h"
#include "client/features/daily/activities/ActivityScheduleController.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/records/ActivityCumulativeRewardDefine.h"
#include "network/NetManager.h"

#include <algorithm>
#include <utility>

namespace client {

ActivityCumulativeRewardComponent::ActivityCumulativeRewardComponent(int32_t componentID, ActivityModuleBase* parent)
    : ActivityComponent(componentID, parent) {
    for (const config::ActivityCumulativeRewardDefine& step : battle::ConfigData().ActivityCumulativeReward)
        if (step.ID == componentID) NeedValue.push_back(step.NeedValue);
    // Sized after the loop so that both lists match; all steps start as unclaimed.
    Rewarded.resize(NeedValue.size());
}

bool ActivityCumulativeRewardComponent::HasCanReward() const {
    return FirstReward().has_value();
}

// Stops at the first threshold above CountValue, so it relies on NeedValue being in ascending
// order. With thresholds 10, 20 and 50, a count of 25 and the first claimed, it returns 1.
std::optional<int32_t> ActivityCumulativeRewardComponent::FirstReward() const {
    for (size_t i = 0; i < NeedValue.size() && CountValue >= NeedValue[i]; i++)
        if (!Rewarded[i]) return static_cast<int32_t>(i);
    return std::nullopt;
}

// The map is keyed by threshold, not by index. A threshold missing from it keeps its present flag.
void ActivityCumulativeRewardComponent::SetRewarded(const OrderedMap<int32_t, bool>& claimed) {
    for (size_t i = 0; i < NeedValue.size(); i++)
        if (const bool* flag = claimed.Find(NeedValue[i])) Rewarded[i] = *flag;
}

Maybe<const config::ActivityCumulativeRewardDefine> ActivityCumulativeRewardComponent::GetDefineByCumulativeCount(
    int32_t count) const {
    // A count that isn't one of this component's thresholds gives null without a configuration
    // lookup.
    if (std::ranges::count(NeedValue, count) == 0) return nullptr;
    return battle::ConfigData().GetActivityCumulativeReward1(ComponentID, count);
}

Maybe<const config::ActivityCumulativeRewardDefine> ActivityCumulativeRewardComponent::GetDefineByCumulativeIndex(
    int32_t index) const {
    return index >= 0 && index < std::ssize(NeedValue) ? GetDefineByCumulativeCount(NeedValue[index]) : nullptr;
}

void ActivityCumulativeRewardComponent::TryReward(int32_t index, Action onReward) {
    // MayClaim comes last because it can show a message, and it may use the parent, which has been
    // tested by then. The flag keeps a second tap from starting another chain while a reply is
    // pending.
    if (!isClaiming_ && ParentModuleBase && GetDefineByCumulativeIndex(index) && MayClaim())
        SendClaim(index, std::move(onReward));
}

// The reply keeps the track alive: the reward is granted even if the activity was replaced meanwhile. The server gives
// out one reward at a time.
template <protocol::MessageID Id, class Request>
void ActivityCumulativeRewardComponent::Claim(const Request& request, int32_t index, Action onReward) {
    isClaiming_ = true;
    const Ref<ActivityCumulativeRewardComponent> self(this);
    network::NetManager::Call<Id>(request, [self, index, onReward](const auto& reply) {
        // Cleared on failure too, or one refused claim would block all later ones.
        self->isClaiming_ = false;
        if (reply) {
            // Rewards gather in claimed_ over the whole chain; nothing is shown until it ends.
            RewardFlow::Grant(reply->Reward, self->claimed_);
            self->Rewarded[index] = true;
            // SendClaim reads the parent's id, so the chain stops if the parent has gone.
            const auto next = self->ParentModuleBase ? self->FirstReward() : std::nullopt;
            if (next) return self->SendClaim(*next, onReward);
        }
        // A failure midway still shows what earlier replies granted: if the third claim is
        // refused, the first two rewards appear.
        if (self->claimed_.empty() || !network::NetManager::IsStarted()) return; // a logout answers the last claim
        // Empties claimed_ while handing it over, so the next chain doesn't show these rewards
        // again. onReward runs once for the chain, not once for each reward.
        RewardFlow::Show(std::exchange(self->claimed_, {}));
        if (onReward) onReward();
    });
}

void ExchangeModuleCumulativeRewardComponent::SendClaim(int32_t index, Action onReward) {
    // The server is told the threshold, not the index. The parent is used without a test, as
    // TryReward and Claim both make sure of it before they call.
    const protocol::ReqExchangeCumulativeRewardC2S request{
        .ActivityId = ParentModuleBase->ModuleID, .ExchangeId = ExchangeID, .NeedValue = NeedValue[index]};
    Claim<protocol::MessageID::ReqExchangeCumulativeReward>(request, index, std::move(onReward));
}

void QuestModuleCumulativeRewardComponent::SendClaim(int32_t index, Action onReward) {
    const protocol::ReqQuestCumulativeRewardC2S request{.ActivityId = ParentModuleBase->ModuleID,
                                                        .NeedValue = NeedValue[index]};
    Claim<protocol::MessageID::ReqQuestCumulativeReward>(request, index, std::move(onReward));
}

// Reward draws also need their schedule to be active. If it is missing or over, the player is told
// that the activity has ended and no request is sent.
bool RewardDrawModuleCumulativeRewardComponent::MayClaim() const {
    const Maybe<ScheduleActivityData> activity =
        ActivityScheduleController::Instance().GetScheduleActivityDataByScheduleID(ParentModuleBase->ScheduleID());
    if (activity && activity->IsActive()) return true;
    MessageBoxView::ShowTips(config::MessageType::ActivityEnd);
    return false;
}

void RewardDrawModuleCumulativeRewardComponent::SendClaim(int32_t index, Action onReward) {
    const protocol::ReqDrawCumulativeRewardC2S request{.ActivityId = ParentModuleBase->ModuleID,
                                                       .NeedValue = NeedValue[index]};
    Claim<protocol::MessageID::ReqDrawCumulativeReward>(request, index, std::move(onReward));
}

} // namespace client
