/*
 * Keeps the table that tells how goods types are drawn, opened and sorted. Common types are listed
 * here, and other source files append theirs through Add while the program starts. Of then serves
 * the cells, the helpers and the click callbacks. A type without a row gets a shared default,
 * whose empty entries callers read as not handled.
 */
#include "client/features/items/cells/StuffLooks.h"

#include "base/Logger.h"
#include "client/features/items/cells/ItemCells.h"
#include "client/features/items/popups/GoodsPopupView.h"
#include "client/features/items/popups/ItemListPopups.h"
#include "client/features/items/stuff/GiftPack.h"
#include "client/features/items/tokens/views/TokenCom.h"
#include "platform/ui/Package.h"

#include <algorithm>

namespace client {
namespace {

void OpenGoods(StuffData& stuff) {
    GoodsPopupView::Show(stuff);
}

void OpenPack(StuffData& stuff) {
    // Throws std::bad_cast for an item of another class, so only rows whose items are gift packs
    // may name this function.
    auto& pack = dynamic_cast<GiftPack&>(stuff);
    const bool isChoice = !pack.ChoiceStuff().empty();
    // Without a choice, the fixed contents must outnumber the random ones to get the list: 3 fixed
    // and 2 random do, 2 and 2 don't, and neither does an empty pack.
    if (!isChoice && pack.FixedStuff().size() <= pack.RandomStuff().size()) return OpenGoods(stuff);
    GeneralChoicePackPopupView::Show(pack, isChoice);
}

void FillFodderCell(ui::Element& cell, StuffData& stuff, ItemCellOptions options) {
    cell.As<ui::General::UI_FodderCom>()->RefreshAsGeneral(stuff, options);
}

void FillTokenCell(ui::Element& cell, StuffData& stuff, ItemCellOptions options) {
    // The options are passed by position, so their order here must match what the token cell
    // expects.
    cell.As<ui::General::UI_TokenCom>()->RefreshAsGeneral(
        &stuff, {options.defaultClick, options.showOwn, options.showEnoughState, options.changeableType});
}

// Those of heroes and what they wear are added in heroes/cards/GearCells.cpp.
std::vector<StuffLooks>& LooksTable() {
    using namespace ui::General;
    using Type = config::GoodsType;
    // Also the default of sortValue1, so rows with it tie there with types that have no row.
    constexpr int32_t Last = std::numeric_limits<int32_t>::max();
    // clang-format off
    static std::vector<StuffLooks> table = {
        {Type::Token, 10, 50, UI_TokenCom::URL, FillTokenCell, 4, 0, OpenGoods, true, OpenGoods, true},
        {Type::Fodder, 50, Last, UI_FodderCom::URL, FillFodderCell, 0, 0, OpenGoods, true, OpenGoods, true},
        {Type::HeroExp, 1, Last, UI_ExpCom::URL, FillItemCell<UI_ExpCom>, -1, 0, OpenGoods, true, OpenGoods, false},
        {Type::CharacterPortrait, 52, 20, UI_FodderCom::URL, FillFodderCell, 0, 3, OpenGoods, true, OpenGoods, false},
        {Type::CharacterAvatarframe, 51, Last, UI_FodderCom::URL, FillFodderCell, 0, 4, OpenGoods, true, OpenGoods, false},
        {Type::HeroSkin, 6, 10, {}, nullptr, -1, 2, OpenGoods, true, nullptr, false},
        {Type::Monster, -1, Last, {}, FillItemCell<UI_MonsterCom>, 8, 0, OpenGoods, false, OpenGoods, false},
        {Type::GiftPack, 20, Last, UI_GiftPackCom::URL, FillItemCell<UI_GiftPackCom>, 5, 0, OpenPack, true, OpenGoods, true},
        {.type = JackpotPreviewData::PreviewGoodsType, .rewardPopup = OpenGoods, .hasGeneralPopup = false},
        {.type = Type::CardRelic, .sortValue = 30, .hasGeneralPopup = false},
        {.type = Type::Relic, .sortValue = 120, .hasGeneralPopup = false},
    };
    // clang-format on
    return table;
}

} // namespace

const StuffLooks& StuffLooks::Of(config::GoodsType type) {
    static const StuffLooks other{.hasGeneralPopup = false};
    // The first match wins, so a second row for the same type would never be found.
    const auto row = std::ranges::find(LooksTable(), type, &StuffLooks::type);
    return row != LooksTable().end() ? *row : other;
}

bool StuffLooks::Add(const StuffLooks& row) {
    // The table is a static inside a function, so it exists at the first call, whichever source
    // file's initializer runs first. Appending may move the rows and leave references returned by
    // Of dangling, so rows belong in startup only.
    LooksTable().push_back(row);
    // The value only gives STUFF_LOOKS a variable to initialize, which is what makes the call run.
    return true;
}

void OpenPopupOnTap(ui::Element& cell, StuffData& stuff) {
    const auto open = StuffLooks::Of(stuff.Type).cellPopup;
    // Captures the item as a Ref and not by reference, since the handler runs after this call has
    // ended. Without a pop-up the cell's handlers stay as they are.
    if (open) cell.OnClick().Set([open, stuff = Ref<StuffData>(&stuff)] { open(*stuff); });
}

std::string StuffLooks::ErrorIcon() {
    return ui::Package::ItemUrl("General", "Error_Icon");
}

void StuffLooks::ShowUnknown(ui::Element& cell, const StuffData* stuff) {
    if (stuff) GAME_ERROR("Unknown item: {0} {1}", stuff->Type, stuff->ID);
    // Done before the component check, so that even a plain element loses the tap of its former
    // item.
    cell.OnClick().Clear();
    const ui::Component* component = cell.AsComponent();
    if (!component) return;
    // Resets the marks of the former item without telling listeners. RewardCell then moves its
    // number controller on to page 2.
    for (const auto& controller : component->Controllers()) controller->SetSelectedIndexSilently(0);
    if (ui::Element* icon = component->GetChild("LoaderIcon")) icon->SetIcon(ErrorIcon());
}

} // namespace client
