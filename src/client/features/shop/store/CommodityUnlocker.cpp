// Asks the server for commodities whose conditions have become true, one at a time, and fetches their shops again.
#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/features/shop/store/ShopController.h"
#include "client/features/shop/store/ShopRefreshEvents.h"
#include "client/services/FrameBatch.h"
#include "config/records/ShopCatalogueDefine.h"
#include "config/records/ShopCommodityDefine.h"

#include <algorithm>
#include <deque>
#include <vector>

namespace client {

namespace {

constexpr std::string_view CommodityUnlockTag = "商品解锁";

// Works as a loop over a queue. InitWithDefine collects the locked rows, OnUnlockEventTrigger
// queues those that have opened, and batch_ starts ReqUnlockCommodity for the head. The reply
// leads to a fetch of the shop, after which FinishHead removes the head and starts the next one.
class CommodityUnlocker final : public UnlockerBase {
    void InitWithDefine() override;
    void OnUnInit() override;
    void OnUnlockEventTrigger(const UnlockConditionData& data) override;
    bool IsQueued(int32_t commodityID) const;
    bool CanTakeItsCatalogue(const config::ShopCommodityDefine& commodity) const;
    void ReqUnlockCommodity();
    void OnReceiveUnlockCommodity(int32_t shopID);
    void FinishHead();

    // Rows stay here after they have opened, so OnUnlockEventTrigger has to filter out those
    // already present or queued.
    std::vector<const config::ShopCommodityDefine*> lockedCommodityDefines_;
    std::deque<int32_t> needUnlockCommodityIDs_; // the head stays until its shop has been fetched
    // True from the start of a request until FinishHead, so the same head is not requested twice.
    bool isRequesting_ = false;
    FrameBatch batch_{Bind<&CommodityUnlocker::ReqUnlockCommodity>(this)};
};

} // namespace

UNLOCKER(CommodityUnlocker)

void CommodityUnlocker::InitWithDefine() {
    for (const config::ShopCommodityDefine& commodity : battle::ConfigData().ShopCommodity) {
        // Rows that are open from the beginning are not watched and are never requested by this
        // class.
        if (LockGate::Of(commodity).IsOpen()) continue;
        RegisteredTypes.Add(commodity.UnlockCondition);
        lockedCommodityDefines_.push_back(&commodity);
    }
}

void CommodityUnlocker::OnUnInit() {
    lockedCommodityDefines_.clear();
    needUnlockCommodityIDs_.clear();
    // A flag left true would make ReqUnlockCommodity return at once after the next start.
    isRequesting_ = false;
    batch_.Cancel();
}

void CommodityUnlocker::OnUnlockEventTrigger(const UnlockConditionData&) {
    for (const config::ShopCommodityDefine* commodity : lockedCommodityDefines_) {
        if (ShopController::Instance().Contains(commodity->ID) || !LockGate::Of(*commodity).IsOpen()) continue;
        // One event may follow another before the server has answered; without the first test the
        // same commodity would be queued twice.
        if (IsQueued(commodity->ID) || !CanTakeItsCatalogue(*commodity)) continue;
        needUnlockCommodityIDs_.push_back(commodity->ID);
        batch_.Request();
    }
}

bool CommodityUnlocker::IsQueued(int32_t commodityID) const {
    return std::ranges::count(needUnlockCommodityIDs_, commodityID) > 0;
}

// A catalogue offers one commodity at a time. A later one only replaces an unlimited one of another random pool.
bool CommodityUnlocker::CanTakeItsCatalogue(const config::ShopCommodityDefine& commodity) const {
    const ShopController& shops = ShopController::Instance();
    const auto catalogue = battle::ConfigData().GetShopCatalogueByID(shops.GetCatalogueIDByCommodityID(commodity.ID));
    // A commodity outside every known catalogue has no place to be offered.
    if (!catalogue) return false;
    for (const int32_t id : catalogue->CommodityID) {
        // The first commodity present decides and the rest of the list is not looked at. If 10 is
        // present without a limit, 12 from another pool may replace it, but 8 may not, nor may 12
        // from the same pool.
        if (const Maybe<Commodity> current = shops.GetCommodity(id))
            return current->Config.RandomPool != commodity.RandomPool && current->ID < commodity.ID &&
                   current->CanPurchaseTimes() == 0;
        // A queued neighbour will take the place, so this one waits for a later event.
        if (IsQueued(id)) return false;
    }
    return true;
}

void CommodityUnlocker::ReqUnlockCommodity() {
    // Several batch requests can arrive for one queue. Those that come while a request is running
    // need no handling, because FinishHead requests the batch again.
    if (isRequesting_ || needUnlockCommodityIDs_.empty()) return;
    isRequesting_ = true;
    ShopController& shops = ShopController::Instance();
    const int32_t commodityID = needUnlockCommodityIDs_.front();
    const int32_t catalogueID = shops.GetCatalogueIDByCommodityID(commodityID);
    const int32_t shopID = shops.GetShopIDByCatalogueID(catalogueID);
    const bool isPresent = shops.Contains(commodityID);
    GAME_LOG_T(CommodityUnlockTag,
               "请求解锁指定商品, shopID: {0}, catalogueID: {1}, commodityID: {2} 商品是否为空? {3}", shopID,
               catalogueID, commodityID, !isPresent);
    // Another fetch may have brought the commodity while it waited in the queue.
    if (isPresent) {
        GAME_LOG_T(CommodityUnlockTag, "\t商品已经提前解锁");
        return FinishHead();
    }
    shops.RequestUnlockShopCommodity(shopID, catalogueID, commodityID,
                                     Scope.Guard([this, shopID] { OnReceiveUnlockCommodity(shopID); }));
}

// After a failed fetch the commodity is still missing, so the next report queues it again.
void CommodityUnlocker::OnReceiveUnlockCommodity(int32_t shopID) {
    GAME_LOG_T(CommodityUnlockTag, "请求刷新商店, shopID: {0}", shopID);
    const Action finish = Scope.Guard([this] {
        GAME_LOG_T(CommodityUnlockTag, "刷新商店返回");
        FinishHead();
    });
    // The same action serves success and failure. If a failure did not reach FinishHead,
    // isRequesting_ would stay true and the queue would stand still.
    ShopController::Instance().RequestGetShopData(shopID, finish, finish);
}

void CommodityUnlocker::FinishHead() {
    isRequesting_ = false;
    // New entries go to the back, so the front is still the commodity that was requested.
    needUnlockCommodityIDs_.pop_front();
    // The view is refreshed once, after the last entry: three queued commodities cause one
    // RefreshShop.
    if (needUnlockCommodityIDs_.empty())
        SendViewCmd(UICMD::RefreshShop);
    else
        batch_.Request();
}

} // namespace client
