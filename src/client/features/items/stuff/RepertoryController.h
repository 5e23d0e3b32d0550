// Routes gained items to the store of their goods type, and raises EventDef::NewStuff for each that was stored.
// Reward lists that may hold hero or account experience go through SettlementController::AddStuffs instead.
#pragma once

#include "base/OrderedMap.h"
#include "client/Names.h"
#include "client/features/items/stuff/ItemChange.h"
#include "client/features/items/stuff/StuffData.h"
#include "framework/mvc/BaseController.h"

namespace client {

class RepertoryController final : public BaseController<RepertoryController> {
public:
    using StuffsByType = OrderedMap<config::GoodsType, StuffData::Stuffs>;

    // Returns false if the store refuses the item or throws. Unique items must be of their owned class.
    bool AddStuff(StuffData& stuff, config::ItemChangeReason reason, const ItemChangeArgs& args = {});
    // Returns the items that were stored.
    StuffsByType AddStuff(const StuffData::Stuffs& list, config::ItemChangeReason reason,
                          const ItemChangeArgs& args = {});
    // Only groups the items.
    static StuffsByType AddStuffByShow(const StuffData::Stuffs& list);

private:
    static bool InternalAddStuff(StuffData& stuff, config::ItemChangeReason reason, const ItemChangeArgs& args);
};

} // namespace client
