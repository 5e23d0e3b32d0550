// One offer of a shop: what the server says it sells and how often it was bought, joined with its configuration row.
//
// A commodity has one or more prices; `costIdx` picks one. A price is paid in goods, with an advert or with money. A
// money price is paid in premium coins instead when the player holds enough of them.
#pragma once

#include "base/Object.h"
#include "client/Names.h"
#include "client/features/items/stuff/StuffData.h"
#include "config/List.h"

#include <optional>
#include <string>

namespace config {
struct ShopCatalogueDefine;
struct ShopCommodityDefine;
enum class CustomizedFunctionsType : int32_t;
enum class PurchasePopupType : int32_t;
} // namespace config
namespace framework {
struct CultureInfo;
}
namespace protocol {
struct ShopCommodity;
}

namespace client {

class Commodity : public Object {
public:
    Commodity(const protocol::ShopCommodity& record, int32_t shopID, const config::ShopCommodityDefine& config,
              Ref<client::StuffData> stuff);

    const int32_t ID;
    const int32_t CatalogueID;
    const int32_t ShopID;
    const config::ShopCommodityDefine& Config;
    const Ref<client::StuffData> StuffData; // the item sold
    int32_t PurchaseCount;
    int64_t LastAdTimestamp;

    // --- presentation

    virtual std::string Name() const;
    virtual std::string Desc() const;
    virtual std::string DetailDescribe() const;
    virtual std::string Icon(IconType iconType) const;
    virtual config::Quality Quality() const { return StuffData->Quality(); }
    int32_t QualityIdx() const { return static_cast<int32_t>(Quality()); }
    int32_t RarityColor() const { return StuffData->RarityColor(); }
    client::PreviewType PreviewType() const;
    int32_t StuffID() const { return StuffData->ID; }
    config::GoodsType StuffType() const { return StuffData->Type; }
    int32_t StuffNum() const { return StuffData->Num; }
    // A pack's contents, or the item itself.
    client::StuffData::Stuffs GetDisplayStuffs() const;
    // How the store's payment names the product.
    std::string DomesticRechargeName() const;
    std::string DomesticRechargeDesc() const;
    float FirstChargeRewardCoef() const;
    float ExtraRewardCoef() const;
    float SuperValuable() const; // in percent
    config::CustomizedFunctionsType CustomizedFunctionsType() const;
    int32_t CustomizedFunctionsID() const;
    config::PurchasePopupType PurchasePopupType() const;
    Maybe<const config::ShopCatalogueDefine> CatalogueConfig() const { return catalogue_; }
    int32_t Priority() const;

    // --- availability

    int32_t CanPurchaseTimes() const; // 0: no limit
    // Not positive for a commodity without a limit.
    int32_t RemainingStock() const;
    bool IsSoldOut() const { return CanPurchaseTimes() != 0 && RemainingStock() < 1; }
    bool IsPurchasable(int32_t costIdx) const;
    virtual bool IsUnlock() const;
    virtual bool IsShowUnlocked() const;
    virtual bool IsShowRedPoint() const;

    // --- prices

    config::List<int32_t> Prices() const;
    config::List<float> OriginPrices() const;
    // Null for an advert and for an index without a price. For money, the premium coins that pay it.
    Maybe<client::StuffData> CostStuff(int32_t costIdx) const;
    // The index of the first price that costs nothing. An advert is never free.
    std::optional<int32_t> FreePriceIndex() const;
    bool IsFree() const { return FreePriceIndex().has_value(); }
    std::string DisplayPrice(int32_t costIdx) const;
    std::string GetDisplayOriginalPrice(int32_t costIdx) const;

    // Whether it sells premium coins, which are always paid with money.
    bool IsPurchaseVorlaCoin() const;
    // Whether the configuration names money, even if coins can pay it.
    bool IsMoneyPrice(int32_t costIdx) const;
    bool IsCostByMoney(int32_t costIdx) const;
    // The index of the first money price, unless coins can pay it.
    std::optional<int32_t> MoneyPriceIndex() const;
    bool HasMoneyPrice() const { return MoneyPriceIndex().has_value(); }
    bool CostTypeHasMoney() const;
    std::string_view SKU() const;
    // Empty until the store has answered.
    std::string SkuPrice() const;
    const framework::CultureInfo& CultureInfo() const;
    bool IsIABReady() const { return HasMoneyPrice() && !SkuPrice().empty(); }

    bool IsAdIncentives(int32_t costIdx) const;
    int32_t AdIncentivesCDTime() const;
    // Seconds left; negative once it is over.
    int64_t AdIncentivesCDValue() const;
    bool InAdvertisingCD() const { return AdIncentivesCDValue() > 0; }
    std::string AdIncentivesCD() const;

private:
    const config::ShopCatalogueDefine* catalogue_;
    client::StuffData::Stuffs costStuffs_; // one for each price
};

// The store's price text, scaled from `price` to `originalPrice`: "US$4.99", 30, 60 gives "US$9.98".
std::string ScaleStorePrice(std::string_view storeText, int32_t price, float originalPrice,
                            const framework::CultureInfo& culture);

} // namespace client
