/*
 * Fills the cells that show one kind of item: icon and quality where the kind has them, a count or
 * a pair of numbers, and on request a tap that opens the pop-up. The fodder cell is built from
 * small steps that slots can also call one by one. The loot box alone owns something beyond its
 * layout, a 3D model, which it must release when it is disposed of.
 */
#include "client/features/items/cells/ItemCells.h"

#include "base/Logger.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/cells/StuffLooks.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/ui/common/UiFormatExtension.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "platform/ui/Completion.h"

namespace platform::ui::General {

using client::IconType;
using client::OpenPopupOnTap;
using client::SelectPage;
using client::StuffData;
using client::UiToolkitExtension::RefreshValue;
using client::UiToolkitExtension::RefreshValues;
using client::UiToolkitExtension::Set;

COMPONENT(UI_FodderCom)
COMPONENT(UI_ExpCom)
COMPONENT(UI_MonsterCom)
COMPONENT(UI_GiftPackCom)
COMPONENT(UI_LootBoxCom)

namespace {

std::string CountText(const StuffData& stuff) {
    return "x" + stuff.DisplayNum();
}

// Shortens an amount other than the item's Num, such as the owned one, under the item's own flag.
std::string AmountText(const StuffData& stuff, int32_t amount) {
    return stuff.NumToAbbr() ? client::UiFormatExtension::ToAbbr(amount) : std::to_string(amount);
}

// A count of 1 is already shown here, while reward cells start at 2. Below 1 the label keeps its
// old text and only the page changes.
void ShowCountIfAny(Maybe<Controller> showNum, TextField& label, const StuffData& stuff) {
    SelectPage(showNum, stuff.Num >= 1);
    if (stuff.Num >= 1) label.SetText(CountText(stuff));
}

} // namespace

void UI_FodderCom::RefreshAsGeneral(StuffData& stuff, client::ItemCellOptions options) {
    ShowItem(stuff);
    if (options.showOwn) {
        // The pair sets the stock against the item's own number: with 3 owned and a Num of 5, Left
        // is 3 and Right is 5.
        const std::string owned = AmountText(stuff, client::FodderController::Instance().GetCount(stuff.ID));
        SelectPage(m_ctrlShowNum, 1);
        ShowPair(owned, stuff.DisplayNum());
        SelectPage(m_CtrlShowType, !options.changeableType);
    } else {
        SelectPage(m_CtrlMultipleNum, 0);
        ShowCountIfAny(m_ctrlShowNum, *m_TxtFodderNum, stuff);
    }
    // Page 1 means too few. With the option off the controller isn't touched, unlike in the
    // overload with two numbers, which sets it each time.
    if (options.showEnoughState) SelectPage(m_CtrlEnough, !client::SettlementController::Instance().IsEnough(stuff));
    if (options.defaultClick) OpenPopupOnTap(*this, stuff);
}

void UI_FodderCom::RefreshAsGeneral(StuffData& stuff, bool defaultClick, int32_t left, int32_t right,
                                    bool showEnoughState) {
    ShowItem(stuff);
    ShowPair(AmountText(stuff, left), AmountText(stuff, right));
    // With the flag, 3 of 5 gives page 1 and 5 of 5 gives page 0; without it the page is 0 for any
    // numbers.
    SelectPage(m_CtrlEnough, showEnoughState && left < right);
    if (defaultClick) OpenPopupOnTap(*this, stuff);
}

void UI_FodderCom::ShowItem(const StuffData& stuff) {
    SelectPage(m_CtrlQuality, stuff.Quality());
    SelectPage(m_CtrlS, stuff.ShowS());
    m_LoaderIcon->SetUrl(stuff.Icon(IconType::MediumIcon));
}

void UI_FodderCom::ShowCount(std::string_view count) {
    SelectPage(m_CtrlMultipleNum, 0);
    SelectPage(m_ctrlShowNum, 1);
    m_TxtFodderNum->SetText(count);
}

void UI_FodderCom::ShowPair(std::string left, std::string right) {
    SelectPage(m_CtrlMultipleNum, 1);
    // Both labels take the same pair, so they can't disagree, whichever of them is visible.
    for (TextField* label : {m_TxtFodderMultipleNum.Get(), m_TxtFodderMultipleNum1.Get()})
        RefreshValues(label, {{"Left", left}, {"Right", right}});
}

void UI_ExpCom::RefreshAsGeneral(StuffData& stuff, bool defaultClick) {
    ShowCountIfAny(m_ctrlShowNum, *m_TxtExpNum, stuff);
    if (defaultClick) OpenPopupOnTap(*this, stuff);
}

void UI_MonsterCom::RefreshAsGeneral(StuffData& stuff, bool defaultClick) {
    // The number is shown whatever the count, unlike in ShowCountIfAny.
    m_ctrlShowNum->SetSelectedPageSilently("show");
    m_TxtNum->SetText(CountText(stuff));
    SelectPage(m_CtrlQuality, stuff.Quality());
    m_LoaderIcon->SetUrl(stuff.Icon(IconType::MediumIcon));
    // Must come before OpenPopupOnTap, or it would remove the handler just set.
    OnClick().Clear();
    if (defaultClick) OpenPopupOnTap(*this, stuff);
}

void UI_GiftPackCom::RefreshAsGeneral(StuffData& stuff, bool defaultClick) {
    m_ctrlShowNum->SetSelectedPageSilently("show");
    m_TxtNum->SetText(CountText(stuff));
    // A pack is pictured by its preview source, not by Icon as in the fodder and monster cells.
    m_LoaderIcon->SetUrl(client::UiFormatExtension::IconUrl(stuff.PreviewSourceName()));
    SelectPage(m_CtrlQuality, stuff.Quality());
    if (defaultClick) OpenPopupOnTap(*this, stuff);
}

void UI_LootBoxCom::RefreshAsGeneral(StuffData& stuff, bool defaultClick) {
    ShowCountIfAny(m_ctrlShowNum, *m_TxtBoxNum, stuff);
    // A model that fails to load is only logged; the tap and the quality are still set.
    if (!client::ShowBoxModel(box3DModel_, m_model, stuff.PreviewSourceName()))
        GAME_ERROR("加载宝箱模型失败, state: {0}", "Error");
    if (defaultClick) OpenPopupOnTap(*this, stuff);
    // Picks the page by the enumerator's name, so the controller's pages must be named like the
    // values of Quality. The other cells here go by number.
    m_ctrlQuality->SetSelectedPageSilently(base::EnumName(stuff.Quality()));
    GAME_LOG_T("商城", "{0}", m_ctrlQuality->SelectedPage());
}

void UI_LootBoxCom::Dispose() {
    // The model goes first, before the base disposes of the component that shows it.
    box3DModel_.Clear();
    UI_LootBoxComBase::Dispose();
}

} // namespace platform::ui::General
