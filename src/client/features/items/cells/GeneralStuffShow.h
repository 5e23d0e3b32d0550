// Draws any item in the shared cells, opens its pop-up, and orders item lists for display.
//
//   GeneralStuffShow::FillRewards(main_->m_ListReward, rewards);                     a list of reward cells
//   GeneralStuffShow::RefreshAsReward(main_->m_Cell, item, {.isReceived = true});    one reward cell
//   loader->SetUrl(GeneralStuffShow::GetComponentURL(*item));                        the cell of the item's own kind
//   GeneralStuffShow::RefreshAsGeneral(loader->Component(), item, {.defaultClick = true});
//
// A goods type that an operation doesn't handle is logged and changes nothing. An item that the tables don't know shows
// the error icon.
#pragma once

#include "client/Names.h"
#include "client/features/items/cells/RewardComHelper.h"
#include "client/features/items/stuff/StuffData.h"

#include <optional>
#include <string>

namespace platform::ui {
class Element;
class EventContext;
class List;
} // namespace platform::ui

namespace client {

struct RewardCellOptions {
    bool isReceived = false;
    bool clickable = true; // a tap opens the item's pop-up
    bool needAbbr = false; // 12.3K
};

struct ItemCellOptions {
    bool defaultClick = false; // a tap opens the item's pop-up
    // For tokens and fodder only.
    bool showOwn = false;
    bool showEnoughState = false;
    bool changeableType = false;
};

struct GeneralStuffShow {
    using Stuffs = StuffData::Stuffs;

    // --- reward cells, which show every kind of item
    static std::string GetRewardComponentURL();
    static std::optional<RewardComHelper> GenerateRewardComHelper(StuffData* stuff, bool isReceived = false,
                                                                  bool needAbbr = false);
    // `cell` is a UI_GeneralRewardCom or a UI_ComPackRewardPreview.
    static void RefreshAsReward(platform::ui::Element* cell, StuffData* stuff, RewardCellOptions options = {});
    static void RefreshAsReward1(platform::ui::Element* cell, StuffData* stuff, RewardCellOptions options = {}) {
        RefreshAsReward(cell, stuff, options);
    }
    // Refills the list with one UI_GeneralRewardCom for each item.
    static void FillRewards(platform::ui::List* list, const Stuffs& stuffs, RewardCellOptions options = {});
    // Whether the tap has opened a reward's pop-up. The row or card around the reward ignores it then.
    static bool HasShownReward(const platform::ui::EventContext& tap);

    // --- the cells of one kind each
    // Empty for a type without one.
    static std::string GetComponentURL(const StuffData& stuff);
    static void RefreshAsGeneral(platform::ui::Element* cell, StuffData* stuff, ItemCellOptions options = {});
    // Shows "left/right". For tokens and fodder only.
    static void RefreshAsGeneral(platform::ui::Element* cell, StuffData* stuff, bool defaultClick, int32_t left,
                                 int32_t right, bool showEnoughState);

    static void GeneralClickCallBack(StuffData* stuff);

    // --- display order: StuffOrder.cpp. Comparisons are negative if `a` comes first.
    static int32_t GetStuffSortVal(config::GoodsType type);
    static int32_t GetGoodsTypeSortVal1(config::GoodsType type);
    static int32_t ComparisonByStuff(const StuffData& a, const StuffData& b);
    // Heroes, skins, portraits, weapons, stones, tokens, the rest.
    static int32_t StuffComparison1(const StuffData& a, const StuffData& b);
    // Returns the items sorted by ComparisonByStuff.
    [[nodiscard]] static Stuffs GeneralSortList(Stuffs stuffs);
    // Returns the unique items, then the sums of equal amounts grouped by type. The given items don't change.
    [[nodiscard]] static Stuffs OverlayStuffDataList(const Stuffs& stuffs);
};

} // namespace client
