// The exchanges of a scheduled activity: what was collected in it for something lasting, each a number of times. Some
// exchanges start others over, which counts for a track of rewards.
#pragma once

#include "base/Delegate.h"
#include "client/features/daily/activities/ActivityModuleBase.h"
#include "client/features/items/stuff/StuffData.h"

namespace config {
struct ExchangeActivityDefine;
}
namespace protocol {
struct ExchangeData;
}

namespace client {

struct ExchangeRow;

class ActivityModuleExchange final : public ActivityModuleBase {
public:
    struct ExchangeData {
        const config::ExchangeActivityDefine& Define;
        StuffData::Stuffs CostStuffs; // of one exchange
        StuffData::Stuffs RewardStuffs;
        int32_t ExchangeTimes = 0; // since it was last started over

        int32_t ExchangeID() const;
        int32_t MaxExchangeTimes() const;
        bool EnoughExchangeTimes() const { return ExchangeTimes < MaxExchangeTimes(); }
    };
    enum class CantExchangeReason { None, ExchangeTimesMax, NotEnoughFodder, ActivityEnd };

    ActivityModuleExchange(int32_t moduleID, ScheduleActivityData& schedule,
                           const config::RelativeOpenDateInfo& dateInfo);

    const std::vector<ExchangeData>& ExchangeDatas() const { return exchanges_; } // in table order
    // The exchange that starts others over, or null.
    Maybe<const ExchangeData> CompositeExchange() const;
    std::string DescText() const;
    // What the first exchange gives: the prize that concerts and hunts show beside their quests.
    StuffData::Stuffs FirstReward() const;

    CantExchangeReason WhyNot(const ExchangeData& exchange) const;
    // Exchanges, grants and shows the rewards and refreshes all activity views, or tells the player why not.
    void TryReward(int32_t exchangeID, int32_t count = 1);
    // How lists show the exchange. `asksCount`: a tap opens the pop-up that asks how many times.
    ExchangeRow RowOf(const ExchangeData& exchange, bool asksCount);

    void RefreshExchangeCount(const protocol::ExchangeData& data);

    std::string ModuleName() const override;
    std::string GetActivityWndUrl() const override;
    bool GetRedDotState() const override;

private:
    Maybe<ExchangeData> Find(int32_t exchangeID);
    void OnExchanged(ExchangeData& exchange, int32_t count);
    bool HasFirstNotGemExchangeForStuff() const;

    std::vector<ExchangeData> exchanges_;
};

} // namespace client
