// Parts that a local activity may have, with windows of their own: a track of rewards, a list of exchanges, a shop.
#pragma once

#include "base/OrderedMap.h"
#include "client/Names.h"
#include "client/features/items/stuff/StuffData.h"

#include <map>
#include <string>
#include <vector>

namespace config {
struct ActivityCumulativeRewardDefine;
struct ExchangeActivityDefine;
} // namespace config

namespace client {

class Activity;
class ShopData;

class ActivityBaseModule : public Object {
public:
    Activity& BelongActivity;

    // Its window, an item of "ActivityView".
    virtual std::string WndUI() const = 0;
    std::string GetWndUrl() const;

protected:
    explicit ActivityBaseModule(Activity& owner) : BelongActivity(owner) {}
};

struct CumulativeRewardData {
    int32_t NeedValue = 0;
    StuffData::Stuffs Rewards;
    bool Rewarded = false;
};

class CumulativeRewardModule final : public ActivityBaseModule {
public:
    CumulativeRewardModule(Activity& owner, int32_t cumulativeID);

    int32_t CurrentValue = 0; // written by the activity
    std::map<int32_t, CumulativeRewardData> NeedValueToRewards;

    std::string WndUI() const override { return {}; }
    // An unknown need value is logged.
    void SetRewardState(int32_t needValue, bool rewarded);
    bool CanAnyReward() const;
};

// The configured exchanges of a local activity, by their exchange ids.
class ExchangeModule final : public ActivityBaseModule {
public:
    struct ExchangeData {
        const config::ExchangeActivityDefine* Define;
        StuffData::Stuffs CostStuffs;
        StuffData::Stuffs RewardStuffs;
        int32_t SuperValue() const; // in percent
    };

    ExchangeModule(Activity& owner, int32_t exchangeActivityID);

    std::vector<ExchangeData> ExchangeDataList;

    std::string WndUI() const override;
    std::string TitleTxt() const;
    std::string DescTxt() const;
};

class ShopModule final : public ActivityBaseModule {
public:
    ShopModule(Activity& owner, int32_t shopID);

    Maybe<client::ShopData> ShopData() const;
    std::string WndUI() const override { return "FestivalExchangeWnd_1"; }
    std::string TitleTxt() const;

    // Whether the red dot tells the player that this commodity can be bought. Switching it off lasts until the activity
    // ends.
    bool IsPurchaseNotice(int32_t commodityID) const { return !mutedUntil_.Contains(commodityID); }
    void SetPurchaseNotice(int32_t commodityID, bool notice);
    bool AnyCanPurchaseNeedNotice() const;
    // Sets the red dot after a purchase.
    void RefreshNotice() const;

private:
    void SaveMutes() const;

    const int32_t shopID_;
    OrderedMap<int32_t, int64_t> mutedUntil_; // by commodity id
};

} // namespace client
