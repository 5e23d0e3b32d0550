/*
 * Answers questions about the bag by asking the classes that hold the data: KnapsackManager for
 * the pages, StuffKinds and FullBag for fullness, NewStuffManager for the new marks. Between its
 * creation and its release it listens for new items, marks them and announces the change with
 * OnBagMarksChanged. The overloads of GetFullBagTypes all end in the one that takes a list of
 * types, which removes duplicates and sorts.
 */
#include "client/features/hall/bag/KnapsackController.h"

#include "client/features/hall/bag/FullBag.h"
#include "client/features/hall/bag/KnapsackEvents.h"
#include "client/features/hall/bag/KnapsackManager.h"
#include "client/features/items/stuff/StuffEvents.h"
#include "client/features/items/stuff/StuffKinds.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/services/NamedSteps.h"
#include "config/Global.h"
#include "config/enums/MessageType.h"
#include "config/records/GlobalDefine.h"
#include "framework/event/EventDispatcher.h"
#include "protocol/Request.h"

namespace client {

using config::GoodsType;

// An instance made before the login hasn't read this player's archive.
NAMED_STEP_WITH(KnapsackController, CreateInstance, protocol::InitGameInventoryDataS2C) {
    KnapsackController::Release();
    KnapsackController::CreateInstance();
}
NAMED_STEP(KnapsackController, Release) {
    KnapsackController::Release();
}

void KnapsackController::OnInitialize() {
    onAddStuff_ = EventDispatcher::Listen(EventDef::NewStuff, [this](StuffData* stuff) {
        newStuffManager_.AddNew(*stuff);
        // Fires for each new item, also for one that AddNew ignores, so a listener has to check
        // the marks itself.
        EventDispatcher::TriggerEvent(EventDef::OnBagMarksChanged);
    });
    newStuffManager_.Init();
}

void KnapsackController::OnUninitialize() {
    onAddStuff_.Cancel();
    // Empties only the lists in memory. The archived marks stay and are read again by the next
    // Init.
    newStuffManager_.Clear();
}

bool KnapsackController::IsKnapsackUnlocked() const {
    return LockGate::Of(Feature::Knapsack).IsOpen();
}

void KnapsackController::RemoveNew(StuffData& stuff) {
    // A gift pack's id is already gone when the event fires. For a weapon this only sends a
    // request to the server.
    newStuffManager_.RemoveNew(stuff);
    EventDispatcher::TriggerEvent(EventDef::OnBagMarksChanged);
}

StuffData::Stuffs KnapsackController::GetStuffByBagType(config::BagType bagType) const {
    return KnapsackManager::GetStuffs(bagType);
}

bool KnapsackController::IsBagFull(GoodsType type, bool showTips) const {
    using config::MessageType;
    // Monster has no message here: a full monster bag returns true without a dialog, even with
    // showTips.
    static constexpr std::pair<GoodsType, MessageType> tips[] = {
        {GoodsType::Equip, MessageType::EquipmentBagFull},
        {GoodsType::Weapon, MessageType::WeaponBagFull},
        {GoodsType::SkillStone, MessageType::SkillStoneBagFull},
        {GoodsType::Retinue, MessageType::RetinueBagFull}};
    // The entry may hold no test, and a type without one never counts as full.
    const auto isFull = StuffKinds::Of(type).IsBagFull;
    // If nothing could be used up, no run would ever start again, and no mail could be claimed.
    if (!isFull || !isFull() || !FullBag::CanMakeRoom(type)) return false;
    for (const auto& [tipType, message] : tips)
        if (showTips && tipType == type) FullBag::Tell(type, message);
    return true;
}

KnapsackController::GoodsTypes KnapsackController::GetFullBagTypes() const {
    using enum config::GoodsType;
    // The order given here decides only the order of the types in the middle of the result.
    return GetFullBagTypes(GoodsTypes{Weapon, Equip, SkillStone, Monster, Retinue});
}

KnapsackController::GoodsTypes KnapsackController::GetFullBagTypes(const GoodsTypes& types) const {
    GoodsTypes full;
    // Asks without tips, so collecting the types opens no dialog. The search in `full` drops
    // repeats, as a list made from items may name one type many times.
    for (const GoodsType type : types)
        if (std::ranges::find(full, type) == full.end() && IsBagFull(type)) full.push_back(type);
    if (full.empty()) return full;
    GAME_LOG_T("背包", "--------以下背包已满---------");
    for (const GoodsType type : full) GAME_LOG_T("背包", "{0}", type);
    GAME_LOG_T("背包", "--------------------------");
    // The sort is stable, so types of rank 1 keep the order they came in. If all five of the
    // default list are full, the result is Weapon, Equip, Monster, Retinue, SkillStone.
    std::ranges::stable_sort(full, {}, [](GoodsType type) {
        return type == GoodsType::Weapon ? 0 : type == GoodsType::SkillStone ? 2 : 1;
    });
    return full;
}

KnapsackController::GoodsTypes KnapsackController::GetFullBagTypes(const StuffData::Stuffs& stuffs) const {
    GoodsTypes types;
    // One entry per item, repeats included; the overload below reduces them.
    for (const Ref<StuffData>& stuff : stuffs) types.push_back(stuff->Type);
    return GetFullBagTypes(types);
}

} // namespace client
