/*
 * Works out which talents a reset takes back, what their costs add up to and what the reset itself
 * costs, then sends the request. Both Show overloads pass the same three parameters, and a hero ID
 * of 0 stands for the shared tree from there on. OnShow reads them and calls SetupData before it
 * draws the button and the list, since both draw from the results. OnConfirm pays in fodder alone
 * or goes through the gem popup, and both ways end in SendResetRequest, which leads to closing the
 * box once a refund has come back.
 */
#include "client/features/heroes/talents/views/ResetPreviewBox.h"

#include "client/features/heroes/cards/CultivateCom.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/talents/PublicTalentController.h"
#include "client/features/heroes/talents/TalentController.h"
#include "client/features/items/cells/CellParts.h"
#include "client/features/items/rewards/views/GeneralRewardView.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/features/shop/purchase/views/GeneralPurchasePopupView.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/PublicTalent.h"

#include <algorithm>

namespace client {

VIEW(ResetPreviewBox)

void ResetPreviewBox::Show(TalentSetData& sharedTree, int32_t nodeID) {
    // Param in OnShow reads by position and type, so the tree has to be wrapped in a Ref here and
    // the order tree, node, hero has to stay the same in both overloads.
    UIManager::Instance().Show<ResetPreviewBox>(Ref<TalentSetData>(&sharedTree), nodeID, 0);
}

void ResetPreviewBox::Show(int32_t heroID, int32_t nodeID) {
    const auto hero = HeroController::Instance().GetHeroData(heroID);
    // For an unknown hero nothing opens.
    if (hero) UIManager::Instance().Show<ResetPreviewBox>(hero->TalentSetData, nodeID, heroID);
}

void ResetPreviewBox::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::PublicTalent::UI_ResetPreviewWnd>();
    main_->m_CancelBtn->OnClick().Set(Bind<&ResetPreviewBox::CloseSelf>(this));
    main_->m_ConfirmResetBtn->OnClick().Set(Bind<&ResetPreviewBox::OnConfirm>(this));
}

void ResetPreviewBox::OnShow() {
    tree_ = Param<Ref<TalentSetData>>(0);
    nodeID_ = Param<int32_t>(1);
    heroID_ = Param<int32_t>(2);
    // The first controller tells a hero's tree from the shared one, the second a single talent
    // from the whole tree.
    SelectPage(main_->m_CtrlFuncType, heroID_ != 0);
    SelectPage(main_->m_CtrlResetType, nodeID_ != 0);
    SetupData();
    TopBar()->InitAsFodder({config::Global::Define()->PublicTalentResetFodderID});
    TopBar()->RefreshView();
    RefreshConfirmBtn();
    using Cell = ui::General::UI_CultivateCom;
    FillList<Cell>(
        main_->m_ReturnList, returnCosts_,
        [](Cell& cell, const Ref<StuffData>& stuff) { cell.Refresh(stuff, CultivateType::BaseComInfo, true); },
        {.url = Cell::URL});
}

void ResetPreviewBox::SetupData() {
    resetNodeIDs_ = nodeID_ != 0 ? PublicTalentController::GetResetNodeIDs(*tree_, nodeID_)
                                 : PublicTalentController::GetResetAllNodeIDs(*tree_);
    // The box can be shown again with other parameters, so the costs of the last showing have to
    // go first.
    returnCosts_.clear();
    // Summed in 64 bits, because several large costs can pass the 32-bit limit: two of
    // 1,500,000,000 make 3,000,000,000. The sum is narrowed only by ClampItemCount below.
    int64_t fodderNum = 0;
    for (const int32_t id : resetNodeIDs_) {
        const auto node = tree_->GetTalentNodeData(id);
        const auto cost = node ? node->CostStuff() : nullptr;
        // A talent without a cost adds nothing to the list, but its ID stays in resetNodeIDs_ and
        // is still sent with the request.
        if (!cost) continue;
        returnCosts_.emplace_back(cost);
        // Costs of other types are given back too, but they don't raise the price of the reset.
        if (cost->Type == config::GoodsType::Fodder) fodderNum += cost->Num;
    }
    returnCosts_ = ItemUtility::OverlayStuffDataList(returnCosts_);
    costNum_ = PublicTalentController::GetResetTalentCostFodderNum(ClampItemCount(fodderNum));
    // Only a hero's tree has an upper limit. With a limit of 100, a price of 130 drops to 100 for
    // a hero and stays 130 for the shared tree.
    if (heroID_ != 0) costNum_ = std::min(costNum_, config::Global::Define()->TalentResetMaxFodderNum);
}

void ResetPreviewBox::RefreshConfirmBtn() {
    const auto cost = StuffFactory::GenerateFodder(config::Global::Define()->PublicTalentResetFodderID, costNum_);
    const auto button = main_->m_ConfirmResetBtn;
    button->m_LoaderIcon->SetUrl(cost->Icon(IconType::MiniIcon));
    SelectPage(button->m_CtrlCostEnough, ItemUtility::IsEnough(*cost));
    UiToolkitExtension::RefreshValue(button->m_text, "num", costNum_);
}

// Missing fodder can be paid in gems.
void ResetPreviewBox::OnConfirm() {
    const auto global = config::Global::Define();
    const int32_t owned = FodderController::Instance().GetCount(global->PublicTalentResetFodderID);
    const int32_t missing = costNum_ - owned;
    // With a price of 50 and 20 owned, 30 are missing; at 2 gems each the popup asks for 60 gems
    // and the request pays 20 fodder and 60 gems. With 50 or more owned, or a price of 0, the
    // request goes out at once without gems.
    if (missing < 1) return Shown().Run(SendResetRequest(costNum_, 0));
    // Widened before the multiplication, so that the product can't overflow before it is clamped.
    const int32_t gems = ClampItemCount(int64_t{missing} * global->TalentResetFodderBuyPrice);
    // The callback copies both amounts, so the request pays what the popup showed even if the
    // fodder count changes while it is open.
    GeneralPurchasePopupView::Show(PurchasePopupType::TalentReset,
                                   StuffFactory::GenerateFodder(global->PublicTalentResetFodderID, missing),
                                   StuffFactory::GenerateToken(config::Token::Gem, gems),
                                   Bind(this, [=, this] { Shown().Run(SendResetRequest(owned, gems)); }));
}

Task<> ResetPreviewBox::SendResetRequest(int32_t paidFodder, int32_t paidGems) {
    StuffData::Stuffs paid;
    // Amounts of 0 are left out, so a free reset sends an empty list.
    if (paidFodder > 0)
        paid.emplace_back(
            StuffFactory::GenerateFodder(config::Global::Define()->PublicTalentResetFodderID, paidFodder));
    if (paidGems > 0) paid.emplace_back(StuffFactory::GenerateToken(config::Token::Gem, paidGems));
    std::optional<StuffData::Stuffs> refund;
    if (heroID_ != 0)
        refund = co_await TalentController::Instance().RequestResetTalent(heroID_, paid, resetNodeIDs_, nodeID_);
    else
        refund = co_await PublicTalentController::Instance().RequestResetPublicTalent(paid, resetNodeIDs_, nodeID_);
    // Without a refund value the box stays open and the player can try again. An empty refund is a
    // valid answer and closes the box below.
    if (!refund) co_return;
    if (refund->empty())
        CloseSelf();
    else
        GeneralRewardView::Show(config::GeneralRewardWnd::Default, *refund, Bind<&ResetPreviewBox::CloseSelf>(this));
}

} // namespace client
