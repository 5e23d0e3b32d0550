/*
 * Holds the player's shops and answers what the screens and red dots ask about them. Server data
 * arrives through InitByShopData at login and through Refresh later; both hand each record to
 * StoreShop, which puts it in model_, and then send RefreshShop to the views. Lookups of shops and
 * commodities read that model, while the catalogue and shop ids of a commodity come from two maps
 * that stay empty until IndexTables has run. Timers, requests and subscriptions belong to the
 * session and end in OnModuleUninitialize.
 */
#include "client/features/shop/store/ShopController.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/hall/home/HallEvents.h"
#include "client/features/hall/home/HallNavItem.h"
#include "client/features/items/tokens/TokenEvents.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/features/progress/reddots/RedPointHandler.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/features/shop/gacha/GachaEvents.h"
#include "client/features/shop/offers/OfferEvents.h"
#include "client/features/shop/offers/TriggerGift.h"
#include "client/features/shop/store/ShopModel.h"
#include "client/features/shop/store/ShopRefreshEvents.h"
#include "client/features/shop/store/StoreEvents.h"
#include "client/services/NamedSteps.h"
#include "client/services/Requests.h"
#include "config/enums/PurchasePopupType.h"
#include "config/records/ShopCatalogueDefine.h"
#include "config/records/ShopDefine.h"
#include "framework/mvc/ModelEvent.h"
#include "framework/reddot/RPath.h"

#include <algorithm>

namespace client {

CONTROLLER(ShopController)

NAMED_STEP_WITH(ShopController, InitByShopData, protocol::InitGameCommercialDataS2C) {
    // Without shop data in the message nothing runs, so the id maps aren't built either.
    if (data.Shop) ShopController::Instance().InitByShopData(*data.Shop);
}
NAMED_STEP_WITH(ShopController, Refresh, protocol::RefreshGameDataS2C) {
    if (data.ShopInfo) ShopController::Instance().Refresh(*data.ShopInfo);
}

// In the late update, because a refresh raises RefreshCommodity for every shop.
RED_POINT_HANDLER(ShopRedPointHandler) {
    // Both dots are worked out from scratch on each run, so the check needs no memory of which
    // event caused it.
    const auto check = [] {
        const ShopController& shops = ShopController::Instance();
        RedPointController& dots = RedPointController::Instance();
        dots.Active(RPath::HallBtnTerritory_Canteen, shops.IsCommodityShowRedPoint(config::ShopType::Canteen));
        dots.Active(RPath::Shop, shops.IsCommodityShowRedPoint(config::ShopType::Shop));
    };
    // Entering a hall page counts only for Adventure and Challenge; the filter drops the other
    // pages.
    handler.Check(check, Recheck::LateUpdate)
        .On(EventDef::PurchasedCommodity)
        .On(EventDef::RefreshCommodity)
        .OnCommand(UICMD::RefreshShop)
        .On(EventDef::EnteredHallView,
            [](HallNavItem page) { return page == HallNavItem::Adventure || page == HallNavItem::Challenge; })
        .On(EventDef::OnGashaponSuccess)
        .On(EventDef::OnTokenChanged);
}

namespace {

// Uses find rather than operator[], which would add an entry for each unknown id and can't be
// called on a const map.
int32_t MappedIDOrZero(const std::unordered_map<int32_t, int32_t>& map, int32_t id) {
    const auto found = map.find(id);
    return found == map.end() ? 0 : found->second;
}

} // namespace

// model_ gets an empty model at once, so a lookup before OnModuleInitialize finds no shops instead
// of following a null Ref.
ShopController::ShopController() : model_(Make<ShopModel>()), requests_(std::make_unique<Requests>()) {}
// Defaulted here because the header only forward-declares Requests, and unique_ptr needs the
// complete type to delete it.
ShopController::~ShopController() = default;

void ShopController::OnModuleInitialize() {
    // Ends whatever an earlier initialization left, so that a second call doesn't leave two
    // listeners for TriggerGiftClosed.
    OnModuleUninitialize();
    model_ = GetModel<ShopModel>();
    session_.Add(EventDispatcher::Listen(EventDef::TriggerGiftClosed, [this](TriggerGift* gift) {
        // A closed gift that had no commodity changes nothing in the shops, so the views aren't
        // told.
        if (gift->FirstCommodity()) SendCmd(UICMD::RefreshShop);
    }));
}

// Leaves the model and the two id maps alone: IndexTables empties the maps itself before it fills
// them.
void ShopController::OnModuleUninitialize() {
    requests_->Cancel();
    session_.End();
    refreshQuestion_.End();
    adCooldowns_.clear();
    alreadyBuyStuff_.clear();
    visit_.reset();
}

// At the login, because that may switch to the tables of the player's configuration group.
void ShopController::IndexTables() {
    // Both maps keep the first row that lists an id, because try_emplace doesn't overwrite. If
    // catalogue 2 and then catalogue 5 list commodity 7, it maps to 2.
    commodityIDToCatalogueIDs_.clear();
    for (const config::ShopCatalogueDefine& catalogue : battle::ConfigData().ShopCatalogue)
        for (const int32_t id : catalogue.CommodityID) commodityIDToCatalogueIDs_.try_emplace(id, catalogue.ID);
    catalogueIDToShopIDs_.clear();
    for (const config::ShopDefine& shop : battle::ConfigData().Shop)
        for (const int32_t id : shop.ShopCatalogueID) catalogueIDToShopIDs_.try_emplace(id, shop.ID);
}

void ShopController::InitByShopData(const protocol::ShopData& data) {
    IndexTables();
    // Replaces the whole set with the server's list. Between logins CommodityPurchased adds to it.
    alreadyBuyStuff_ = {data.FirstBuyRewarded.begin(), data.FirstBuyRewarded.end()};
    for (const auto& [id, shop] : data.Shops) StoreShop(shop);
    SendCmd(UICMD::RefreshShop);
}

// Replaces only the shops in the message; the others keep their records and purchase counts. The
// unlock conditions, the views and the package shop are told after the loop, so that they read the
// new records and not a mix of old and new.
void ShopController::Refresh(const protocol::ShopRefreshInfo& info) {
    for (const auto& [id, shop] : info.RefreshedShops) StoreShop(shop);
    UnlockManager::TriggerUnlockConditionChanged(config::UnlockConditionType::AppointShopCanPurchase);
    SendCmd(UICMD::RefreshShop);
    EventDispatcher::TriggerEvent(EventDef::OnPackShopStateChanged);
}

// The lookup logs a shop that isn't in the table.
void ShopController::StoreShop(const protocol::Shop& record) {
    // A shop without a table row is dropped, since ShopData needs the row for its whole life.
    if (const auto define = battle::ConfigData().GetShopByID(record.Id))
        model_->SetShop(Make<ShopData>(record, *define));
}

// --- lookups

Maybe<ShopData> ShopController::GetShop(int32_t shopID) const {
    const auto found = GetAllShop().find(shopID);
    return found == GetAllShop().end() ? nullptr : found->second.Get();
}

const std::map<int32_t, Ref<ShopData>>& ShopController::GetAllShop() const {
    return model_->TypeToShopDic();
}

// Walks the table, not the model, which gives the table's order. The IsValid test skips rows that
// the server sent no shop for, so callers can use each Ref without a null check.
std::vector<Ref<ShopData>> ShopController::GetShopByType(config::ShopType type) const {
    std::vector<Ref<ShopData>> shops;
    for (const config::ShopDefine& row : battle::ConfigData().Shop)
        if (row.Type == type && IsValid(row.ID)) shops.emplace_back(GetShop(row.ID).Get());
    return shops;
}

Maybe<Commodity> ShopController::GetCommodity(int32_t commodityID) const {
    return model_->FindCommodity(commodityID);
}

int32_t ShopController::GetCommodityPurchasedCount(int32_t commodityID) const {
    const Maybe<Commodity> commodity = GetCommodity(commodityID);
    return commodity ? commodity->PurchaseCount : 0;
}

bool ShopController::IsUnLocked(int32_t commodityID) const {
    const Maybe<Commodity> commodity = GetCommodity(commodityID);
    return commodity && commodity->IsShowUnlocked();
}

int32_t ShopController::GetCatalogueIDByCommodityID(int32_t commodityID) const {
    return MappedIDOrZero(commodityIDToCatalogueIDs_, commodityID);
}

int32_t ShopController::GetShopIDByCatalogueID(int32_t catalogueID) const {
    return MappedIDOrZero(catalogueIDToShopIDs_, catalogueID);
}

int32_t ShopController::GetShopIDByCommodityID(int32_t commodityID) const {
    // An unknown commodity gives catalogue 0, which is then looked up like any other id and gives
    // 0 again unless the table lists it.
    return GetShopIDByCatalogueID(GetCatalogueIDByCommodityID(commodityID));
}

// --- what the screens show

bool ShopController::IsShopUnlock() {
    return LockGate::Of(Feature::Shop).IsOpen();
}

bool ShopController::IsCateenUnlock() {
    return LockGate::Of(Feature::Canteen).IsOpen();
}

bool ShopController::IsPackageShopUnlock() {
    return LockGate::Of(Feature::GiftBagShop).IsOpen();
}

// Null, locked and empty shops are all hidden. One shown commodity is enough to show the shop.
bool ShopController::IsShopSatisfyShowCondition(const ShopData* shop) {
    if (!shop || !shop->IsUnlocked()) return false;
    GAME_LOG_T("商城", "商店{0}是否满足显示条件, 商品数量: {1}", shop->ID, shop->Commodities.size());
    // This loop only writes the log; the answer comes from the any_of below, which stops at the
    // first match.
    for (const Ref<Commodity>& commodity : shop->Commodities)
        GAME_LOG_T("商城", "\t商品{0}显示条件: {1}", commodity->ID, commodity->IsShowUnlocked());
    const bool isShown = std::ranges::any_of(shop->Commodities, [](const auto& one) { return one->IsShowUnlocked(); });
    GAME_LOG_T("商城", "商店{0}是否显示: {1}", shop->ID, isShown);
    return isShown;
}

bool ShopController::HasFreeCommodity(int32_t shopID) const {
    const Maybe<ShopData> shop = GetShop(shopID);
    // Only price and stock count here, not whether the shop is unlocked or the commodity shown.
    return shop && std::ranges::any_of(shop->Commodities,
                                       [](const auto& one) { return one->IsFree() && one->RemainingStock() > 0; });
}

bool ShopController::HasFreeCommodity(config::ShopType type) const {
    return std::ranges::any_of(GetShopByType(type), [this](const auto& shop) { return HasFreeCommodity(shop->ID); });
}

bool ShopController::IsCommodityShowRedPoint(int32_t shopID) const {
    const Maybe<ShopData> shop = GetShop(shopID);
    // The shop must be unlocked, and one and the same commodity must both want a red point and be
    // shown. A hidden commodity can't light the dot.
    return shop && shop->IsUnlocked() && std::ranges::any_of(shop->Commodities, [](const auto& one) {
               return one->IsShowRedPoint() && one->IsShowUnlocked();
           });
}

bool ShopController::IsCommodityShowRedPoint(config::ShopType type) const {
    return std::ranges::any_of(GetShopByType(type),
                               [this](const auto& shop) { return IsCommodityShowRedPoint(shop->ID); });
}

// Goes through the model, so it reaches those who listen to ShopModel's events.
void ShopController::RefreshBagEvent() {
    model_->SendEvent(ModelEvent::OnBagChanged);
}

// --- visit counters

void ShopController::AddCheckCommodityCount(config::PurchasePopupType popupType) {
    // The counters exist only between EnterShopUI and LeaveShopUI; a look at a commodity outside a
    // visit isn't counted.
    if (!visit_) return;
    // Raises the given counter and the total together. After two looks at subscriptions and one at
    // a hero pack, heroPacks is 1 and all is 3.
    const auto count = [this](int32_t& counter, std::string_view log) {
        counter++;
        visit_->all++;
        GAME_LOG_T("局外打点", log, counter, visit_->all);
    };
    using enum config::PurchasePopupType;
    // A range test, so the nine progress packs must stay next to each other and in order in the
    // enum. A value put between them would be counted as a progress pack.
    if (popupType >= ProgressGiftPack1 && popupType <= ProgressGiftPack9)
        return count(visit_->progressPacks, "\t 增加查看进度礼包次数: {0}, 且增加商品查看次数: {1}");
    // General raises the total alone, as it has no counter of its own. The two types that return
    // at once are known but not counted, while a type without a case logs an error.
    switch (popupType) {
    case SubscriptionService:
        return count(visit_->subscriptions, "\t 增加查看月卡礼包次数: {0}, 且增加商品查看次数: {1}");
    case GrowthReward: return count(visit_->growthFunds, "\t 增加查看成长礼包次数: {0}, 且增加商品查看次数: {1}");
    case HeroGiftPack: return count(visit_->heroPacks, "\t 查看英雄礼包次数: {0}, 且增加商品查看次数: {1}");
    case General: visit_->all++; return GAME_LOG_T("局外打点", "\t 增加查看商品（商城）次数: {0}", visit_->all);
    case SkillStoneGiftPack:
    case DirectlyPurchase: return;
    default: GAME_ERROR("未定义处理类型, popupType: {0}", popupType);
    }
}

void ShopController::LeaveShopUI() {
    // Leaving without a visit is only logged; the reset below does nothing then.
    if (!visit_) GAME_WARNING("打点-[离开商店]-没有进入商店就要离开");
    visit_.reset();
}

} // namespace client
