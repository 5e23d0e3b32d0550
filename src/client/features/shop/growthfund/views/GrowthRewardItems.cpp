/*
 * Draws the parts of the growth fund window from the controller's state: tabs with a red dot,
 * reward cells and price buttons. Refresh stores or captures what a later click needs. A reward
 * cell then claims or explains by itself, while a price button hands the commodity's ID to the
 * callback it was given.
 */
#include "client/features/shop/growthfund/views/GrowthRewardItems.h"

#include "client/features/items/cells/CellParts.h"
#include "client/features/shop/offers/views/OfferCard.h"
#include "client/features/shop/store/Commodity.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/GrowthRewardDefine.h"
#include "platform/ui/Completion.h"

#include <algorithm>

namespace platform::ui::GrowthReward {

using namespace client;

COMPONENT(UI_CatalogueLabel)
COMPONENT(UI_RewardItem)
COMPONENT(UI_BtnBuy)

void UI_CatalogueLabel::Refresh(int32_t label) {
    label_ = label;
    // Labels count from 1 and pages from 0, so label 3 selects page 2.
    m_CtrlLabel->TrySetSelectedIndex(label - 1);
    SelectPage(m_CtrlRedPoint, GrowthRewardController::Instance().IsShowRedPoint(label));
    // A refilled tab starts unmarked; GrowthRewardView::Select marks the right one afterwards.
    SelectPage(m_CtrlSelect, false);
}

void UI_RewardItem::Refresh(GrowthRewardData& reward) {
    reward_ = &reward;
    SetVisible(!reward.RewardStuffs.empty());
    // A reward without items has no front(), so the cell is hidden and left before the next line.
    if (!IsVisible()) return;
    const StuffData& first = *reward.RewardStuffs.front();
    m_icon->SetUrl(first.Icon(IconType::MediumIcon));
    UiToolkitExtension::Set(m_num, first.Num);
    SelectPage(m_CtrlRewardedState, reward.State());
    SelectPage(m_CtrlActiveState, GrowthRewardController::Instance().IsActive(reward.Define.GradeID));
    SelectPage(m_CtrlQuality, first.Quality());
    m_btnInfo->OnClick().Set(base::Bind(this, [this] { OnClickCall(); }));
}

// The state is read at the click, not kept from Refresh, so a reward claimed or unlocked since
// then is treated correctly.
void UI_RewardItem::OnClickCall() {
    using State = GrowthRewardData::RewardState;
    using config::MessageType;
    GrowthRewardController& funds = GrowthRewardController::Instance();
    const config::GrowthRewardDefine& row = reward_->Define;
    const State state = reward_->State();
    if (state == State::Locked) return MessageBoxView::ShowTips(reward_->UnlockDesc());
    if (state == State::Claimed) return MessageBoxView::ShowTips(MessageType::RewardHasReceived);
    // Claims whatever waits in the whole fund, not just the reward of this cell.
    if (funds.IsActive(row.GradeID)) return funds.ClaimRewards(row.UILabel);
    // What remains is a reward that is unlocked but belongs to a grade not yet bought, so the tip
    // names the commodity to buy.
    const auto commodity = funds.GetCommodity(row.GradeID);
    MessageBoxView::ShowTips(MessageType::PurchasePromote2, commodity ? commodity->Name() : std::string());
}

void UI_BtnBuy::Refresh(int32_t label, int32_t gradeID, base::Delegate<void(int32_t commodityID)> purchase) {
    enum State { Free, Bought, OnSale };
    const GrowthRewardController& funds = GrowthRewardController::Instance();
    const auto commodity = funds.GetCommodity(gradeID);
    const State state = gradeID == 0 ? Free : funds.IsActive(gradeID) ? Bought : OnSale;
    SelectPage(m_CtrlState, state);
    // A grade that is on sale but has no commodity still shows its page, but can't be pressed and
    // gets no price.
    SetTouchable(state == OnSale && commodity);
    if (state == Free) return;
    const std::vector<int32_t> grades = funds.GetGradeIds(label);
    // Types count from the first paid grade: in a fund with grades 0, 1, 2, grade 2 stands at
    // position 2 and gets page 1, grade 1 gets page 0.
    SelectPage(m_CtrlType, std::ranges::find(grades, gradeID) - grades.begin() - 1);
    if (!IsTouchable()) return;
    OfferCard::ShowPrice(*this, *commodity, 0);
    // Captures the ID and a copy of the delegate, as both locals are gone when the click comes.
    OnClick().Set([purchase, id = commodity->ID] { purchase(id); });
}

} // namespace platform::ui::GrowthReward
