/*
 * Lets the player split the gift packs held among the choices they offer. ChoicePackRewardView
 * owns the counts, one for each choice, and a row only reports steps through its Change callback.
 * ChangePicks limits a step and calls Refresh, which draws the total, the open button and the rows
 * again. Open then sends the counts to GiftPackController.
 */
#include "client/features/hall/bag/views/ChoicePackRewardView.h"

#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/stuff/GiftPackController.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Completion.h"

#include <algorithm>
#include <numeric>

namespace platform::ui::Knapsack {

COMPONENT(UI_PackReward)

void UI_PackReward::Refresh(client::StuffData& stuff, int32_t selectedCount, bool isNotFull, Change change) {
    change_ = std::move(change);
    client::GeneralStuffShow::RefreshAsReward(m_Reward, &stuff);
    m_TxtName->SetText(stuff.Name());
    m_NumPicker->m_txtNum->SetText(std::to_string(selectedCount));
    m_NumPicker->m_btnAdd->SetEnabled(isNotFull);
    m_NumPicker->m_btnMinus->SetEnabled(selectedCount >= 1);
    // Bound once for each row object. The handlers read change_ when they run, so a reused row
    // steps the choice of its latest Refresh.
    if (!addHold_) addHold_ = BindButton(*m_NumPicker->m_btnAdd, 1);
    if (!subHold_) subHold_ = BindButton(*m_NumPicker->m_btnMinus, -1);
}

Ref<client::AcceleratingHold> UI_PackReward::BindButton(Button& button, int32_t direction) {
    const auto step = [this, direction](int32_t amount) {
        if (change_) change_(direction * amount);
    };
    button.OnClick().Set(Bind(this, [step] { step(1); }));
    const auto hold = base::Make<client::AcceleratingHold>(&button, Bind(this, step));
    hold->OnBegin = Bind(this, [step] { step(1); });
    return hold;
}

void UI_PackReward::Dispose() {
    // The holds were made with the addresses of the buttons, so they are released before the base
    // class disposes of the row.
    addHold_ = subHold_ = nullptr;
    UI_PackRewardBase::Dispose();
}

} // namespace platform::ui::Knapsack

namespace client {

VIEW(ChoicePackRewardView)

void ChoicePackRewardView::Show(GiftPack& giftPack) {
    UIManager::Instance().Show<ChoicePackRewardView>(Ref<GiftPack>(&giftPack));
}

void ChoicePackRewardView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Knapsack::UI_ChoicePackReward>();
    main_->m_btnOpen->OnClick().Set(Bind<&ChoicePackRewardView::Open>(this));
}

void ChoicePackRewardView::OnShow() {
    giftPack_ = Param<Ref<GiftPack>>(0);
    // One zero for each choice, in the order of ChoiceStuff; the row index is later used as the
    // index into this vector.
    selectedCounts_.assign(giftPack_ ? giftPack_->ChoiceStuff().size() : 0, 0);
    Refresh();
}

int32_t ChoicePackRewardView::TotalSelectedCount() const {
    return std::accumulate(selectedCounts_.begin(), selectedCounts_.end(), 0);
}

void ChoicePackRewardView::Refresh() {
    const int32_t total = TotalSelectedCount();
    const int32_t most = giftPack_ ? giftPack_->Num : 0;
    UiToolkitExtension::RefreshValues(main_->m_txtChoiceReward, {{"current", total}, {"max", most}});
    main_->m_btnOpen->SetEnabled(total > 0);
    using Row = ui::Knapsack::UI_PackReward;
    const auto fill = [this](Row& row, const Ref<StuffData>& stuff, int index) {
        const auto choice = static_cast<size_t>(index);
        // Fullness depends on the total, so it is the same for each row: with 5 packs and 5 picks,
        // no plus button is enabled.
        row.Refresh(*stuff, selectedCounts_[choice], TotalSelectedCount() < giftPack_->Num,
                    base::Bind(this, [this, choice](int32_t step) { ChangePicks(choice, step); }));
    };
    // Without a pack the list is empty, so fill, which dereferences giftPack_, has no row to run
    // for.
    FillVirtualList<Row>(main_->m_listReward, giftPack_ ? giftPack_->ChoiceStuff() : StuffData::Stuffs(), fill);
}

void ChoicePackRewardView::ChangePicks(size_t index, int32_t step) {
    int32_t& picked = selectedCounts_.at(index);
    const int32_t others = TotalSelectedCount() - picked;
    // A step is cut to what the other choices leave over. With 5 packs, 3 picks elsewhere, 1 here
    // and a step of 10, the result is clamp(11, 0, 2) = 2. The inner max keeps the upper bound
    // from falling below 0, which std::clamp does not allow.
    picked = std::clamp(picked + step, 0, std::max(0, giftPack_->Num - others));
    Refresh();
}

void ChoicePackRewardView::Open() {
    // Zeros are sent too, so that positions still match the choices: picks of 2, 0 and 1 go out as
    // a total of 3 with {2, 0, 1}.
    GiftPackController::Instance().RequestUseGiftPack(giftPack_->ID, TotalSelectedCount(), selectedCounts_,
                                                      Bind<&ChoicePackRewardView::CloseSelf>(this));
}

} // namespace client
