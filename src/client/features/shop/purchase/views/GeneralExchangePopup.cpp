/*
 * Lets the player pick a count for an exchange and passes it to the caller's callback.
 * GeneralExchangePopup loads the body named by the caller, wraps the callback so that the window
 * closes afterwards, and hands the offer to GeneralExchangePopupDecorator. There the buttons go
 * through Choose and the slider through OnSliderChanged, and both meet in Refresh, which redraws
 * everything that depends on curCount_.
 */
#include "client/features/shop/purchase/views/GeneralExchangePopup.h"

#include "client/features/items/cells/CellParts.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/cells/RewardCell.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffDataUtility.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/features/shop/purchase/views/CostDecorators.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/IconLookup.h"
#include "client/ui/common/UiComponentExtension.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Root.h"

#include <algorithm>

namespace client {

VIEW(GeneralExchangePopup)

namespace {

// A body's row is a reward cell, or has one.
void FillExchangeReward(ui::Component& row, StuffData* reward) {
    const auto inside = UiComponentExtension::GetChildren<ui::General::UI_GeneralRewardCom>(row);
    GeneralStuffShow::RefreshAsReward(inside.empty() ? &row : inside[0].Get(), reward);
}

void SetCountButtonActive(const ui::Component& button, bool isActive) {
    if (const auto active = button.GetController("CtrlActive")) SelectPage(active, isActive);
}

} // namespace

void GeneralExchangePopupDecorator::OnInitializeComponent() {
    slider_ = GetComponent<ui::Slider>("Slider");
    add_ = GetComponent<ui::Component>("BtnAdd");
    reduce_ = GetComponent<ui::Component>("BtnReduce");
    max_ = GetComponent<ui::Component>("BtnMax");
    exchange_ = UiComponentExtension::GetChildByName(*Component(), "BtnExchange")->AsComponent();
    // Adds 1 below the maximum and 0 at it, so at 5 of 5 the count stays 5. The sum can't overflow
    // even with the largest LessCount.
    add_->OnClick().Set(Bind(this, [this] { Choose(curCount_ + (curCount_ < offer_.LessCount)); }));
    reduce_->OnClick().Set(Bind(this, [this] { Choose(curCount_ - 1); }));
    max_->OnClick().Set(Bind(this, [this] { Choose(offer_.LessCount); }));
    slider_->OnChanged().Set(Bind<&GeneralExchangePopupDecorator::OnSliderChanged>(this));
    // While dragged, the grip may rest between whole numbers; on release it jumps to the count
    // that was taken from it.
    slider_->OnGripRelease().Set(Bind(this, [this] { slider_->SetValue(curCount_); }));
    exchange_->OnClick().Set(Bind(this, [this] {
        // The delegate is copied before the call, since the callback closes the window and the
        // call shouldn't depend on the member meanwhile.
        if (const auto exchange = offer_.OnClickExchange) exchange(curCount_);
    }));
}

void GeneralExchangePopupDecorator::Decorate(ExchangeOffer offer) {
    offer_ = std::move(offer);
    // Choose clamps between 1 and LessCount, and std::clamp needs the upper bound not to be below
    // the lower. An offer with 0 is thus shown as 1.
    offer_.LessCount = std::max(1, offer_.LessCount);
    FillList<ui::Component>(GetComponent<ui::List>("ListReward"), offer_.TargetStuffs, FillExchangeReward);
    GetComponent<ui::General::UI_TopBarCom>("topBarCom")->RefreshView(offer_.CostStuffs);
    // With a single exchange, a range from 1 to 1 would have no length. Starting at 0 puts the
    // value 1 at the full end, and the slider is locked below.
    slider_->SetMin(offer_.LessCount == 1 ? 0 : 1);
    slider_->SetMax(offer_.LessCount);
    slider_->SetTouchable(offer_.LessCount > 1);
    SelectPage(GetController("ctrlRewardState"), offer_.SuperValue > 0);
    if (const auto badge = UiComponentExtension::GetChildByName(*Component(), "SuperValuable"))
        UiToolkitExtension::RefreshValue(badge->AsComponent()->GetChild<ui::TextField>("txtValue"), "value",
                                         offer_.SuperValue);
    // Comes last, because it needs the offer and the slider's range in place. It also resets the
    // count left by an earlier offer.
    Choose(1);
}

void GeneralExchangePopupDecorator::Choose(int32_t count) {
    curCount_ = std::clamp(count, 1, offer_.LessCount);
    slider_->SetValue(curCount_);
    Refresh();
}

void GeneralExchangePopupDecorator::OnSliderChanged() {
    // The cast drops the fraction, so 2.7 counts as 2, and a value below 1 counts as 1.
    const int32_t count = std::max(1, static_cast<int32_t>(slider_->Value()));
    // A drag reports many values within one whole number; the costs are redrawn only when the
    // count really changes.
    if (std::exchange(curCount_, count) != count) Refresh();
}

void GeneralExchangePopupDecorator::Refresh() {
    // The offer's costs are for one exchange: a cost of 30 with a count of 4 is shown and checked
    // as 120.
    const StuffData::Stuffs total = ListUtility::MultiplyTo(offer_.CostStuffs, curCount_);
    Create<CostButtonDecorator>(exchange_)->Rfs(total);
    SelectPage(GetController("CtrlEnough"), !SettlementController::Instance().IsEnough(total));
    UiToolkitExtension::RefreshValues(GetComponent<ui::TextField>("TxtNum"),
                                      {{"cur", curCount_}, {"max", offer_.LessCount}});
    SetCountButtonActive(*add_, curCount_ < offer_.LessCount);
    SetCountButtonActive(*reduce_, curCount_ > 1);
    // Unlike the add button, this one is active when the maximum is already chosen, so its page
    // marks a state and not a possible step.
    SetCountButtonActive(*max_, curCount_ >= offer_.LessCount);
}

void GeneralExchangePopup::Show(std::string wndName, ExchangeOffer offer) {
    UIManager::Instance().Show<GeneralExchangePopup>(std::move(wndName), std::move(offer));
}

// The scarcest cost decides. With 10 remaining, 250 held at 60 each allows 4, and a second cost
// that allows 3 lowers the result to 3. A cost of 0 or less counts as 0, which avoids dividing by
// zero and ends in the minimum of 1.
int32_t GeneralExchangePopup::AffordableCount(const StuffData::Stuffs& costs, int32_t remaining) {
    for (const Ref<StuffData>& cost : costs)
        remaining = std::min(remaining, cost->Num > 0 ? SettlementController::Instance().GetNum(*cost) / cost->Num : 0);
    return std::max(1, remaining);
}

void GeneralExchangePopup::OnShow() {
    const auto loader = ContentPanel()->GetChild<ui::Loader>("LoaderWnd");
    loader->SetUrl(FindIconUrl("ActivityView", Param<std::string>(0)));
    const auto body = loader->Component();
    if (!body) { // nothing in the window could close it
        // The close is deferred with CallLater, so the window isn't closed from inside its own
        // OnShow.
        Shown().Add(ui::Root::Inst().CallLater(0, Bind<&GeneralExchangePopup::CloseSelf>(this)));
        return;
    }
    loader->CopyRelationToContent();
    loader->HandleComponentScreenSize();

    // A copy, so the wrapping below leaves the window's stored parameter as the caller gave it.
    auto offer = Param<ExchangeOffer>(1);
    // The capture takes the caller's callback before the assignment replaces it. The caller runs
    // first and the window closes after, even if no callback was given.
    offer.OnClickExchange = Bind(this, [this, exchange = offer.OnClickExchange](int32_t count) {
        if (exchange) exchange(count);
        CloseSelf();
    });
    ComponentDecorator::Create<GeneralExchangePopupDecorator>(body)->Decorate(std::move(offer));
    // A body may have either closer, both or none; those that exist close the window without
    // calling the exchange.
    for (const char* name : {"BlackBackground", "FrameClose"})
        if (const auto closer = body->GetChild(name))
            closer->OnClick().Set(Bind<&GeneralExchangePopup::CloseSelf>(this));
}

} // namespace client
