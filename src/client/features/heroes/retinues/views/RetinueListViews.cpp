/*
 * Shows the owned retinues in two filtered and sorted lists. Both views start the type filter when
 * they open, and pass their own RefreshList to it, so that a changed filter fetches and draws the
 * list anew. The bag shows every owned retinue that passes the filter. The choice for a slot also
 * asks IsOffered, and splits its work: BuildList picks and sorts the retinues into `retinueData_`,
 * and DrawList only puts them on cards, so it must come second. Commands from outside arrive in
 * OnCmd.
 */
#include "client/features/heroes/retinues/views/RetinueListViews.h"

#include "client/features/heroes/cards/CardPopups.h"
#include "client/features/heroes/cards/CardWidgets.h"
#include "client/features/heroes/retinues/RetinueEvents.h"
#include "client/features/heroes/retinues/views/RetinueCells.h"
#include "client/features/items/cells/CellParts.h"
#include "client/ui/common/FillList.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/SkillStoneCultivation.h"

#include <functional>
#include <tuple>

namespace client {

VIEW(RetinueBagView, UICMD::RefreshRetinueBagView)
VIEW(RetinueSelectView, UICMD::CloseRetinueSelectView, UICMD::RefreshRetinueBagView, UICMD::OnRetinueBagChange)

using RetinueCell = ui::General::UI_ComRetinue;
using SelectorCard = ui::Retinue::UI_ComRetinueSelector;

namespace {

using TypeFilter = FoldFilter<config::RetinueType>;

void StartTypeFilter(TypeFilter& filter) {
    filter.Start({config::RetinueType::Tank, config::RetinueType::DPS, config::RetinueType::Supporter});
}

void DrawTypeFilter(TypeFilter& filter, ui::Retinue::UI_BtnRetinueFilterFold& button, Action onChanged) {
    filter.Draw<ui::SkillStoneCultivation::UI_BtnRetinueFilterItem, ui::Retinue::UI_RetinueFilterIcon>(
        button, std::move(onChanged));
}

} // namespace

// --- the bag

void RetinueBagView::Show() {
    UIManager::Instance().Show<RetinueBagView>();
}

void RetinueBagView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Retinue::UI_RetinueBagView>();
    grid_.Bind(main_->m_ListBag, [](RetinueCell& cell, RetinueData* retinue) { cell.Refresh(*retinue, true); });
    // The bag belongs to no slot, so 0 is passed as the index.
    grid_.OnTap = [](RetinueCell&, RetinueData* retinue) { GeneralRetinuePopup::Show(*retinue, 0, false, true); };
}

void RetinueBagView::OnShow() {
    StartTypeFilter(filter_);
    Shown().Add(filter_.Register(*main_->m_BtnRetinueFilterFold));
    RefreshList();
    // Must follow RefreshList, which fills the grid that is read here: what the bag shows on
    // opening counts as seen.
    RetinueController::Instance().AddShownNewRetinue(grid_.Shown());
}

void RetinueBagView::OnHide() {
    // An empty list makes the grid let go of the retinues while the bag is hidden.
    grid_.Show({}, false);
}

void RetinueBagView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::RefreshRetinueBagView) RefreshList();
}

void RetinueBagView::RefreshList() {
    DrawTypeFilter(filter_, *main_->m_BtnRetinueFilterFold, Bind<&RetinueBagView::RefreshList>(this));
    const auto owned = RetinueController::Instance().GetAllRetinueData(
        [this](const RetinueData& retinue) { return filter_.Passes(retinue.RetinueType()); });
    // Tuples compare from left to right, and false sorts before true. The highest ascend id
    // therefore comes first, and within one ascend id the fighting retinue, then the supports,
    // then the rest. An unused retinue at 3 precedes the fighting one at 2. The unique id at the
    // end gives copies a fixed order.
    grid_.Show(SortedBy(owned,
                        [](const RetinueData& one) {
                            return std::tuple(-one.AscendID(), !one.IsFightRetinue(), !one.IsSupportRetinue(),
                                              one.RetinueID(), one.UID);
                        }),
               false);
}

// --- the choice for a slot

void RetinueSelectView::Show(int32_t modifyIndex, bool isReplaceState) {
    UIManager::Instance().Show<RetinueSelectView>(modifyIndex, isReplaceState);
}

void RetinueSelectView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Retinue::UI_RetinueSelectView>();
}

void RetinueSelectView::OnShow() {
    // The parameters are read by position, in the order in which Show passes them.
    modifyIndex_ = Param<int32_t>(0);
    isReplaceState_ = Param<bool>(1);
    SelectPage(main_->m_CtrlState, isReplaceState_);
    StartTypeFilter(filter_);
    Shown().Add(filter_.Register(*main_->m_BtnRetinueFilter));
    RefreshList();
    main_->m_ListSelector->ScrollToView(0);
}

void RetinueSelectView::OnHide() {
    retinueData_.clear();
}

void RetinueSelectView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::CloseRetinueSelectView) return CloseSelf();
    // A changed bag can change what is offered, so the list is built again. RefreshRetinueBagView
    // only redraws the retinues already chosen.
    if (cmd.Cmd == UICMD::OnRetinueBagChange) BuildList();
    if (cmd.Cmd == UICMD::OnRetinueBagChange || cmd.Cmd == UICMD::RefreshRetinueBagView) DrawList();
}

// The retinue in the slot, or null if the slot is empty or the index lies outside the line-up,
// which has no positions at all before the login. The signed comparison comes before the cast,
// since a negative index would turn into a huge size_t.
Maybe<RetinueData> RetinueSelectView::Current() const {
    const RetinueController::Retinues& slots = RetinueController::Instance().ActiveRetinue();
    return modifyIndex_ >= 0 && modifyIndex_ < std::ssize(slots) ? slots[static_cast<size_t>(modifyIndex_)].Get()
                                                                 : nullptr;
}

bool RetinueSelectView::IsOffered(const RetinueData& retinue) const {
    if (!filter_.Passes(retinue.RetinueType())) return false;
    // Without replacing there is nobody to make room, so the filter and FitsLineUp alone decide.
    const Maybe<RetinueData> current = isReplaceState_ ? Current() : nullptr;
    // Must precede the test for copies below, which would turn this retinue down because it is in
    // the line-up.
    if (current && current->UID == retinue.UID) return true;
    // A copy of the retinue that makes room may take its place.
    if (current && current->RetinueID() == retinue.RetinueID())
        return !retinue.IsFightRetinue() && !retinue.IsSupportRetinue();
    return RetinueController::Instance().FitsLineUp(retinue);
}

void RetinueSelectView::RefreshList() {
    DrawTypeFilter(filter_, *main_->m_BtnRetinueFilter, Bind<&RetinueSelectView::RefreshList>(this));
    BuildList();
    DrawList();
}

void RetinueSelectView::BuildList() {
    if (const auto current = isReplaceState_ ? Current() : nullptr)
        main_->m_ComMainRetinueSelector->Refresh(*current, modifyIndex_);
    const auto offered =
        RetinueController::Instance().GetAllRetinueData(std::bind_front(&RetinueSelectView::IsOffered, this));
    // Highest ascend id first, then by table id and unique id. Unlike in the bag, a place in the
    // line-up doesn't move a retinue forward.
    retinueData_ =
        SortedBy(offered, [](const RetinueData& one) { return std::tuple(-one.AscendID(), one.RetinueID(), one.UID); });
}

void RetinueSelectView::DrawList() {
    const auto fill = [this](SelectorCard& card, const Ref<RetinueData>& retinue) {
        using State = SelectorCard::State;
        // Read for each card as it is drawn, so a redraw without BuildList still marks the retinue
        // that holds the slot now.
        const Maybe<RetinueData> current = Current();
        // HoldsSlot is tested first, because in the replace state the current retinue is on the
        // list too.
        const State state = current && current->UID == retinue->UID ? State::HoldsSlot
                            : isReplaceState_                       ? State::CanReplace
                                                                    : State::CanFill;
        card.Refresh(*retinue, modifyIndex_, state);
    };
    FillVirtualList<SelectorCard>(main_->m_ListSelector, retinueData_, fill);
}

} // namespace client
