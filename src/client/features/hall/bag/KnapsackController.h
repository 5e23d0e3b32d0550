// Questions about the player's bag: its pages, which bags are full, and the new marks. The counts stay with the stores.
// It lives from the login to the next restart.
#pragma once

#include "base/Subscription.h"
#include "client/Names.h"
#include "client/features/hall/bag/NewStuffManager.h"
#include "client/features/items/stuff/ItemChange.h"
#include "config/enums/BagType.h"
#include "framework/mvc/BaseController.h"

namespace client {

class KnapsackController final : public BaseController<KnapsackController> {
public:
    using GoodsTypes = std::vector<config::GoodsType>;

    bool IsKnapsackUnlocked() const;
    StuffData::Stuffs GetStuffByBagType(config::BagType bagType) const;

    bool IsBagFull(config::GoodsType type, bool showTips = false) const;
    // The types whose bags are full, each once: weapons first, skill stones last.
    GoodsTypes GetFullBagTypes() const;
    GoodsTypes GetFullBagTypes(const GoodsTypes& types) const;
    GoodsTypes GetFullBagTypes(const StuffData::Stuffs& stuffs) const;

    bool IsNew(const StuffData& stuff) const { return newStuffManager_.IsNew(stuff); }
    void RemoveNew(StuffData& stuff);

private:
    void OnInitialize() override;
    void OnUninitialize() override;

    NewStuffManager newStuffManager_;
    Subscription onAddStuff_;
};

} // namespace client
