// A month card: a bought service with a reward for each day, rewards for many claims, and privileges. It lasts for a
// period or for ever. Times are Unix seconds of game time.
#pragma once

#include "client/features/items/stuff/StuffData.h"
#include "client/features/progress/privileges/PrivilegeManager.h"
#include "framework/time/TimeEventController.h"

#include <map>
#include <optional>

namespace config {
struct SubscriptionServiceDefine;
}
namespace protocol {
struct Subscription;
}

namespace client {

class SubscribeData final : public Object, public IPrivileges {
public:
    // One that the player never had. An id without a row gives a card that does nothing.
    explicit SubscribeData(int32_t id);
    explicit SubscribeData(const protocol::Subscription& record);

    const int32_t ID;
    const config::SubscriptionServiceDefine& Define;
    const StuffData::Stuffs DailyRewardStuffs;
    int64_t BeginTimestamp = 0;
    int64_t LastDayRewardTimeStamp = 0; // 0: none since the card began
    int32_t RewardTimes = 0;            // claims that count for the accumulated rewards
    bool IsForeverActive = false;

    int64_t EndTimestamp() const { return endTimestamp_; } // 0 for a card without end
    // Bought or renewed now. Unclaimed days and the number of claims stay.
    void Begin(int64_t endTimestamp);
    void Stop() { expiry_.Cancel(); }

    bool InDuration() const;
    // Active, and ends within a day.
    bool IsLastDay() const;

    bool IsDailyRewarded() const;
    // The days whose reward can be claimed now. `debugSb` gets the steps of the calculation.
    int32_t GetAccumulationRewardTimes(std::string* debugSb = nullptr) const;

    // --- rewards for many claims, by index
    // Null for an item that the tables don't know.
    Ref<StuffData> GetAccTimesReward(int32_t idx) const;
    bool AccRewardedState(int32_t idx) const;
    // When all are claimed, they start over.
    void SetAccRewarded(int32_t idx);
    std::optional<int32_t> AccRewardToClaim() const;
    bool CanAccRewarded() const { return AccRewardToClaim().has_value(); }

    bool CanRewarded() const { return CanAccRewarded() || GetAccumulationRewardTimes() > 0; }
    std::vector<PrivilegeData> ActivePrivilegeData() const override;
    // Lends its privileges to the player until it ends. A renewed card goes on to its new end.
    void JoinPrivileges();
    // In the player's language, with their values. A malformed text is shown as it is.
    std::string PrivilegeName(int32_t idx) const;
    std::string ToString() const override;

private:
    void OutOfDate();
    void AnnouncePrivileges() const;

    int64_t endTimestamp_ = 0;
    std::map<int32_t, bool> rewardedStates_;
    Subscription expiry_;
};

} // namespace client
