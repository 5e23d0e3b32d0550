/*
 * Lists the weapons that pass the saved filters and lets the player edit those filters in a
 * fold-out panel. The saved filters live in BrochureController, while edited_ is a working copy
 * taken when the panel opens. Closing with the panel's main button writes the copy back; folding
 * it or tapping elsewhere drops the edits. The weapon list always follows the saved filters, but
 * the bar of chosen filters follows the copy while the panel is open. Whether it is open is
 * recorded only in the selected state of m_BtnOpenPanel.
 */
#include "client/features/heroes/collection/views/WeaponBrochureMainView.h"

#include "battle/config/ConfigData.h"
#include "client/features/heroes/cards/ModelPopups.h"
#include "client/features/heroes/collection/CardRelicController.h"
#include "client/features/heroes/collection/views/ManualCells.h"
#include "client/features/heroes/weapons/Weapon.h"
#include "client/features/items/cards/CardParts.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/WeaponDefine.h"
#include "framework/mvc/Registry.h"

#include <algorithm>

namespace client {

VIEW(WeaponBrochureMainView)

using config::Shiny;
using config::WeaponDefine;
using config::WeaponType;
using namespace ui::Manual;

namespace {

// Rare itself counts as No, the same limit that the weapon cell uses for m_CtrlQuality.
Shiny ShinyOf(const WeaponDefine& weapon) {
    return weapon.Quality > config::Quality::Rare ? Shiny::Yes : Shiny::No;
}

} // namespace

void WeaponBrochureMainView::OnBind(ui::Component& pane) {
    main_ = pane.As<UI_WeaponBrochureMain>();
    main_->m_BtnClose->OnClick().Set(Bind<&WeaponBrochureMainView::CloseSelf>(this));
    main_->m_ListWeapons->OnClickItem().Set(Bind<&WeaponBrochureMainView::OnWeaponTapped>(this));
    UI_ComFilter& filter = *main_->m_Filter;
    // In this mode a tap flips the button's selected state by itself, which OnTogglePanel relies
    // on.
    filter.m_BtnOpenPanel->SetMode(ui::ButtonMode::Check);
    filter.m_BtnOpenPanel->OnClick().Set(Bind<&WeaponBrochureMainView::OnTogglePanel>(this));
    filter.m_BtnOpenPanel->m_BtnFold->OnClick().Set(Bind<&WeaponBrochureMainView::OnFold>(this));
    filter.m_BtnClean->OnClick().Set(Bind<&WeaponBrochureMainView::OnClean>(this));
    // Add keeps other handlers on the pane, where Set would replace them. Taps inside the filter
    // are excluded, or choosing an item would close the panel.
    pane.OnClick().Add(Bind(this, [this](ui::EventContext& context) {
        if (!context.PassedThrough(main_->m_Filter) && IsPanelOpen()) SetPanelOpen(false);
    }));
}

void WeaponBrochureMainView::OnShow() {
    CardRelicController::Instance().AddViewWeaponCount();
    UiToolkitExtension::RefreshValue(
        main_->m_TxtUnlockNum, "num",
        static_cast<int32_t>(BrochureController::Instance().CollectedWeaponID2NewDic.size()));
    // Closes the panel by hand, because SetPanelOpen would also play the list's animation.
    main_->m_Filter->m_BtnOpenPanel->SetSelected(false);
    SelectPage(main_->m_Filter->m_CtrlShowFilterPanel, 0);
    RefreshWeapons(false);
    RefreshFilterBar();
}

// --- the weapons

WeaponBrochureMainView::Filters WeaponBrochureMainView::Saved() {
    const BrochureController& brochure = BrochureController::Instance();
    return {brochure.WeaponQualityFilter, brochure.WeaponTypeFilter, brochure.WeaponOwnTypeFilter};
}

void WeaponBrochureMainView::Save(const Filters& filters) {
    BrochureController& brochure = BrochureController::Instance();
    brochure.WeaponQualityFilter = filters.shiny;
    brochure.WeaponTypeFilter = filters.type;
    brochure.WeaponOwnTypeFilter = filters.own;
}

// An empty set places no limit on its property, and the properties combine with "and". For
// example, type {Dagger} with the other sets empty passes every dagger that has ShowManual.
bool WeaponBrochureMainView::Passes(const WeaponDefine& weapon, const Filters& filters) {
    if (!weapon.ShowManual) return false;
    if (!filters.shiny.empty() && !filters.shiny.contains(ShinyOf(weapon))) return false;
    if (!filters.type.empty() && !filters.type.contains(weapon.WeaponType)) return false;
    const bool isOwned = BrochureController::Instance().GetWeaponCollectState(weapon.ID);
    // Choosing neither or both kinds of ownership excludes nothing, so only a single choice is
    // tested. With {Own}, a weapon not collected looks for NotOwn and fails.
    return filters.own.size() != 1 || filters.own.contains(isOwned ? OwnType::Own : OwnType::NotOwn);
}

void WeaponBrochureMainView::RefreshWeapons(bool isAnimated) {
    const Filters filters = Saved();
    std::vector<int32_t> ids;
    for (const WeaponDefine& weapon : battle::ConfigData().Weapon)
        if (Passes(weapon, filters)) ids.push_back(weapon.ID);
    std::ranges::sort(ids);
    FillList<UI_WeaponCom>(main_->m_ListWeapons, ids,
                           [](UI_WeaponCom& cell, int32_t id) {
                               cell.Refresh(id);
                               // The cell's own Refresh leaves these two pages alone, so they must
                               // be set each time a cell is filled, or a reused cell could show
                               // another weapon's state.
                               SelectPage(cell.m_CtrlGet, BrochureController::Instance().GetWeaponCollectState(id));
                               SelectPage(cell.m_CtrlNew, BrochureController::Instance().GetWeaponNewState(id));
                           },
                           {.url = UI_WeaponCom::URL});
    if (isAnimated) main_->m_ListChange->Play();
}

void WeaponBrochureMainView::OnWeaponTapped(ui::EventContext& context) {
    const auto cell = context.Data<ui::Element>()->As<UI_WeaponCom>();
    if (!cell) return;
    BrochureController& brochure = BrochureController::Instance();
    // An uncollected weapon gives only a message: no mark is cleared and no popup opens.
    if (!brochure.GetWeaponCollectState(cell->WeaponID))
        return MessageBoxView::ShowTips(config::MessageType::WeaponIDNotOwn);
    // Updates the tapped cell itself, since the list isn't filled again here.
    SelectPage(cell->m_CtrlNew, 0);
    brochure.RequestCleanWeaponBrochureNewState({cell->WeaponID});
    if (const Ref<Weapon> weapon = GenerateWeaponByWeaponID(cell->WeaponID))
        GeneralWeaponPopupView::Show(WeaponPopupType::Default, *weapon);
}

// --- the filter

bool WeaponBrochureMainView::IsPanelOpen() const {
    return main_->m_Filter->m_BtnOpenPanel->IsSelected();
}

void WeaponBrochureMainView::SetPanelOpen(bool isOpen) {
    // The button comes first, because RefreshFilterBar at the end asks it which filters to show.
    // Edits start from the saved filters on opening. On closing, the list is filled from the saved
    // ones, so a caller that wants to keep edits must save before calling this.
    main_->m_Filter->m_BtnOpenPanel->SetSelected(isOpen);
    SelectPage(main_->m_Filter->m_CtrlShowFilterPanel, isOpen);
    if (isOpen) {
        edited_ = Saved();
        FillPanel();
    } else {
        RefreshWeapons(true);
    }
    RefreshFilterBar();
}

// The tap has already switched the button.
void WeaponBrochureMainView::OnTogglePanel() {
    // A button that is now unselected means this tap closed the panel. Open it, choose Dagger and
    // tap again: {Dagger} is saved first, then SetPanelOpen fills the list with it.
    if (!IsPanelOpen()) Save(edited_);
    SetPanelOpen(IsPanelOpen());
}

// Closes the panel without saving.
void WeaponBrochureMainView::OnFold(ui::EventContext& context) {
    if (!IsPanelOpen()) return;
    // The fold button belongs to the main button, so the tap must stop here or it would go on to
    // OnTogglePanel. When the panel is closed, the early return lets the tap through to open it.
    context.StopPropagation();
    SetPanelOpen(false);
}

void WeaponBrochureMainView::OnClean() {
    // With the panel open, only the working copy is emptied, and folding it still brings the saved
    // filters back. With it closed, the saved filters are cleared and the list changes at once.
    edited_ = {};
    if (IsPanelOpen()) {
        FillPanel();
    } else {
        BrochureController::Instance().ClearWeaponAllFilters();
        RefreshWeapons(true);
    }
    RefreshFilterBar();
}

// Builds one row of choices. The two member pointers name the set in Filters and the value field
// in the item, so the same code serves all three kinds of filter.
template <class Item, class Value>
void WeaponBrochureMainView::AddGroup(int32_t group, const std::vector<Value>& values, std::set<Value> Filters::*chosen,
                                      Value Item::*valueOf) {
    const auto row = main_->m_Filter->m_ListFilterTypes->AddItemFromPool(UI_ComFilterType::URL)->As<UI_ComFilterType>();
    SelectPage(row->m_CtrlFilterType, group);
    FillList<Item>(row->m_ListFilters, values,
                   [&](Item& item, Value value) {
                       item.Refresh(value);
                       // Shows the choices already in the working copy, both on opening and after
                       // a clean.
                       item.SetSelected((edited_.*chosen).contains(value));
                   },
                   {.url = Item::URL, .resize = true});
    // Runs long after AddGroup has returned, so it captures the pointers by value.
    row->m_ListFilters->OnClickItem().Set(Bind(this, [this, chosen, valueOf](ui::EventContext& context) {
        const auto item = context.Data<ui::Element>()->As<Item>();
        // The tap has already changed the item, so selected means newly chosen. Only the bar is
        // redrawn; the weapon list waits until the panel closes.
        if (item->IsSelected())
            (edited_.*chosen).insert(item.Get()->*valueOf);
        else
            (edited_.*chosen).erase(item.Get()->*valueOf);
        RefreshFilterBar();
    }));
}

void WeaponBrochureMainView::FillPanel() {
    // Without this, opening or cleaning again would append the groups to those already there.
    main_->m_Filter->m_ListFilterTypes->RemoveChildrenToPool();
    // The shininess group appears only if some listed weapon would match Yes. The other groups
    // keep pages 1 and 2 when it is left out.
    const bool hasShiny = std::ranges::any_of(battle::ConfigData().Weapon, [](const WeaponDefine& weapon) {
        return weapon.ShowManual && ShinyOf(weapon) == Shiny::Yes;
    });
    if (hasShiny) AddGroup(0, std::vector{Shiny::Yes, Shiny::No}, &Filters::shiny, &UI_BtnQualityFilterItem::Shiny);
    AddGroup(1, std::vector{WeaponType::Dagger, WeaponType::Heavy, WeaponType::bow, WeaponType::Crossbow},
             &Filters::type, &UI_BtnWeaponTypeFilterItem::WeaponType);
    AddGroup(2, std::vector{OwnType::NotOwn, OwnType::Own}, &Filters::own, &UI_BtnOwnFilterItem::OwnType);
}

void WeaponBrochureMainView::RefreshFilterBar() {
    // Reads the panel's state, so call this after the state and the filters have changed.
    const Filters shown = IsPanelOpen() ? edited_ : Saved();
    UI_ComFilter& filter = *main_->m_Filter;
    SelectPage(filter.m_CtrlHasSelectFilter, !shown.IsEmpty());
    SelectPage(main_->m_CtrlListExpand, !shown.IsEmpty());
    filter.m_ListSelectedFilter->RemoveChildrenToPool();
    const auto add = [&] {
        return filter.m_ListSelectedFilter->AddItemFromPool(UI_ComFilterItem::URL)->As<UI_ComFilterItem>();
    };
    const auto addNamed = [&](const std::string& name) {
        const auto item = add();
        SelectPage(item->m_CtrlIsOwnType, 0);
        item->m_TxtFilterName->SetText(name);
    };
    // Sets iterate in ascending order, so items appear by enum value, not in the order they were
    // chosen.
    for (const Shiny value : shown.shiny) addNamed(DisplayTextOf(value));
    for (const WeaponType value : shown.type) addNamed(DisplayTextOf(value));
    for (const OwnType value : shown.own) {
        const auto item = add();
        // An ownership item shows its state through m_ComOwn instead of a name.
        SelectPage(item->m_CtrlIsOwnType, 1);
        SelectPage(item->m_ComOwn->m_CtrlIsOwn, value == OwnType::Own);
    }
}

} // namespace client
