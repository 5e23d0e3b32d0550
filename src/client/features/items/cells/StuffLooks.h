// The table by goods type of how items are shown: their cell, their pop-ups and their place in lists. Views use it
// through GeneralStuffShow. A feature may add the row of its type in its own source file:
//
//   STUFF_LOOKS(Equip, .sortValue = 100, .cellUrl = UI_EquipmentCom::URL, .fillCell = FillItemCell<UI_EquipmentCom>)
#pragma once

#include "client/features/items/cells/GeneralStuffShow.h"
#include "platform/ui/Element.h"

#include <limits>
#include <string_view>

namespace client {

struct StuffLooks {
    using Popup = void (*)(StuffData& stuff);

    config::GoodsType type{};
    int32_t sortValue = -1;
    int32_t sortValue1 = std::numeric_limits<int32_t>::max();
    std::string_view cellUrl = {};
    void (*fillCell)(platform::ui::Element& cell, StuffData& stuff, ItemCellOptions options) = nullptr;
    int32_t slotPage = -1;       // of a cultivation slot's CtrlType
    int32_t sideMark = 0;        // of a reward cell's CtrlSideMark
    Popup rewardPopup = nullptr; // null: a reward cell can't show the type
    bool hasGeneralPopup = true; // GeneralClickCallBack opens `rewardPopup` too
    Popup cellPopup = nullptr;   // of the type's own cell
    bool hasSlotPopup = false;   // a cultivation slot opens `cellPopup` too

    static const StuffLooks& Of(config::GoodsType type);
    // For STUFF_LOOKS.
    static bool Add(const StuffLooks& row);

    static std::string ErrorIcon();
    // Logs the item and makes a cell of one kind show the error icon and nothing else.
    static void ShowUnknown(platform::ui::Element& cell, const StuffData* stuff);
};

template <class Cell>
void FillItemCell(platform::ui::Element& cell, StuffData& stuff, ItemCellOptions options) {
    cell.As<Cell>()->RefreshAsGeneral(stuff, options.defaultClick);
}

// Makes a tap on the type's own cell open its pop-up, if it has one.
void OpenPopupOnTap(platform::ui::Element& cell, StuffData& stuff);

} // namespace client

#define STUFF_LOOKS(goodsType, ...) \
    [[maybe_unused]] static const bool goodsType##_looks_are_registered = \
        ::client::StuffLooks::Add({.type = ::config::GoodsType::goodsType, __VA_ARGS__});
