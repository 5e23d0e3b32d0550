// A track of rewards, one for each threshold that a running count passes. The owning module writes the count and the
// claimed flags from the server's data. Each kind of module claims with a request of its own.
#pragma once

#include "base/Delegate.h"
#include "base/OrderedMap.h"
#include "client/features/daily/activities/ActivityComponent.h"
#include "client/features/items/stuff/StuffData.h"

#include <optional>
#include <vector>

namespace config {
struct ActivityCumulativeRewardDefine;
}
namespace protocol {
enum class MessageID : int32_t;
}

namespace client {

class ActivityCumulativeRewardComponent : public ActivityComponent {
public:
    std::vector<int32_t> NeedValue; // the thresholds, in table order
    std::vector<bool> Rewarded;     // one for each threshold
    int32_t CountValue = 0;

    ActivityComponentEnum TypeEnum() const final { return ActivityComponentEnum::CumulativeReward; }
    bool HasCanReward() const;
    // Takes the server's flags, by threshold. Thresholds that the track doesn't have are ignored.
    void SetRewarded(const OrderedMap<int32_t, bool>& claimed);
    Maybe<const config::ActivityCumulativeRewardDefine> GetDefineByCumulativeCount(int32_t count) const;
    Maybe<const config::ActivityCumulativeRewardDefine> GetDefineByCumulativeIndex(int32_t index) const;
    // Claims, grants and shows the reward of a step, and of all others that wait. `onReward` runs only on success.
    void TryReward(int32_t index, Action onReward = {});

protected:
    ActivityCumulativeRewardComponent(int32_t componentID, ActivityModuleBase* parent);

    // Tells the player if not.
    virtual bool MayClaim() const { return true; }
    virtual void SendClaim(int32_t index, Action onReward) = 0;
    template <protocol::MessageID Id, class Request>
    void Claim(const Request& request, int32_t index, Action onReward);

private:
    std::optional<int32_t> FirstReward() const;

    bool isClaiming_ = false;
    StuffData::Stuffs claimed_; // still to be shown
};

class ExchangeModuleCumulativeRewardComponent final : public ActivityCumulativeRewardComponent {
public:
    ExchangeModuleCumulativeRewardComponent(int32_t componentID, int32_t exchangeID, ActivityModuleBase* parent)
        : ActivityCumulativeRewardComponent(componentID, parent), ExchangeID(exchangeID) {}

    const int32_t ExchangeID; // whose count drives the track

private:
    void SendClaim(int32_t index, Action onReward) override;
};

class QuestModuleCumulativeRewardComponent final : public ActivityCumulativeRewardComponent {
public:
    QuestModuleCumulativeRewardComponent(int32_t componentID, ActivityModuleBase* parent)
        : ActivityCumulativeRewardComponent(componentID, parent) {}

private:
    void SendClaim(int32_t index, Action onReward) override;
};

class RewardDrawModuleCumulativeRewardComponent final : public ActivityCumulativeRewardComponent {
public:
    RewardDrawModuleCumulativeRewardComponent(int32_t componentID, ActivityModuleBase* parent)
        : ActivityCumulativeRewardComponent(componentID, parent) {}

private:
    bool MayClaim() const override;
    void SendClaim(int32_t index, Action onReward) override;
};

} // namespace client
