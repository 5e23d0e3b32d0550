/*
 * Shows one hero's talents in a virtual list, keeps one of them selected and fills the card from
 * which it is activated or reset. InitAndRefresh has to run first, as it sets the hero, the tree
 * and the selection that the other methods read. The item at an index shows the node at that index
 * of NodeDataList, which is how GetIndexInList leads from a node to its cell. A click goes through
 * Select; an activation goes out through TalentController and comes back in
 * OnReceivedActivateTalent; a reset is left to ResetPreviewBox.
 */
#include "client/features/heroes/talents/views/TalentTreeCom.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/views/HeroParts.h"
#include "client/features/heroes/talents/TalentController.h"
#include "client/features/heroes/talents/views/ResetPreviewBox.h"
#include "client/features/heroes/talents/views/TalentCell.h"
#include "client/features/heroes/talents/views/TalentView.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiFormatExtension.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "platform/ui/Completion.h"

#include <algorithm>

namespace platform::ui::Talent {

using client::ActivateState;
using client::SelectPage;
using client::TalentNodeData;
using config::MessageType;

COMPONENT(UI_TalentSet)
COMPONENT(UI_TalentTreeCom)
COMPONENT(UI_HeroItem)

namespace {

// The values are the page numbers of the card's m_ctrlActivateState, so their order is tied to the
// layout.
enum InfoState : int32_t { CanActivate, Activated, NotReached, LevelTooLow, Resettable };

// The order of the tests decides. An activated talent is never reported as too high in level, and
// the level comes before the state: a talent that needs level 30 gives LevelTooLow at level 25
// even if its state is CanActivate, and at level 30 its state counts.
InfoState StateOf(const TalentNodeData& node) {
    if (node.ActivateState() == ActivateState::Activated) return node.IsCostFodder() ? Resettable : Activated;
    if (client::CharacterController::Instance().CharacterLv() < node.NeedLv()) return LevelTooLow;
    return node.ActivateState() == ActivateState::CanActivate ? CanActivate : NotReached;
}

} // namespace

// --- a cell

void UI_TalentSet::Refresh(TalentNodeData* node) {
    node_ = node;
    client::DrawTalent(*this, node);
    // Cells are reused, so the mark of the last node has to go. A caller that wants the cell
    // marked must call Selected after Refresh.
    Selected(false);
    if (!node || node->IsEmpty()) return;
    // These page numbers belong to the cell and differ from InfoState: CanActivate is page 2 here
    // but 0 on the card.
    SelectPage(m_ctrlActivated, node->ActivateState() == ActivateState::Activated     ? 1
                                : node->ActivateState() == ActivateState::CanActivate ? 2
                                                                                      : 0);
}

void UI_TalentSet::Selected(bool isSelected) {
    SelectPage(m_ctrlPick, isSelected);
}

void UI_TalentSet::ActiveEffect() {
    bling_.Play(m_effect, "UEF_Bling_00", 1);
    glow_.Play(m_effect_active, "UEF_Talent_00", 2.5f);
    m_activateAni->Play();
    m_ShowSound->Play();
}

void UI_TalentSet::UnloadEffect() {
    bling_.Clear();
    glow_.Clear();
}

// --- the tree

void UI_TalentTreeCom::OnConstruct() {
    UI_TalentTreeComBase::OnConstruct();
    m_list->SetVirtual();
    m_list->SetItemRenderer(Bind<&UI_TalentTreeCom::TalentTreeItemRenderer>(this));
    // The handler sits on the list and asks the clicked cell for its node, so it stays right when
    // a cell is reused for another node.
    m_list->OnClickItem().Set(Bind(this, [this](EventContext& context) {
        if (const auto cell = context.Data<UI_TalentSet>()) Select(cell->Data());
    }));
    m_talentInfo->m_BtnActivate->OnClick().Set(Bind<&UI_TalentTreeCom::OnActivateBtnCall>(this));
    m_talentInfo->m_BtnReset->OnClick().Set(Bind<&UI_TalentTreeCom::OnResetBtnCall>(this));
}

// Selects the talent that the player reached last.
void UI_TalentTreeCom::InitAndRefresh(int32_t heroID) {
    const auto hero = client::HeroController::Instance().GetHeroData(heroID);
    // An unknown hero leaves the tree as it was, with the former hero still set.
    if (!hero || !hero->TalentSetData) return;
    heroID_ = heroID;
    set_ = hero->TalentSetData;
    selected_ = nullptr;
    TalentNodeData* firstOpen = nullptr;
    for (TalentNodeData* node : set_->NodeDataList()) {
        if (node->IsEmpty()) continue;
        // The first talent is taken as a fallback, then each activated one replaces it, so the
        // last activated one remains.
        if (!selected_ || node->IsActivatedTalent()) selected_ = node;
        if (!firstOpen && node->ActivateState() == ActivateState::CanActivate) firstOpen = node;
    }
    // The first open talent wins only if it lies further along. With 1 and 2 activated and 3 open,
    // 3 is selected; with 1 and 4 activated and 3 open, 4 stays. If firstOpen is set, selected_ is
    // too, because the loop gives it the first talent that isn't empty.
    if (firstOpen && firstOpen->GetIndexInList() > selected_->GetIndexInList()) selected_ = firstOpen;
    // Comes after the selection, which the renderer compares with each node, and before the
    // scrolling, which needs the items to exist.
    m_list->SetNumItems(set_->Count());
    m_talentInfo->SetVisible(selected_ != nullptr);
    if (!selected_) return;
    m_list->ScrollToMiddleView(selected_->GetIndexInList());
    RefreshTalentNodeInfoPanel();
}

void UI_TalentTreeCom::TalentTreeItemRenderer(int index, Element* item) {
    auto* cell = dynamic_cast<UI_TalentSet*>(item);
    if (!cell || !set_ || index >= set_->Count()) return;
    TalentNodeData* node = set_->NodeDataList()[static_cast<size_t>(index)];
    // A reused cell would otherwise play the effect of its former node. A cell that keeps its node
    // also keeps its effect, so a plain redraw doesn't cut it off.
    if (cell->Data().Get() != node) cell->UnloadEffect();
    cell->Refresh(node);
    cell->Selected(node == selected_.Get());
}

Maybe<UI_TalentSet> UI_TalentTreeCom::CellOf(const TalentNodeData& node) const {
    // A null item passes through the cast as null, so callers have to check the result.
    return dynamic_cast<UI_TalentSet*>(m_list->GetItem(node.GetIndexInList()).Get());
}

void UI_TalentTreeCom::UnloadAllEffect() {
    for (const Ref<Element>& child : m_list->Children())
        if (auto* cell = dynamic_cast<UI_TalentSet*>(child.Get())) cell->UnloadEffect();
}

void UI_TalentTreeCom::Select(TalentNodeData* node) {
    // A second click on the selected talent ends here, so it neither scrolls nor counts as another
    // view.
    if (!node || node->IsEmpty() || node == selected_.Get()) return;
    selected_ = node;
    // Redraws the cells in view, which takes the mark off the old one as well as setting the new
    // one.
    m_list->RefreshVirtualList();
    RefreshTalentNodeInfoPanel();
    client::GuideManager::Trigger(client::GuideOccasion::UIChanged);
    m_list->ScrollToView(node->GetIndexInList(), true);
    client::TalentController::Instance().AddViewTalentInfoCount();
}

// Needs a selection. InitAndRefresh returns before this call for a tree without talents.
void UI_TalentTreeCom::RefreshTalentNodeInfoPanel() {
    const TalentNodeData& node = *selected_;
    SelectPage(m_talentInfo->m_ctrlActivateState, StateOf(node));
    client::UiToolkitExtension::Set(m_talentInfo->m_TxtName, node.Name());
    client::UiToolkitExtension::Set(m_talentInfo->m_TxtDesc, node.Desc());
    client::UiToolkitExtension::Refresh(m_talentInfo->m_TxtNeedLv, node.NeedLv());
    // Emptied before the return below, so that a talent without a cost doesn't show the cost of
    // the one before.
    m_talentInfo->m_ListFodderCost->RemoveChildrenToPool();
    const auto cost = node.CostStuff();
    if (!cost) return;
    // An activated talent has been paid for, so the list of costs stays empty.
    if (node.ActivateState() != ActivateState::Activated)
        client::GeneralStuffShow::RefreshAsGeneral(
            m_talentInfo->m_ListFodderCost->AddItemFromPool(client::GeneralStuffShow::GetComponentURL(*cost)), cost,
            {.defaultClick = true, .showOwn = true, .showEnoughState = true, .changeableType = true});
    const auto button = m_talentInfo->m_BtnActivate;
    client::UiToolkitExtension::RefreshValue(button->m_text, "point", client::UiFormatExtension::ToAbbr(cost->Num));
    SelectPage(button->m_CtrlCostEnough, node.CostStuffEnough());
    button->m_LoaderIcon->SetUrl(cost->Icon(client::IconType::MediumIcon));
}

void UI_TalentTreeCom::OnActivateBtnCall() {
    const auto hero = client::HeroController::Instance().GetHeroData(heroID_);
    if (!hero || !hero->IsActivated()) return client::MessageBoxView::ShowTips(MessageType::HeroInactivatedWarning);
    const auto cost = selected_ ? selected_->CostStuff() : nullptr;
    // A talent without a cost ends here as well, not only a missing selection.
    if (!cost) return base::EngineLog::Error("选中的天赋为NULL");
    if (!selected_->CostStuffEnough()) {
        client::MessageBoxView::ShowTips(MessageType::RequireStuffNotEnough, cost->Name());
        return client::GeneralStuffShow::GeneralClickCallBack(cost);
    }
    // The callback keeps the ID because the player may select another talent before the answer
    // comes.
    client::TalentController::Instance().RequestActivateTalent(
        set_, selected_->ID, protocol::TalentType::HeroTalent, heroID_,
        Bind(this, [this, nodeID = selected_->ID] { OnReceivedActivateTalent(nodeID); }));
}

void UI_TalentTreeCom::OnReceivedActivateTalent(int32_t nodeID) {
    RefreshTalentNodeInfoPanel();
    client::GuideManager::Trigger(client::GuideOccasion::ActivateTalent);
    // Redraws before the effect starts, so the cell already shows the new state when ActiveEffect
    // plays on it.
    m_list->RefreshVirtualList();
    // The card may show another talent by now, and then its animation would be wrong.
    if (selected_->ID == nodeID) m_talentInfo->m_Anim_Activated->Play();
    const auto node = set_->GetTalentNodeData(nodeID);
    if (!node) return base::EngineLog::Error(base::Format("找不到激活的天赋点，无法表现动效, nodeID: {0}", nodeID));
    // The cell may be scrolled out of view. The window below opens either way.
    if (const auto cell = CellOf(*node)) cell->ActiveEffect();
    client::TalentActiveWndView::Show(*node);
    client::GuideManager::Trigger(client::GuideOccasion::UIChanged);
}

void UI_TalentTreeCom::OnResetBtnCall() {
    // The same condition under which StateOf gives Resettable, so other talents only reach the
    // log.
    if (selected_ && selected_->IsActivatedTalent() && selected_->IsCostFodder())
        return client::ResetPreviewBox::Show(heroID_, selected_->ID);
    base::EngineLog::Error(base::Format("无法被重置, nodeData: {0}, isCostFodder? {1}",
                                        selected_ ? selected_->ToString() : "",
                                        selected_ && selected_->IsCostFodder()));
}

// --- the heroes

void UI_HeroItem::Refresh(int32_t heroID, bool isSelected) {
    client::ShowHeroItem(*this, heroID);
    SelectPage(m_CtrlSelect, isSelected);
}

} // namespace platform::ui::Talent
