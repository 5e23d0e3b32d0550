/*
 * Shows what resetting an item's level, quality or morph would leave and return, and sends the
 * chosen reset. ShowAsync first fetches the refund of a quality reset, then opens the window with
 * the item, the starting tab and that refund as parameters 0, 1 and 2. Each change of tab goes
 * through ShowTab, which stores the tab in state_ and rebuilds shown_ from RefundOf and ItemAfter.
 * OnConfirm later acts on state_, and ResetMorph reuses shown_ as the list of returned items.
 */
#include "client/features/heroes/ascension/views/GeneralReturnView.h"

#include "client/features/heroes/ascension/views/AscendRows.h"
#include "client/features/heroes/cards/CultivateCom.h"
#include "client/features/heroes/morph/IMorphable.h"
#include "client/features/heroes/weapons/WeaponEvents.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/SkillStoneCultivation.h"

#include <algorithm>

namespace client {

VIEW(GeneralReturnView, UICMD::OnActiveReturnMaterial)

void GeneralReturnView::Show(StuffData& stuff) {
    if (const Ref<AscendWrapper> item = AscendWrapper::Of(stuff)) ShowAsync(item).Detach();
}

// The wrapper is taken by value, so the coroutine keeps it alive while it waits for the reply.
Task<> GeneralReturnView::ShowAsync(Ref<AscendWrapper> item) {
    StuffData::Stuffs preview;
    // The server is asked only if the quality can be reset. A failed request counts as an empty
    // refund, and the window opens all the same.
    if (item->CanResetAscend()) preview = (co_await item->RequestResetPreview()).value_or(StuffData::Stuffs());
    // A retinue starts on the quality tab. Other items do so only if the quality can be reset and
    // the level cannot; if both or neither can, they start on the level tab.
    const bool startsWithQuality =
        item->Part == AscendPart::Retinue || (!item->CanResetEnhanceLevel() && item->CanResetAscend());
    UIManager::Instance().Show<GeneralReturnView>(item, startsWithQuality ? State::ResetQuality : State::ResetLevel,
                                                  preview);
}

void GeneralReturnView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::SkillStoneCultivation::UI_GeneralReturnWnd>();
    const auto bindTab = [this](ui::SkillStoneCultivation::UI_BtnResetLevelOrQuality& tab, State state) {
        SelectPage(tab.m_CtrlType, state);
        // ShowTab selects the tabs itself, so that exactly the one matching state_ is selected,
        // also when the window opens without a tap.
        tab.SetChangeStateOnClick(false);
        tab.OnClick().Set(Bind(this, [this, state] { ShowTab(state); }));
    };
    bindTab(*main_->m_BtnResetLevel, State::ResetLevel);
    bindTab(*main_->m_BtnResetQuality, State::ResetQuality);
    bindTab(*main_->m_BtnResetMorph, State::ResetMorph);
    main_->m_BtnConfirm->OnClick().Set(Bind<&GeneralReturnView::OnConfirm>(this));
}

void GeneralReturnView::OnShow() {
    item_ = Param<Ref<AscendWrapper>>(0);
    if (!item_) return;
    const auto* morphable = dynamic_cast<const IMorphable*>(item_->Stuff.Get());
    // An item that is not IMorphable gives null here, which hides both the morph tab and the level
    // tab.
    main_->m_BtnResetMorph->SetVisible(morphable && morphable->IsMorphed());
    main_->m_BtnResetLevel->SetVisible(morphable != nullptr);
    SelectPage(main_->m_CtrlType, item_->Part == AscendPart::Weapon ? 0 : item_->Part == AscendPart::Retinue ? 2 : 1);
    ShowTab(Param<State>(1));
}

void GeneralReturnView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::OnActiveReturnMaterial) CloseSelf();
}

StuffData::Stuffs GeneralReturnView::RefundOf(State state) const {
    if (state == State::ResetLevel) return item_->EnhanceRefund();
    if (state == State::ResetMorph) return dynamic_cast<const IMorphable&>(*item_->Stuff).MorphData().ResetRefund();
    // Without a possible reset the refund is empty, even if enhancing has cost something.
    // Otherwise the enhancement refund is added, since ItemAfter puts the item back to level 1
    // too. Entries are appended and not merged: a preview of 2 and a refund of 3 give 5.
    if (!item_->CanResetAscend()) return {};
    StuffData::Stuffs refund = Param<StuffData::Stuffs>(2);
    for (const Ref<StuffData>& stuff : item_->EnhanceRefund()) refund.push_back(stuff);
    return refund;
}

Ref<StuffData> GeneralReturnView::ItemAfter(State state) const {
    if (state == State::ResetQuality) return item_->CopyAt(item_->MinResetAscendID(), 1);
    if (state == State::ResetLevel) return item_->CopyAt(item_->AscendID(), 1);
    // A morph reset keeps ascension and level. The morph level is cleared on what CopyAt returned,
    // before it is shown.
    const Ref<StuffData> copy = item_->CopyAt(item_->AscendID(), item_->EnhanceLv());
    dynamic_cast<IMorphable&>(*copy).SetMorphLv(0);
    return copy;
}

void GeneralReturnView::ShowTab(State state) {
    using Cell = ui::General::UI_CultivateCom;
    state_ = state;
    SelectPage(main_->m_CtrlState, state);
    main_->m_BtnResetLevel->SetSelected(state == State::ResetLevel);
    main_->m_BtnResetQuality->SetSelected(state == State::ResetQuality);
    main_->m_BtnResetMorph->SetSelected(state == State::ResetMorph);
    // Retinues have a page of their own, 4; the others use the number of the state, 0 to 2.
    SelectPage(main_->m_BtnConfirm->m_CtrlType, item_->Part == AscendPart::Retinue ? 4 : static_cast<int>(state));
    SelectPage(main_->m_CtrlNeverAscend, state == State::ResetQuality && !item_->CanResetAscend());

    shown_ = RefundOf(state);
    // Emptiness must be tested before the item itself is inserted below, as shown_ has at least
    // one entry from then on and the button would never be greyed.
    SelectPage(main_->m_CtrlEmpty, shown_.empty());
    main_->m_BtnConfirm->SetGreyed(shown_.empty());
    if (shown_.empty()) ShowEmptyText();
    shown_.insert(shown_.begin(), ItemAfter(state));
    shown_ = SortByCultivation(std::move(shown_), item_->Stuff->Type);

    main_->m_ComMainSlot->As<Cell>()->Refresh(item_->Stuff, CultivateType::BaseComInfo, false);
    FillList<Cell>(main_->m_ListReturnReward, shown_, &AscendRows::ShowItem);
}

void GeneralReturnView::ShowEmptyText() {
    const AscendRank rank = item_->RankOf(item_->AscendID());
    const std::string type = item_->ThisTypeName();
    UiToolkitExtension::RefreshValues(main_->m_TxtAscendRecycleResEmpty,
                                      {{"quality", rank.QualityText()}, {"level", rank.LevelText()}, {"type", type}});
    UiToolkitExtension::RefreshValue(main_->m_TxtEnhanceRecycleResEmpty, "type", type);
}

void GeneralReturnView::OnConfirm() {
    // The grey look marks an empty refund, and this check is what keeps a tap from sending a
    // request then.
    if (main_->m_BtnConfirm->IsGreyed()) return;
    if (state_ == State::ResetLevel)
        item_->RequestResetEnhanceLevel();
    else if (state_ == State::ResetQuality)
        item_->RequestResetAscend();
    else
        Shown().Run(ResetMorph());
}

Task<> GeneralReturnView::ResetMorph() {
    // Copied before the wait, because a change of tab meanwhile would overwrite shown_. The copy
    // includes the item after its reset, which ShowTab inserted. If the request fails, the window
    // stays open and no reward is shown.
    const StuffData::Stuffs returned = shown_;
    if (!co_await item_->RequestResetMorph()) co_return;
    CloseSelf();
    RewardFlow::Show(returned, {}, RewardFlow::Window::ReturnRecycleResource1);
}

} // namespace client
