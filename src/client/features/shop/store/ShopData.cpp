/*
 * Builds a shop from the server's record and its table row, and answers questions about its
 * refreshes, lock and wish. The constructor copies what the server sent and sorts the commodities;
 * the other methods read the table row each time.
 */
#include "client/features/shop/store/ShopData.h"

#include "battle/config/ConfigData.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/features/shop/store/CommodityFactory.h"
#include "config/records/ShopDefine.h"
#include "config/records/WishDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/time/TimeUtility.h"
#include "protocol/Types.h"

#include <algorithm>

namespace client {

// Keeps a reference to the row, which must therefore outlive the shop. A negative refresh count is
// taken as 0.
ShopData::ShopData(const protocol::Shop& record, const config::ShopDefine& define)
    : ID(record.Id),
      ShopDefine(define),
      NextRefreshTime(record.NextRefreshTime),
      RefreshTimes(std::max(0, record.RefreshTimes)) {
    // A record that the factory makes no commodity from is skipped, so the list holds no null.
    for (const protocol::ShopCommodity& one : record.Commodities)
        if (Ref<Commodity> commodity = CommodityFactory::GenerateCommodity(one, ID))
            Commodities.push_back(std::move(commodity));
    // Pairs compare by priority first, then by id: (2, 10), (1, 30), (1, 20) become commodities
    // 20, 30, 10.
    std::ranges::stable_sort(Commodities, {}, [](const auto& one) { return std::pair(one->Priority(), one->ID); });
}

std::string ShopData::ShopName() const {
    return LocalizedStr(ShopDefine.ShopName);
}

bool ShopData::ShowTime() const {
    return ShopDefine.ShowTime;
}

bool ShopData::IsUnlocked() const {
    return LockGate{ShopDefine.ShopUnlockCondition, ShopDefine.UnlockConditionOperation}.IsOpen();
}

config::List<config::RefreshType> ShopData::RefreshTypes() const {
    return ShopDefine.RefreshType;
}

// The first None or SellOut type decides; other types fall through to the clock. With the refresh
// at 1000, the result is 60 at 940 and 0 at 1010, never negative.
int64_t ShopData::CD() const {
    for (const config::RefreshType type : RefreshTypes()) {
        if (type == config::RefreshType::None) return NoCountdown;
        if (type == config::RefreshType::SellOut) return 0;
    }
    const int64_t now = TimeUtility::GetGameTime();
    return std::max(NextRefreshTime, now) - now;
}

int32_t ShopData::MaxRefreshNum() const {
    return ShopDefine.RefreshNum;
}

int32_t ShopData::GetCurrentRefreshCost() const {
    // Steps count from 1: with no refresh made yet, the price is that of step 1. The sum is made
    // in 64 bits, so it can't overflow.
    return ShopDefine.RefreshCost.ForStep(int64_t{RefreshTimes} + 1);
}

int32_t ShopData::WishID() const {
    return ShopDefine.WishID;
}

Maybe<const config::WishDefine> ShopData::WishDefine() const {
    // WishID 0 means that the shop has no wish, so the table isn't asked.
    return WishID() == 0 ? nullptr : battle::ConfigData().GetWishByID(WishID());
}

bool ShopData::IsWishUnlocked() const {
    const auto wish = WishDefine();
    return wish && LockGate::Of(*wish).IsOpen();
}

} // namespace client
