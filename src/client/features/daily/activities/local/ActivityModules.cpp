/*
 * Implements the modules that an activity can own: reward tracks and exchange lists, which are
 * built from table rows when constructed, and a shop, which looks its goods up in the
 * ShopController on each use. The shop module also decides about the redeem red dot. It keeps a
 * saved map of muted commodities, and the dot is lit while a commodity that isn't muted can be
 * bought. Changes to the map are saved at once.
 */
#include "client/features/daily/activities/local/ActivityModules.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "battle/config/ConfigData.h"
#include "client/archive/Archive.h"
#include "client/features/daily/activities/ActivityEvents.h"
#include "client/features/daily/activities/local/Activity.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/features/shop/store/ShopController.h"
#include "config/records/ActivityCumulativeRewardDefine.h"
#include "config/records/ExchangeActivityDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/reddot/RPath.h"
#include "framework/time/TimeUtility.h"
#include "platform/ui/Package.h"

#include <algorithm>

namespace client {

std::string ActivityBaseModule::GetWndUrl() const {
    return ui::Package::ItemUrl("ActivityView", WndUI());
}

CumulativeRewardModule::CumulativeRewardModule(Activity& owner, int32_t cumulativeID) : ActivityBaseModule(owner) {
    // Several rows share one ID, each being a step of the track. The need value is the key, so a
    // second row with the same need value would replace the first.
    for (const config::ActivityCumulativeRewardDefine& row : battle::ConfigData().ActivityCumulativeReward)
        if (row.ID == cumulativeID)
            NeedValueToRewards[row.NeedValue] = {
                .NeedValue = row.NeedValue,
                .Rewards = StuffFactory::GenerateList(row.RewardGoodsType, row.RewardGoodsID, row.RewardGoodsNum)};
}

void CumulativeRewardModule::SetRewardState(int32_t needValue, bool rewarded) {
    const auto found = NeedValueToRewards.find(needValue);
    if (found == NeedValueToRewards.end()) return EngineLog::Error(Format("找不到进度, needValue: {0}", needValue));
    found->second.Rewarded = rewarded;
}

bool CumulativeRewardModule::CanAnyReward() const {
    // A step counts once its need value is reached. With a current value of 30 and steps at 10, 30
    // and 50, the answer is true until both 10 and 30 are marked as rewarded.
    return std::ranges::any_of(NeedValueToRewards, [this](const auto& entry) {
        return !entry.second.Rewarded && CurrentValue >= entry.first;
    });
}

int32_t ExchangeModule::ExchangeData::SuperValue() const {
    // The cast cuts off what is left of the fraction: 2.5 becomes 250.
    return static_cast<int32_t>(Define->SuperValue * 100);
}

ExchangeModule::ExchangeModule(Activity& owner, int32_t exchangeActivityID) : ActivityBaseModule(owner) {
    for (const config::ExchangeActivityDefine& row : battle::ConfigData().ExchangeActivity)
        if (row.ID == exchangeActivityID)
            ExchangeDataList.push_back(
                {.Define = &row,
                 .CostStuffs = StuffFactory::GenerateList(row.CostGoodsType, row.CostGoodsID, row.CostGoodsNum),
                 .RewardStuffs =
                     StuffFactory::GenerateList(row.RewardGoodsType, row.RewardGoodsID, row.RewardGoodsNum)});
    // The order matters beyond the display: the window, title and description are read from the
    // first entry, hence from the row with the lowest exchange id.
    std::ranges::sort(ExchangeDataList, {}, [](const ExchangeData& data) { return data.Define->ExchangeID; });
}

std::string ExchangeModule::WndUI() const {
    return ExchangeDataList.empty() ? std::string() : std::string(ExchangeDataList.front().Define->WndUI);
}

std::string ExchangeModule::TitleTxt() const {
    return ExchangeDataList.empty() ? std::string() : LocalizedStr(ExchangeDataList.front().Define->Name);
}

std::string ExchangeModule::DescTxt() const {
    return ExchangeDataList.empty() ? std::string() : LocalizedStr(ExchangeDataList.front().Define->DescText);
}

// --- the shop

namespace {

constexpr std::string_view MuteTable = "DrawActivity";
constexpr std::string_view MuteLabel = "CommodityIDToMuteNotice";

void ShowRedeemDot(bool isOn) {
    RedPointController::Instance().Active(RPath::Activity_FestivalActivity_Turntable_Redeem, isOn);
    // Sent on each call, even if the dot stays as it was.
    EventDispatcher::TriggerEvent(EventDef::OnActivityUpdate);
}

} // namespace

// Once the time of one mute has passed, they are all from an earlier round.
ShopModule::ShopModule(Activity& owner, int32_t shopID) : ActivityBaseModule(owner), shopID_(shopID) {
    // The saved mutes must be loaded before the check below, which compares their end times with
    // the clock.
    Archive::LoadObject(mutedUntil_, MuteTable, MuteLabel, ArchiveType::Player);
    const Maybe<client::ShopData> shop = ShopData();
    if (!shop) return;
    const auto isOver = [&](const Ref<Commodity>& commodity) {
        // Only goods that the shop lists now are looked up; one without a mute doesn't count as
        // over.
        const int64_t* until = mutedUntil_.Find(commodity->ID);
        return until && *until < TimeUtility::GetGameTime();
    };
    if (!std::ranges::any_of(shop->Commodities, isOver)) return;
    mutedUntil_.Clear();
    SaveMutes();
}

Maybe<client::ShopData> ShopModule::ShopData() const {
    return ShopController::Instance().GetShop(shopID_);
}

std::string ShopModule::TitleTxt() const {
    return BelongActivity.Name();
}

void ShopModule::SetPurchaseNotice(int32_t commodityID, bool notice) {
    if (notice) {
        // Having no entry means that the notice is on, so switching it on is a removal.
        mutedUntil_.Remove(commodityID);
        SaveMutes();
        const Maybe<Commodity> commodity = ShopController::Instance().GetCommodity(commodityID);
        // This commodity alone is enough to light the dot. If it can't be bought, the dot is left
        // alone, since others may have lit it.
        if (commodity && commodity->IsPurchasable(0)) ShowRedeemDot(true);
    } else {
        mutedUntil_[commodityID] = BelongActivity.EndTimestamp;
        SaveMutes();
        // Asked after the mute was entered, because the answer depends on the map. With goods 1
        // and 2 both purchasable, muting 1 leaves the dot on and muting 2 as well turns it off.
        if (!AnyCanPurchaseNeedNotice()) ShowRedeemDot(false);
    }
}

bool ShopModule::AnyCanPurchaseNeedNotice() const {
    const Maybe<client::ShopData> shop = ShopData();
    return shop && std::ranges::any_of(shop->Commodities, [this](const Ref<Commodity>& commodity) {
               return IsPurchaseNotice(commodity->ID) && commodity->IsPurchasable(0);
           });
}

void ShopModule::RefreshNotice() const {
    ShowRedeemDot(AnyCanPurchaseNeedNotice());
}

void ShopModule::SaveMutes() const {
    Archive::SaveObject(mutedUntil_, MuteTable, MuteLabel, ArchiveType::Player, true);
}

} // namespace client
