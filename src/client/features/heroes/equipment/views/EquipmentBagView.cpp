/*
 * Runs the equipment bag of one hero and one slot: a grid of pieces, a card for the current piece
 * and a second card for comparison. The cards are remembered as unique ids, with 0 for none, and
 * the pieces are looked up again at each use, so bag changes are picked up. ShowOnCards sets the
 * ids, pages, cards and grid marks together. The suit and sort filters live in
 * EquipmentBagController; other views change them and then send a command, which OnCmd turns into
 * a refresh.
 */
#include "client/features/heroes/equipment/views/EquipmentBagView.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "client/features/heroes/cards/EquipmentCards.h"
#include "client/features/heroes/equipment/EquipmentController.h"
#include "client/features/heroes/equipment/EquipmentEvents.h"
#include "client/features/heroes/equipment/views/EquipmentSiftPopupView.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroEvents.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/progress/guide/GuideManager.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/ModelEvent.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/Hero.h"

namespace client {

// These are the commands that OnCmd has a branch for; keep the two in step.
VIEW(EquipmentBagView, UICMD::RefreshEquipmentBag, UICMD::RefreshEquipmentBagBySiftPopup, UICMD::OnEquipmentLock,
     UICMD::CloseEquipmentPopupInEquipmentBag, UICMD::RefreshEquipmentPopupInEquipmentBag,
     UICMD::ShowEquipmentPopupInEquipmentBag, UICMD::RestoreSiftSelections, UICMD::CloseEquipmentBagView,
     UICMD::OnCloseEquipmentSuitView)

using config::EquipType;

namespace {

EquipmentBagController& Bag() {
    return EquipmentBagController::Instance();
}

EquipModel::Pieces Sorted(const EquipModel::Pieces& pieces, const std::optional<EquipmentSift>& sift) {
    using Kind = EquipmentSift::Kind;
    // Without a chosen order, the pieces are sorted by strengthen level.
    if (!sift || sift->SiftType == Kind::StrengthenLevel)
        return EquipmentBagController::SortEquip(EquipSort::StrengthenLevel, pieces);
    if (sift->SiftType == Kind::Quality) return EquipmentBagController::SortEquip(EquipSort::Quality, pieces);
    if (sift->SiftType == Kind::Dynamic)
        return EquipmentBagController::SortEquip(EquipSort::Attribute, pieces, sift->Attribute);
    // The remaining kinds keep the order in which the controller returned the pieces.
    return pieces;
}

} // namespace

void EquipmentBagView::Show(int32_t heroID, EquipType type) {
    UIManager::Instance().Show<EquipmentBagView>(heroID, type);
}

Maybe<EquipmentBagView> EquipmentBagView::Showing() {
    // The controller's view is only known by a more general type here; the result is null if no
    // bag view is showing.
    return dynamic_cast<EquipmentBagView*>(EquipmentBagController::EquipmentBagViewShowing().Get());
}

void EquipmentBagView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Hero::UI_EquipmentBag>();
    curEquipmentPopup_ = main_->m_WearEquipment->As<Card>();
    compareEquipmentPopup_ = main_->m_CompareEquipment->As<Card>();
    grid_.Bind(main_->m_ListBag, Bind<&EquipmentBagView::DrawCell>(this));
    grid_.OnTap = Bind<&EquipmentBagView::OnClickEquipmentCallback>(this);
    // Both buttons open the same pop-up; the flag tells it whether to offer suits or attributes.
    main_->m_BtnSuit->OnClick().Set(Bind(this, [this] { OpenSift(true); }));
    main_->m_BtnAttrChose->OnClick().Set(Bind(this, [this] { OpenSift(false); }));
    main_->m_BtnBack->OnClick().Set(Bind<&EquipmentBagView::OnClickBack>(this));
    main_->m_BlackBackground->OnClick().Set(Bind<&EquipmentBagView::OnClickBack>(this));
    main_->m_CtrlGuideSuitBag->OnChanged().Set(Bind<&EquipmentBagView::OnGuideSuitBagChanged>(this));
}

void EquipmentBagView::OnShow() {
    heroID_ = Param<int32_t>(0);
    equipType_ = Param<EquipType>(1);
    HeroController::Instance().SendCmd(UICMD::OnAbilityBagFocused, true);
    CloseEquipmentPopup();
    // Has to follow CloseEquipmentPopup, which sets both ids to 0. The worn piece gets its mark in
    // the grid this way, while its card stays closed until a tap.
    if (const auto worn = EquipmentController::Instance().GetWearEquip(heroID_, equipType_)) curUID_ = worn->UniqueID;
    RefreshCards();
    SelectPage(main_->m_BtnSuit->m_CtrlPopup, 0);
    RefreshBag();
    grid_.ScrollToTop();
    Bag().TrackOpenEquipBag(heroID_);
}

void EquipmentBagView::OnResume() {
    // The ids outlive the pause, but the pieces may not. If only the compared piece is gone, the
    // lookup gives null and the view falls back to one card.
    if (const auto current = EquipmentPopupCurEquip()) ShowOnCards(current, EquipmentPopupCompareEquip());
    RefreshBag();
    Bag().TrackOpenEquipBag(heroID_);
}

void EquipmentBagView::OnHide() {
    // The filters belong to the controller and would otherwise still apply at the next opening.
    Bag().CurrentSuitSift.reset();
    Bag().CurrentSortSift.reset();
    EventDispatcher::TriggerEvent(Closed);
    CloseEquipmentPopup();
    Bag().SendCmd(UICMD::ClearEquipmentBagSelecte);
    Bag().SendCmd(UICMD::OnAbilityBagFocused, false);
    // No piece is expected to have this id, so the first tap of the next visit counts as a new
    // view.
    lastViewEquipUID_ = -1;
    Bag().TrackLeaveEquipBag();
}

void EquipmentBagView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::RefreshEquipmentBag) {
        // The command can move the open view to another slot, hence the new list and the scroll to
        // the top.
        equipType_ = cmd.Arg(UICMD::RefreshEquipmentBag);
        RefreshBag();
        grid_.ScrollToTop();
    } else if (cmd.Cmd == UICMD::RefreshEquipmentBagBySiftPopup) {
        ApplySift();
    } else if (cmd.Cmd == UICMD::OnEquipmentLock) {
        // The same pieces stay in the list, so redrawing the cells is enough and the sift isn't
        // applied again.
        grid_.Redraw();
        RefreshStrengthenRedPoint();
    } else if (cmd.Cmd == UICMD::CloseEquipmentPopupInEquipmentBag) {
        CloseEquipmentPopup();
    } else if (cmd.Cmd == UICMD::RefreshEquipmentPopupInEquipmentBag) {
        RefreshEquipmentPopupView(cmd.Arg(UICMD::RefreshEquipmentPopupInEquipmentBag).Get(),
                                  cmd.Arg<1>(UICMD::RefreshEquipmentPopupInEquipmentBag));
    } else if (cmd.Cmd == UICMD::ShowEquipmentPopupInEquipmentBag) {
        ShowEquipmentPopup(cmd.Arg(UICMD::ShowEquipmentPopupInEquipmentBag).Get());
    } else if (cmd.Cmd == UICMD::RestoreSiftSelections) {
        SelectPage(main_->m_BtnSuit->m_CtrlPopup, 0);
        // The argument decides only about the sort; the suit filter is dropped either way. The
        // list isn't refreshed here.
        if (cmd.Arg(UICMD::RestoreSiftSelections)) Bag().CurrentSortSift.reset();
        Bag().CurrentSuitSift.reset();
    } else if (cmd.Cmd == UICMD::CloseEquipmentBagView) {
        OnClickBack();
    } else if (cmd.Cmd == UICMD::OnCloseEquipmentSuitView) {
        SelectPage(main_->m_BtnSuit->m_BtnState, 0);
    }
}

void EquipmentBagView::OnModelChangedEvent(const ModelEventArgs& args) {
    if (args.EventID != ModelEvent::OnBagChanged) return;
    // The list is rebuilt from the controller, so that added and removed pieces show. The cards
    // follow, as the pieces on them may have changed too.
    RefreshBag();
    RefreshCards();
}

bool EquipmentBagView::OnEscapeButtonDown() {
    OnClickBack();
    return false;
}

void EquipmentBagView::OnClickBack() {
    CloseEquipmentPopup();
    CloseSelf();
}

// --- the list

void EquipmentBagView::RefreshBag() {
    const std::optional<EquipmentSift>& suit = Bag().CurrentSuitSift;
    // A Dynamic sift asks for the pieces of its SuitID; otherwise the whole slot is listed.
    const bool isOneSuit = suit && suit->SiftType == EquipmentSift::Kind::Dynamic;
    const EquipModel::Pieces pieces = isOneSuit
                                          ? Bag().GetSpecifiedTypeOfEquipmentStuff(equipType_, suit->SuitID, heroID_)
                                          : Bag().GetSpecifiedTypeOfEquipmentStuff(heroID_, equipType_);
    grid_.Show(Sorted(pieces, Bag().CurrentSortSift));
}

bool EquipmentBagView::ContainsEquip(int64_t uid) const {
    return grid_.IndexOf([uid](const EquipData& piece) { return piece.UniqueID == uid; }) >= 0;
}

void EquipmentBagView::DrawCell(ui::General::UI_CultivateCom& cell, EquipData* piece) {
    cell.Refresh(piece, CultivateType::EquipmentBag, false);
    // The compared piece takes the mark from the current one. With current 11 and compared 25,
    // cell 25 is marked; once the comparison ends and its id is 0, the mark returns to 11.
    if (piece) SelectPage(cell.m_CtrlSelected, piece->UniqueID == (compareUID_ != 0 ? compareUID_ : curUID_));
}

void EquipmentBagView::OnClickEquipmentCallback(ui::General::UI_CultivateCom&, EquipData* piece) {
    // Empty cells and the piece that is already being compared are ignored. A tap on the current
    // piece goes on, as it can end a comparison.
    if (!piece || piece->UniqueID == compareUID_) return;
    EquipmentController::Instance().AddViewEquipUid(*piece);
    // The page is tested, not curUID_, because the worn piece has its id set even while no card is
    // open.
    if (EquipmentPopupShowing())
        RefreshEquipmentPopupView(piece, false);
    else
        ShowEquipmentPopup(piece);
    GuideManager::Trigger(GuideOccasion::UIChanged);
    // The exchange stores the new id and returns the previous one, so repeated taps on a piece
    // count once: A, A, B, A makes three views.
    if (std::exchange(lastViewEquipUID_, piece->UniqueID) != piece->UniqueID) Bag().AddViewBagEquipmentTimes();
}

void EquipmentBagView::OpenSift(bool isSuit) {
    if (isSuit) SelectPage(main_->m_BtnSuit->m_BtnState, 1);
    // The cards are closed and the selection is cleared before the pop-up opens, so neither
    // remains under it.
    CloseEquipmentPopup();
    Bag().SendCmd(UICMD::ClearEquipmentBagSelecte);
    EquipmentSiftPopupView::Show(isSuit, equipType_);
}

void EquipmentBagView::ApplySift() {
    const std::optional<EquipmentSift>& suit = Bag().CurrentSuitSift;
    const bool isOneSuit = suit && suit->SiftType != EquipmentSift::Kind::All;
    SelectPage(main_->m_BtnSuit->m_CtrlPopup, isOneSuit);
    if (isOneSuit) main_->m_BtnSuit->m_TxtSuitName->SetText(suit->Content);
    // The card of the worn piece stays.
    const auto current = EquipmentPopupCurEquip();
    const bool isWorn = current && Bag().EquipIsWear(*current, heroID_);
    // The comparison always ends here, and a piece that isn't worn loses its card, since the new
    // filter may hide it.
    ShowOnCards(isWorn && EquipmentPopupShowing() ? current.Get() : nullptr, nullptr);
    // If the card was closed, ShowOnCards has just set the id to 0. It is restored so that
    // RefreshBag, which comes next, draws the worn piece with its mark.
    if (isWorn) curUID_ = current->UniqueID;
    RefreshBag();
}

// --- the cards

bool EquipmentBagView::EquipmentPopupShowing() const {
    return main_->m_CtrlEquipmentPopup->SelectedIndex() == 1;
}

bool EquipmentBagView::EquipmentCompareShowing() const {
    return main_->m_CtrlCompare->SelectedIndex() == 1;
}

Maybe<EquipData> EquipmentBagView::EquipmentPopupCurEquip() const {
    return Bag().GetOwnEquipByUid(curUID_);
}

Maybe<EquipData> EquipmentBagView::EquipmentPopupCompareEquip() const {
    return Bag().GetOwnEquipByUid(compareUID_);
}

void EquipmentBagView::ShowOnCards(const EquipData* current, const EquipData* compared) {
    // The ids come first: RefreshCards and DrawCell, both run below, read them and not the
    // arguments.
    curUID_ = current ? current->UniqueID : 0;
    compareUID_ = compared ? compared->UniqueID : 0;
    main_->m_CtrlEquipmentPopup->SetSelectedIndex(current != nullptr);
    main_->m_CtrlCompare->SetSelectedIndex(compared != nullptr);
    RefreshCards();
    grid_.Redraw();
}

void EquipmentBagView::RefreshCards() {
    // A card without a piece isn't cleared; it keeps its old content, and ShowOnCards hides it
    // through the page.
    if (const auto current = EquipmentPopupCurEquip()) curEquipmentPopup_->Refresh(*current, true, false);
    if (const auto compared = EquipmentPopupCompareEquip())
        compareEquipmentPopup_->Refresh(*compared, true, compared->IsLocked);
    RefreshStrengthenRedPoint();
}

void EquipmentBagView::RefreshStrengthenRedPoint() {
    const auto current = EquipmentPopupCurEquip();
    // The red point is meant only for the hero who is fighting, and only for a piece that this
    // hero wears. With no current piece it is switched off.
    const bool isFighting =
        current && heroID_ == HeroController::Instance().FightHeroID() && Bag().GetWearerID(*current) == heroID_;
    SelectPage(curEquipmentPopup_->m_BtnStrengthen->m_CtrlRedPoint, isFighting && current->CanStrengthen());
}

void EquipmentBagView::ShowEquipmentPopup(EquipData* piece) {
    // Null leaves the cards as they are, whereas RefreshEquipmentPopupView takes null as the end
    // of the comparison.
    if (piece) ShowOnCards(piece, nullptr);
}

// A piece of the bag appears beside the worn one; otherwise there is one card.
void EquipmentBagView::RefreshEquipmentPopupView(EquipData* piece, bool isDetached) {
    if (!piece) {
        // Only the second card goes away; the current piece and its card stay.
        compareUID_ = 0;
        return SelectPage(main_->m_CtrlCompare, 0);
    }
    const auto current = EquipmentPopupCurEquip();
    const bool isSameSlot = !isDetached && current && current->PartType == piece->PartType;
    const bool isCurrentWorn = isSameSlot && Bag().EquipIsWear(*current, heroID_);
    const bool isPieceWorn = isSameSlot && Bag().EquipIsWear(*piece, heroID_);
    // Two cards need exactly one worn piece. If both are worn or neither is, if the slots differ,
    // or if the piece is detached, the new piece simply replaces what was shown. Tapping the worn
    // piece 11 during a comparison with 25 therefore leaves 11 alone.
    if (isCurrentWorn == isPieceWorn) return ShowOnCards(piece, nullptr);
    // Must be read before ShowOnCards switches the page. If the worn piece was already being
    // compared, only the right-hand animation plays, because just the second card changes.
    const bool wasComparing = EquipmentCompareShowing();
    // The worn piece takes the first card in both cases, whichever of the two was tapped.
    if (isCurrentWorn)
        ShowOnCards(current, piece);
    else
        ShowOnCards(piece, current);
    (isCurrentWorn && wasComparing ? main_->m_RightCompare : main_->m_Compare)->Play();
}

void EquipmentBagView::CloseEquipmentPopup() {
    ShowOnCards(nullptr, nullptr);
}

// --- the tutorial points at the first piece of a suit

void EquipmentBagView::OnGuideSuitBagChanged() {
    // Page 0 means that the tutorial isn't pointing here. An empty list has nothing to point at.
    if (main_->m_CtrlGuideSuitBag->SelectedIndex() == 0 || grid_.Shown().empty()) return;
    // Negative if the list has no piece of a suit.
    const int32_t index = grid_.IndexOf([](const EquipData& piece) { return piece.IsSuit(); });
    if (guideMarker_.PointAt(main_->m_ListBag, main_->m_GuideListSuitBag, index, {-50, 0})) return;
    EngineLog::Error(Format("引导装备背包滚动失败, idx: {0}", index));
    // Switches the guide page off again when the marker couldn't be placed, so the tutorial
    // doesn't stay on a target that isn't there.
    main_->m_CtrlGuideSuitBag->SetSelectedIndex(0);
}

} // namespace client
