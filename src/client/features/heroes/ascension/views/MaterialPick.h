// The materials that the player puts into slots: single items, and units of one fodder that can stand in for them. The
// bag lists the units one by one, but only two rows of them, so that a rich player still finds the items behind them.
#pragma once

#include "client/features/items/stuff/Fodder.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/stuff/StuffFactory.h"

#include <algorithm>
#include <map>

namespace client {

class MaterialPick {
public:
    // Empties the slots, of which there are `slots`. Fodder id 0: none is accepted.
    void Start(int32_t fodderID, int32_t slots) {
        constexpr int32_t TwoRows = 10;
        Clear();
        const int32_t held = fodderID == 0 ? 0 : FodderController::Instance().GetCount(fodderID);
        units_ = std::min(held, std::max(slots, TwoRows));
        fodder_ = units_ > 0 ? StuffFactory::GenerateFodder(fodderID, 1) : nullptr;
        if (!fodder_) units_ = 0;
    }
    // How many units of the general fodder are listed.
    int32_t FodderUnits() const { return units_; }
    // One unit, for display.
    Fodder& FodderUnit() const { return *fodder_; }

    // In the order in which they were put in.
    const StuffData::Stuffs& Items() const { return items_; }
    int32_t Count() const { return static_cast<int32_t>(items_.size()); }
    bool Has(const StuffData& stuff) const {
        return std::ranges::any_of(items_, [&](const Ref<StuffData>& one) { return one.Get() == &stuff; });
    }
    bool HasUnit(int32_t unit) const { return placedUnits_.contains(unit); }

    void Put(StuffData& stuff) { items_.emplace_back(&stuff); }
    void PutUnit(int32_t unit) {
        placedUnits_[unit] = StuffFactory::GenerateFodder(fodder_->ID, 1);
        items_.push_back(placedUnits_[unit]);
    }
    void Take(int32_t slot) {
        const Ref<StuffData> stuff = items_.at(static_cast<size_t>(slot));
        items_.erase(items_.begin() + slot);
        std::erase_if(placedUnits_, [&](const auto& unit) { return unit.second.Get() == stuff.Get(); });
    }
    void Take(const StuffData& stuff) {
        const auto slot = std::ranges::find(items_, &stuff, [](const Ref<StuffData>& one) { return one.Get(); });
        if (slot != items_.end()) Take(static_cast<int32_t>(slot - items_.begin()));
    }
    void TakeUnit(int32_t unit) { Take(*placedUnits_.at(unit)); }
    void Clear() {
        items_.clear();
        placedUnits_.clear();
    }

private:
    StuffData::Stuffs items_;
    Ref<Fodder> fodder_;
    int32_t units_ = 0;
    std::map<int32_t, Ref<StuffData>> placedUnits_;
};

} // namespace client
