// A shop as the server last sent it. A refresh replaces the whole record, so views look it up again by id.
#pragma once

#include "client/features/shop/store/Commodity.h"

#include <vector>

namespace config {
struct ShopDefine;
struct WishDefine;
enum class RefreshType : int32_t;
} // namespace config
namespace protocol {
struct Shop;
}

namespace client {

class ShopData final : public Object {
public:
    static constexpr int64_t NoCountdown = -1;

    ShopData(const protocol::Shop& record, const config::ShopDefine& define);

    const int32_t ID;
    const config::ShopDefine& ShopDefine;
    const int64_t NextRefreshTime;
    const int32_t RefreshTimes;              // manual refreshes in the current period
    std::vector<Ref<Commodity>> Commodities; // by the priority of their catalogues, then by id

    std::string ShopName() const;
    bool ShowTime() const;
    bool IsUnlocked() const;
    config::List<config::RefreshType> RefreshTypes() const;
    // Seconds until the automatic refresh, or NoCountdown.
    int64_t CD() const;

    int32_t MaxRefreshNum() const;
    int32_t RemainRefreshTimes() const { return MaxRefreshNum() - RefreshTimes; }
    bool CanRefreshManually() const { return MaxRefreshNum() > 0; }
    bool ReachMaxRefreshNum() const { return RefreshTimes >= MaxRefreshNum(); }
    // In gems.
    int32_t GetCurrentRefreshCost() const;

    int32_t WishID() const;
    Maybe<const config::WishDefine> WishDefine() const;
    bool IsWishUnlocked() const;
};

} // namespace client
