/*
 * Keeps the festival shops that run with activities and decides when the hall shows them. Modules
 * come in through OnAddScheduleModule, which files each under its module id in the model; the
 * other methods walk that map and filter it by IsActive. Purchases, advert cooldowns and activity
 * updates lead to a fresh red point, and a change in the set of open shops also refreshes the
 * hall's entry. GetPlayable and ShowPopup share the archived popup times, which tell whether a
 * shop is due to open by itself.
 */
#include "client/features/shop/festivalshop/FestivalShopController.h"

#include "base/Text.h"
#include "battle/config/ConfigData.h"
#include "client/archive/DailyMark.h"
#include "client/features/daily/activities/ActivityEvents.h"
#include "client/features/daily/activities/ActivityScheduleController.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/features/shop/festivalshop/FestivalShopEvents.h"
#include "client/features/shop/festivalshop/views/FestivalShopView.h"
#include "client/features/shop/store/ShopController.h"
#include "client/features/shop/store/StoreEvents.h"
#include "client/services/NamedSteps.h"
#include "config/OrEmpty.h"
#include "config/records/ActivityScheduleDefine.h"
#include "config/records/FestivalShopDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/reddot/RPath.h"
#include "framework/time/TimeUtility.h"
#include "platform/ui/Package.h"

#include <algorithm>

namespace client {

MODEL(FestivalShopModel)
CONTROLLER(FestivalShopController)
ACTIVITY_MODULE(FestivalShop, ActivityModuleFestivalShop)

NAMED_STEP(FestivalShopController, RegisterActivityHandle) {
    ActivityScheduleController::Instance().RegisterFocusModuleScheduleActivityController(
        config::ActivityModule::FestivalShop,
        Bind<&FestivalShopController::OnAddScheduleModule>(&FestivalShopController::Instance()));
}

namespace {

// ArchiveFields and ShowPopup must use the same table and key, or saved popup times would not be
// read back.
constexpr std::string_view ArchiveTable = "FestivalShop";

} // namespace

// --- the module

ActivityModuleFestivalShop::ActivityModuleFestivalShop(int32_t moduleID, ScheduleActivityData& schedule,
                                                       const config::RelativeOpenDateInfo& dateInfo)
    : ActivityModuleBase(config::ActivityModule::FestivalShop, moduleID, schedule, dateInfo),
      Define(config::OrEmpty(battle::ConfigData().GetFestivalShopByID(moduleID))) {}

std::vector<Ref<ShopData>> ActivityModuleFestivalShop::Shops() const {
    std::vector<Ref<ShopData>> shops;
    // Keeps the configured order and skips ids that the shop controller does not know, so callers
    // need no null check.
    for (const int32_t id : Define.ShopID)
        if (const auto shop = ShopController::Instance().GetShop(id)) shops.emplace_back(shop);
    return shops;
}

// It opens as soon as it is unlocked.
bool ActivityModuleFestivalShop::IsActive() const {
    // The end is exclusive: with an end of 1000 the module can be active at 999 but not at 1000.
    return EndTimestamp() == 0 || (IsUnlock() && TimeUtility::GetGameTime() < EndTimestamp());
}

std::string ActivityModuleFestivalShop::GetActivityWndUrl() const {
    return ui::Package::ItemUrl("FestivalShop", Define.WndUI);
}

// --- the shops

void FestivalShopModel::ArchiveFields(ArchiveWalk& walk) {
    walk.Object(FestivalShopPopupTimeDic, "FestivalShopPopupTimeDic", ArchiveTable, ArchiveType::Player);
}

void FestivalShopController::OnModuleInitialize() {
    model_ = GetModel<FestivalShopModel>();
    const auto refresh = [this] { RefreshEntryRedPoint(); };
    session_.Add(EventDispatcher::Listen(EventDef::PurchasedCommodity, [refresh](Commodity*) { refresh(); }));
    session_.Add(EventDispatcher::Listen(EventDef::AdCommodityArrivalRefreshTime, refresh));
    session_.Add(
        EventDispatcher::Listen(EventDef::OnActivityUpdate, Bind<&FestivalShopController::OnActivityUpdate>(this)));
}

void FestivalShopController::OnModuleUninitialize() {
    session_.End();
    // Shops of the ended session must not count as open in the next one, where OnActivityUpdate
    // would report them as closed.
    open_.clear();
}

void FestivalShopController::OnAddScheduleModule(ScheduleActivityData& schedule, ActivityModuleBase& module) {
    auto* const shop = dynamic_cast<ActivityModuleFestivalShop*>(&module);
    if (!shop) return;
    model_->FestivalShops[shop->ModuleID] = Make<FestivalShopData>(&schedule, shop);

    const config::ActivityScheduleDefine& define = schedule.ScheduleDefine;
    // The key holds the module id, so that the callbacks of two shops do not share one name.
    const UnlockCallback onUnlock{Format("FestivalShopController.RefreshEntry{0}", shop->ModuleID),
                                  Bind<&FestivalShopController::RefreshEntry>(this)};
    UnlockManager::Instance().IsUnlocked(define.ActivityShowCondition, define.ActivityShowConditionOperation, onUnlock,
                                         false);
    RefreshEntry();
}

Ref<FestivalShopData> FestivalShopController::GetFestivalShopDataByID(int32_t id) const {
    const auto found = model_->FestivalShops.find(id);
    return found == model_->FestivalShops.end() ? nullptr : found->second;
}

std::vector<Ref<FestivalShopData>> FestivalShopController::GetAllFestivalShopData() const {
    std::vector<Ref<FestivalShopData>> open;
    for (const auto& [id, shop] : model_->FestivalShops)
        if (shop->IsActive()) open.push_back(shop);
    return open;
}

// --- the hall's entry

bool FestivalShopController::HasGift(const Commodity& commodity) {
    // An advert counts only once its cooldown is over; a free commodity ignores the cooldown.
    // Either way it must be visible and in stock.
    const bool isAdvert = commodity.IsAdIncentives(0) && !commodity.InAdvertisingCD();
    return commodity.IsShowUnlocked() && (isAdvert || commodity.IsFree()) && commodity.RemainingStock() > 0;
}

void FestivalShopController::RefreshEntryRedPoint() {
    bool hasGift = false;
    // Recomputed over all open shops, so taking the last gift also puts the dot out.
    for (const auto& [id, data] : model_->FestivalShops)
        if (data->IsActive())
            for (const Ref<ShopData>& shop : data->FestivalShopModule->Shops())
                hasGift |= shop->IsUnlocked() && std::ranges::any_of(shop->Commodities, [](const auto& commodity) {
                               return HasGift(*commodity);
                           });
    RedPointController::Instance().Active(RPath::FestivalShop, hasGift);
}

// Activities change often, their shops open and close seldom.
void FestivalShopController::OnActivityUpdate() {
    std::vector<int32_t> open;
    for (const Ref<FestivalShopData>& shop : GetAllFestivalShopData()) open.push_back(shop->FestivalShopID());
    if (open == open_) return;
    // Both lists rise by id because they come from the ordered map, and std::ranges::includes
    // requires that. From {1, 2} to {1, 2, 3} nothing has closed; from {1, 2} to {2, 3} shop 1
    // has. The test must run before open_ is overwritten.
    const bool hasClosed = !std::ranges::includes(open, open_);
    open_ = std::move(open);
    RefreshEntry();
    if (hasClosed) SendCmd(UICMD::FestivalShopAborted);
}

void FestivalShopController::RefreshEntry() {
    RefreshEntryRedPoint();
    SendCmd(UICMD::RefreshHallViewFestivalShopEntry);
}

// --- opening by itself

std::vector<int32_t> FestivalShopController::GetPlayable() const {
    std::vector<int32_t> ids;
    for (const auto& [id, shop] : model_->FestivalShops)
        if (shop->IsActive() && IsDueToday(model_->FestivalShopPopupTimeDic, id)) ids.push_back(id);
    return ids;
}

void FestivalShopController::ShowPopup(int32_t id, ShowEnd end) {
    // The time is noted and saved before the window opens, so GetPlayable sees this popup even if
    // the game ends while it is shown.
    model_->FestivalShopPopupTimeDic[id] = LogicDay::Now();
    Archive::SaveObject(model_->FestivalShopPopupTimeDic, ArchiveTable, "FestivalShopPopupTimeDic",
                        ArchiveType::Player);
    // The id must be known, as the result is dereferenced; ids from GetPlayable are keys of the
    // same map. The window runs the callback when it hides.
    FestivalShopView::Show(*GetFestivalShopDataByID(id), [end] { end(); });
}

} // namespace client
