/*
 * Passes each gained item to the store function registered for its goods type and announces it
 * once stored. The list overload sends every non-null item through the single one and groups those
 * that succeeded by type. AddStuffByShow does the same grouping but stores nothing and raises no
 * event.
 */
#include "client/features/items/stuff/RepertoryController.h"

#include "client/features/items/stuff/StuffKinds.h"
#include "framework/event/EventDef.h"
#include "framework/event/EventDispatcher.h"
#include "platform/loop/Loop.h"

namespace client {

using config::ItemChangeReason;

CONTROLLER(RepertoryController)

bool RepertoryController::AddStuff(StuffData& stuff, ItemChangeReason reason, const ItemChangeArgs& args) {
    // Stays false if the store throws inside the fence, so the item is then neither announced nor
    // returned.
    bool isStored = false;
    // The server has already granted the whole list, so one failing store must not drop the rest.
    Loop::Fence("RepertoryController.AddStuff", [&] { isStored = InternalAddStuff(stuff, reason, args); });
    // Raised after the store has returned true, so listeners find the item already stored.
    if (isStored) EventDispatcher::TriggerEvent(EventDef::NewStuff, &stuff);
    return isStored;
}

bool RepertoryController::InternalAddStuff(StuffData& stuff, ItemChangeReason reason, const ItemChangeArgs& args) {
    const auto store = StuffKinds::Of(stuff.Type).Store;
    // Hero experience is refused even if its kind has a store: SettlementController uses that one
    // to level heroes up. An item with missing table rows is logged and refused as well.
    if (store && stuff.Type != config::GoodsType::HeroExp && stuff.IsConfigured()) return store(stuff, reason, args);
    GAME_ERROR("未处理类型: {0}, ID: {1} 数量: {2}", stuff.Type, stuff.ID, stuff.Num);
    return false;
}

RepertoryController::StuffsByType RepertoryController::AddStuff(const StuffData::Stuffs& list, ItemChangeReason reason,
                                                                const ItemChangeArgs& args) {
    StuffsByType stored;
    for (const Ref<StuffData>& stuff : StuffData::Stuffs(list)) // a listener may change the caller's list
        if (stuff && AddStuff(*stuff, reason, args)) stored[stuff->Type].push_back(stuff);
    return stored;
}

RepertoryController::StuffsByType RepertoryController::AddStuffByShow(const StuffData::Stuffs& list) {
    StuffsByType groups;
    for (const Ref<StuffData>& stuff : list)
        if (stuff) groups[stuff->Type].push_back(stuff);
    return groups;
}

} // namespace client
