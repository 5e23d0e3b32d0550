// The shops: lookups, whether a commodity can be bought and why not, purchases and refreshes. Shops and commodities
// are replaced by every refresh; hold a Ref or an id, not a pointer.
//
//   const auto reason = ShopController::Instance().Purchase(commodity, costIdx, Bind<&ShopView::ShowRewards>(this));
//   if (reason != PurchaseFailedReason::None) Tips::ShowTips(reason, &commodity, costIdx);
#pragma once

#include "base/OwnerScope.h"
#include "client/features/shop/store/PurchaseFailedReason.h"
#include "client/features/shop/store/ShopData.h"
#include "config/enums/ShopType.h"
#include "framework/mvc/BaseController.h"
#include "protocol/Types.h"

#include <map>
#include <memory>
#include <optional>
#include <unordered_map>
#include <unordered_set>

namespace protocol {
struct PurchaseRsp;
struct ShopData;
struct ShopRefreshInfo;
enum class Code : int32_t;
} // namespace protocol

namespace client {

class Requests;
class ShopModel;

// True when the purchase may go ahead. A full bag without a message of its own refuses with the reason None.
struct Purchasability {
    bool IsAllowed = true;
    PurchaseFailedReason Reason = PurchaseFailedReason::None;

    explicit operator bool() const { return IsAllowed; }
};

class ShopController final : public BaseController<ShopController> {
public:
    // Gets the items, which have been granted already.
    using PurchaseCallback = Delegate<void(const StuffData::Stuffs& items)>;

    ShopController();
    ~ShopController() override;

    config::ShopType CurType{}; // the type that the shop screen shows

    void InitByShopData(const protocol::ShopData& data);
    void Refresh(const protocol::ShopRefreshInfo& info);

    // --- lookups

    Maybe<ShopData> GetShop(int32_t shopID) const;
    const std::map<int32_t, Ref<ShopData>>& GetAllShop() const;
    // In table order.
    std::vector<Ref<ShopData>> GetShopByType(config::ShopType type) const;
    bool IsValid(int32_t shopID) const { return GetShop(shopID) != nullptr; }
    Maybe<Commodity> GetCommodity(int32_t commodityID) const;
    bool Contains(int32_t commodityID) const { return GetCommodity(commodityID) != nullptr; }
    int32_t GetCommodityPurchasedCount(int32_t commodityID) const;
    // Whether the commodity is held and shown.
    bool IsUnLocked(int32_t commodityID) const;
    // The first purchase, with its bonus, is done.
    bool IsAlreadyBoughtStuff(int32_t commodityID) const { return alreadyBuyStuff_.contains(commodityID); }
    // From the configuration; 0 for an unknown id.
    int32_t GetCatalogueIDByCommodityID(int32_t commodityID) const;
    int32_t GetShopIDByCatalogueID(int32_t catalogueID) const;
    int32_t GetShopIDByCommodityID(int32_t commodityID) const;

    // --- what the screens show

    static bool IsShopUnlock();
    static bool IsCateenUnlock();
    static bool IsPackageShopUnlock();
    static bool IsShopSatisfyShowCondition(const ShopData* shop);
    bool IsShopSatisfyShowCondition(int32_t shopID) const { return IsShopSatisfyShowCondition(GetShop(shopID)); }
    bool HasFreeCommodity(int32_t shopID) const;
    bool HasFreeCommodity(config::ShopType type) const;
    bool IsCommodityShowRedPoint(int32_t shopID) const;
    bool IsCommodityShowRedPoint(config::ShopType type) const;
    void RefreshBagEvent();

    // --- purchases: ShopPurchase.cpp

    Purchasability IsPurchasable(const Commodity& commodity, int32_t costIdx) const;
    Purchasability IsPurchasable(int32_t commodityID, int32_t costIdx) const;
    // On failure, the reason of the last price.
    Purchasability IsPurchasableByAny(const Commodity& commodity) const;
    Purchasability IsPurchasableByAny(int32_t commodityID) const;
    static Purchasability IsPurchasableByMoney(const Commodity& commodity);
    static bool IsAffordable(const Commodity& commodity, int32_t costIdx);
    bool IsAffordable(int32_t commodityID, int32_t costIdx) const;
    // The type of a full bag that the commodity would add to.
    static std::optional<config::GoodsType> CheckKnapsackFull(const Commodity& commodity);

    // Starts the purchase unless IsPurchasable refuses it. The server's refusal is shown as a tip and calls
    // `onRefused`. A repeated call is ignored while the first is in flight.
    PurchaseFailedReason Purchase(const Commodity& commodity, int32_t costIdx, PurchaseCallback onPurchased = {},
                                  Action onRefused = {});
    // Counts a purchase made in any way. The commodity may have left the shops by now.
    void CommodityPurchased(int32_t commodityID, int32_t costIdx);
    static void PurchaseEventTrack(const Commodity& commodity, const std::string& currencyCode, float revenue);

    // --- refreshing and unlocking: ShopRefresh.cpp

    // Asks the player first.
    void OnRefreshManuallyCall(const ShopData& shop);
    void RequestRefreshShopManually(int32_t shopID);
    // `onAnswered` also runs on failure.
    void RequestUnlockShopCommodity(int32_t shopID, int32_t catalogueID, int32_t commodityID, Action onAnswered);
    void RequestGetShopData(int32_t shopID, Action onFetched, Action onFailed = {});

    // --- visit counters for the debug log

    void EnterShopUI() { visit_.emplace(); }
    void AddCheckCommodityCount(config::PurchasePopupType popupType);
    void LeaveShopUI();

private:
    struct Visit {
        int32_t all;
        int32_t subscriptions;
        int32_t growthFunds;
        int32_t progressPacks;
        int32_t heroPacks;
    };

    void OnModuleInitialize() override;
    void OnModuleUninitialize() override;
    void IndexTables();
    void StoreShop(const protocol::Shop& record);
    void RequestPurchaseGoods(Ref<const Commodity> commodity, int32_t costIdx, PurchaseCallback onPurchased,
                              Action onRefused);
    StuffData::Stuffs ReceivePurchaseGoods(const Commodity& bought, int32_t costIdx,
                                           const protocol::PurchaseRsp& reply);
    void StartAdCooldown(Commodity& commodity);

    Ref<ShopModel> model_;
    std::unordered_set<int32_t> alreadyBuyStuff_;
    std::unordered_map<int32_t, int32_t> commodityIDToCatalogueIDs_;
    std::unordered_map<int32_t, int32_t> catalogueIDToShopIDs_;
    std::unordered_map<int32_t, Subscription> adCooldowns_; // by commodity id
    std::optional<Visit> visit_;
    OwnerScope refreshQuestion_;
    OwnerScope session_;
    std::unique_ptr<Requests> requests_;
};

} // namespace client
