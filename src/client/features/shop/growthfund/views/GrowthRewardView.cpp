/*
 * Shows the offered funds as tabs and the selected one in a loader below a top bar that follows
 * its commodity. Show picks the commodity to open with; OnBind prepares the loader; RefreshOffer
 * rebuilds the tabs and ends in Select, which a tab's click also calls. label_ remembers the tab
 * across refreshes, and each refresh asks the controller anew which funds are offered.
 */
#include "client/features/shop/growthfund/views/GrowthRewardView.h"

#include "client/features/items/cells/CellParts.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/features/shop/growthfund/GrowthFundEvents.h"
#include "client/features/shop/growthfund/GrowthRewardController.h"
#include "client/features/shop/growthfund/views/GrowthRewardItems.h"
#include "client/features/shop/purchase/views/GrowthRewardDecorators.h"
#include "client/features/shop/store/ShopRefreshEvents.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

#include <algorithm>

namespace client {

VIEW(GrowthRewardView, UICMD::RefreshGrowthRewardView, UICMD::RefreshShop)

namespace {

// The fund's first grade that is sold.
Ref<Commodity> CommodityOfFund(int32_t label) {
    // The free grade has no commodity and is passed over. Null if no grade of the fund is sold.
    const GrowthRewardController& funds = GrowthRewardController::Instance();
    for (const int32_t grade : funds.GetGradeIds(label))
        if (const auto commodity = funds.GetCommodity(grade)) return commodity.Get();
    return nullptr;
}

} // namespace

void GrowthRewardView::Show(Action autoEjectEndCall) {
    const std::vector<int32_t> labels = GrowthRewardController::Instance().GetUnlockedGradeLabels();
    // The window can't open without a commodity, so the first offered fund has to supply one. If
    // there is no fund or no commodity, the tip is shown instead.
    const Ref<Commodity> commodity = labels.empty() ? nullptr : CommodityOfFund(labels.front());
    if (commodity) return Open<GrowthRewardView>(*commodity, std::move(autoEjectEndCall));
    MessageBoxView::ShowTips(config::MessageType::GrowthRewardAllRewarded);
    // No window will open that could run the call later, so it runs here; otherwise whoever waits
    // for it would hang.
    if (autoEjectEndCall) autoEjectEndCall();
}

void GrowthRewardView::OnBind(ui::Component& pane) {
    OfferView::OnBind(pane);
    main_ = pane.As<ui::GrowthReward::UI_GrowthRewardWnd>();
    main_->m_BtnClose->OnClick().Set(Bind(this, [this] { CloseSelf(); }));
    // Has to precede fill(), which dereferences the component that this URL loads.
    main_->m_Loader->SetUrl(ui::GrowthReward::UI_GrowthRewardCom::URL);
    const auto fill = [this] {
        ui::Component& fund = *main_->m_Loader->Component();
        fund.SetSize(main_->m_Loader->Size());
        fund.SetPosition({0, 0});
    };
    main_->m_Loader->OnSizeChanged().Set(Bind(this, fill));
    // The handler reports later changes of size, so the first fit is made by hand.
    fill();
}

void GrowthRewardView::OnShow() {
    // Forgets the tab of the last showing: with 0, which is no fund's label, RefreshOffer falls
    // back to the first fund and Select treats it as new.
    label_ = 0;
    OfferView::OnShow();
}

void GrowthRewardView::OnCmd(const ViewCmd& cmd) {
    // Sent when the server's push activates a grade, so a purchase shows while the window is open.
    if (cmd.Cmd == UICMD::RefreshGrowthRewardView) RefreshOffer();
}

void GrowthRewardView::RefreshOffer() {
    const GrowthRewardController& funds = GrowthRewardController::Instance();
    const std::vector<int32_t> labels = funds.GetUnlockedGradeLabels();
    // Claiming the last reward ends up here and closes the window. The check also keeps
    // labels.front() below valid.
    if (labels.empty() || funds.IsAllRewarded()) {
        CloseSelf();
        return MessageBoxView::ShowTips(config::MessageType::GrowthRewardAllRewarded);
    }
    // A single fund needs no tabs.
    SelectPage(main_->m_CtrlShowLabel, labels.size() > 1);
    FillList<ui::GrowthReward::UI_CatalogueLabel>(main_->m_ListLabel, labels,
                                                  [this](ui::GrowthReward::UI_CatalogueLabel& tab, int32_t label) {
                                                      tab.Refresh(label);
                                                      tab.OnClick().Set(Bind(this, [this, label] { Select(label); }));
                                                  });
    // Comes after the list is filled, because Refresh unmarks the tabs. The current fund stays
    // selected while it is offered: with label_ 1 and labels 1, 2 it remains 1, but if only 2 is
    // left, 2 is selected.
    Select(std::ranges::count(labels, label_) > 0 ? label_ : labels.front());
}

void GrowthRewardView::Select(int32_t label) {
    // exchange stores the new label and returns the old one, so isNew is false for a mere refresh
    // of the same fund. The decorator can thereby tell the two apart.
    const bool isNew = std::exchange(label_, label) != label;
    for (const Ref<ui::Element>& child : main_->m_ListLabel->Children()) {
        auto& tab = dynamic_cast<ui::GrowthReward::UI_CatalogueLabel&>(*child);
        SelectPage(tab.m_CtrlSelect, tab.UILabel() == label);
    }
    ui::Component& fund = *main_->m_Loader->Component();
    ComponentDecorator::Create<GrowthRewardComDecorator>(&fund)->Refresh(label, isNew);
    // If no grade of the fund is sold, the top bar keeps what it showed before.
    if (const Ref<Commodity> commodity = CommodityOfFund(label)) {
        TopBar()->InitWithCommodity(*commodity);
        TopBar()->RefreshView();
    }
}

} // namespace client
