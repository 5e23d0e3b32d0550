/*
 * Mirrors the server's state of the capsule machines in the model and answers questions about it:
 * which pools are shown, when the next one closes, what a pool can give and what was drawn. The
 * named steps bring in the data, and the getters read it back from the model. GashaponPool asks
 * this controller about the activity behind it, while the controller asks the pool whether it is
 * shown, so a change to either side must be checked against the other. New pools, activities and
 * items request redDot_, which leads to RefreshGachaViewRedDot.
 */
#include "client/features/shop/gacha/GashaponController.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/debug/LogTag.h"
#include "client/features/daily/activities/ActivityScheduleController.h"
#include "client/features/items/stuff/CostEvents.h"
#include "client/features/items/stuff/StuffEvents.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/features/shop/gacha/GachaEvents.h"
#include "client/features/shop/gacha/GachaShow.h"
#include "client/features/shop/store/ShopRefreshEvents.h"
#include "client/services/NamedSteps.h"
#include "client/services/Requests.h"
#include "client/session/PlayerController.h"
#include "config/records/BagDefine.h"
#include "config/records/JackpotDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/reddot/RPath.h"
#include "framework/time/TimeEvents.h"
#include "framework/time/TimeUtility.h"

#include <algorithm>

namespace client {

MODEL(GashaponModel)
CONTROLLER(GashaponController)

NAMED_STEP(GashaponController, RegisterActivityHandle) {
    ActivityScheduleController::Instance().RegisterFocusModuleScheduleActivityController(
        config::ActivityModule::GashaponDropRateUP,
        Bind<&GashaponController::OnAddScheduleModule>(&GashaponController::Instance()));
}
NAMED_STEP(GashaponController, LeaveScene) {
    GashaponController::Instance().UnloadGachaScene(true);
}
NAMED_STEP_WITH(GashaponController, InitByGashaponData, protocol::InitGameCommercialDataS2C) {
    GashaponController::Instance().InitByGashaponData(data.Gashapon.OrEmpty());
}
NAMED_STEP_WITH(GashaponController, RefreshGashaponPoolLimitTimes, protocol::RefreshGameDataS2C) {
    GashaponController::Instance().RefreshGashaponPoolLimitTimes(data.GashaponDrawNum);
}

GashaponController::GashaponController() : model_(Make<GashaponModel>()), requests_(std::make_unique<Requests>()) {}
GashaponController::~GashaponController() = default;

void GashaponController::OnModuleInitialize() {
    model_ = GetModel<GashaponModel>();
    listeners_.Add(EventDispatcher::Listen(EventDef::GainStuff,
                                           [this](StuffData*, config::ItemChangeReason) { redDot_.Request(); }));
    listeners_.Add(EventDispatcher::Listen(EventDef::CostStuff, [this](StuffData*) { redDot_.Request(); }));
    listeners_.Add(EventDispatcher::Listen(EventDef::CustomOfTheClock, [this] { // a new day
        ResetLimitPullTimes();
        SendCmd(UICMD::RefreshGachaMainView);
    }));
}

void GashaponController::OnModuleUninitialize() {
    listeners_.End();
    redDot_.Cancel();
    requests_->Cancel();
    // A draw that is cut off here may never get the answer that clears this flag. Left on, it
    // would make the draw buttons ignore taps in the next session.
    isRequestGashapon_ = false;
}

// --- what the server says

void GashaponController::InitByGashaponData(const protocol::GashaponData& data) {
    // Pools and records are replaced, not merged: the server's list would otherwise be added to
    // the old history a second time. Activity pools and the times of the last look stay, since
    // they don't come with this data.
    model_->GashaponPools.Clear();
    model_->GachaHistoryList.clear();
    for (const auto& [id, info] : data.Jackpots) model_->AddPool(id, info);
    for (const protocol::GashaponRecord& record : data.Records) model_->AddRecord(record);
    SendCmd(UICMD::RefreshGachaMainView);
    redDot_.Request();
    // AddPool fills in the counters for certain prizes but not the draws of today, so these are
    // asked for separately and arrive through RefreshGashaponPoolLimitTimes.
    PlayerController::Instance().RequestRefreshGameData(protocol::GameDataRefreshType::RefreshGashaponDrawNum);
}

void GashaponController::RefreshGashaponPoolLimitTimes(const OrderedMap<int32_t, int32_t>& drawsToday) {
    if (drawsToday.empty()) return;
    // Pools that the map leaves out count as not drawn from today. If pools 1 and 2 stood at 5 and
    // 3 and the map has only 1 with 6, they end at 6 and 0.
    ResetLimitPullTimes();
    for (const auto& [id, draws] : drawsToday)
        if (const auto pool = GetGashaponPoolByID(id)) pool->LimitPullTimes = draws;
    SendCmd(UICMD::RefreshGachaMainView);
}

void GashaponController::ResetLimitPullTimes() {
    for (const auto& [id, pool] : model_->GashaponPools) pool->LimitPullTimes = 0;
}

void GashaponController::OnAddScheduleModule(ScheduleActivityData&, ActivityModuleBase& module) {
    // Entries are keyed by pool, so a later activity for the same pool takes the place of the
    // earlier one.
    if (auto* gashapon = dynamic_cast<ActivityModuleGashapon*>(&module))
        model_->ActivityGashaponPools[gashapon->GashaponPoolID()] = gashapon;
    redDot_.Request();
    SendCmd(UICMD::RefreshShop);
}

// --- pools

bool GashaponController::IsUnLocked() const {
    return LockGate::Of(Feature::Gashapon).IsOpen();
}

std::vector<Ref<GashaponPool>> GashaponController::GetPoolList() const {
    std::vector<Ref<GashaponPool>> pools;
    for (const auto& [id, pool] : model_->GashaponPools)
        if (pool->IsShow()) pools.push_back(pool);
    // Highest priority first; the stable sort leaves pools of equal priority in the order of the
    // model's map, so that they don't swap places between calls.
    std::ranges::stable_sort(pools, std::ranges::greater(),
                             [](const Ref<GashaponPool>& pool) { return pool->GachaPoolDefine.Priority; });
    GAME_LOG_T(LogTag::Gacha, "抽卡卡池数量为:{0}", pools.size());
    return pools;
}

Maybe<GashaponPool> GashaponController::GetGashaponPoolByID(int32_t id) const {
    return model_->GashaponPools.GetOr(id).Get();
}

Maybe<ActivityModuleGashapon> GashaponController::GetActivityGashaponPool(int32_t poolID) const {
    return model_->ActivityGashaponPools.GetOr(poolID).Get();
}

bool GashaponController::IsActivityGashaponPoolOpen(int32_t poolID) const {
    const auto activity = GetActivityGashaponPool(poolID);
    return activity && activity->Parent.MeetsShowConditions() && activity->IsInProgress();
}

int64_t GashaponController::GetNearestCloseTime() const {
    int64_t nearest = GashaponPool::NeverCloses;
    // Looks at hidden pools too. Times that have passed are skipped, or a pool that closed
    // yesterday would hide the one that closes tomorrow.
    for (const auto& [id, pool] : model_->GashaponPools)
        if (const int64_t time = pool->PoolCloseTime(); time > TimeUtility::GetGameTime())
            nearest = std::min(nearest, time);
    return nearest;
}

void GashaponController::SetCurSelectedPool(GashaponPool& pool) {
    curSelectedPoolID_ = pool.ID;
    // The dot must be tested before the time is written, because writing it turns the dot off. The
    // early return also spares a save on each further selection of the same pool.
    if (!pool.UpPoolRedPoint()) return;
    model_->UpPoolSelectedDictionary[pool.ID] = TimeUtility::GetGameTime();
    Archive::Save(*model_);
    redDot_.Request();
}

// Also on for a free draw.
void GashaponController::RefreshGachaViewRedDot() const {
    const bool isOn = std::ranges::any_of(model_->GashaponPools, [](const auto& entry) {
        return entry.second->IsUnlock() && (entry.second->CanAdGacha() || entry.second->UpPoolRedPoint());
    });
    RedPointController::Instance().Active(RPath::GaCha, isOn);
}

// --- what a pool can give

std::vector<config::GoodsType> GashaponController::GetPoolContainsGoodsType(const GashaponPool& pool) const {
    // The set drops duplicates and gives the types in the order of their enum. CheckBagIsFull
    // relies on this list to know which bags matter for the pool.
    std::set<config::GoodsType> types;
    std::set<int32_t> visited;
    CollectGoodsTypes(pool.GachaPoolDefine.JackPotID, types, visited);
    return {types.begin(), types.end()};
}

// Jackpots lead to one another, also in circles.
void GashaponController::CollectGoodsTypes(int32_t jackpotID, std::set<config::GoodsType>& types,
                                           std::set<int32_t>& visited) const {
    // An ID of 0 ends a branch. A jackpot is marked before its successors are followed, so if 1
    // leads to 2 and 2 back to 1, the second visit to 1 returns at once instead of recursing
    // forever.
    if (jackpotID == 0 || !visited.insert(jackpotID).second) return;
    const auto jackpot = battle::ConfigData().GetJackpotByID(jackpotID);
    if (!jackpot) return;
    CollectGoodsTypes(jackpot->WelfareId, types, visited);
    for (const int32_t id : jackpot->AdvanceId) CollectGoodsTypes(id, types, visited);
    if (!jackpot->TokenType.empty()) types.insert(config::GoodsType::Token);
    for (const config::BagDefine& row : battle::ConfigData().Bag)
        if (jackpot->FirstBagID.Contains(row.ID) || jackpot->FixedBagID.Contains(row.ID) ||
            jackpot->BagID.Contains(row.ID))
            types.insert(row.GoodsType);
}

// --- history

std::vector<GashaponHistory> GashaponController::GetAllHistoriesByType(int32_t collection, int32_t most) const {
    const bool isAll = collection == 0 || !battle::ConfigData().GetGashaponCollectionByID(collection);
    std::vector<GashaponHistory> found;
    // The list is kept oldest first, so walking it backwards gives the newest first and can stop
    // as soon as enough are found. The limit counts matching entries, not those looked at.
    for (auto entry = model_->GachaHistoryList.rbegin();
         entry != model_->GachaHistoryList.rend() && static_cast<int32_t>(found.size()) < most; ++entry)
        if (isAll || entry->Collection() == collection) found.push_back(*entry);
    return found;
}

} // namespace client
