/*
 * Fills the pieces from which the draw shop's windows are built: prices, buy buttons, item cells,
 * rows of items and the reward bar. The bar keeps the shop given to Refresh in shop_, and its
 * buttons read their state from there, so Refresh must run before a button is made or tapped.
 * After a successful claim the bar refreshes itself with the same shop.
 */
#include "client/features/shop/drawshop/views/ShopDrawParts.h"

#include "client/features/items/cells/CellParts.h"
#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/shop/drawshop/views/DrawTimesRewardView.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/ShopDrawDefine.h"
#include "platform/ui/Completion.h"
#include "platform/ui/Package.h"

namespace platform::ui::ShopDraw {

using namespace client;
using UiToolkitExtension::RefreshValue;

COMPONENT(UI_Price_btn)
COMPONENT(UI_BtnBuy)
COMPONENT(UI_DrawItem)
COMPONENT(UI_ListGoodsType)
COMPONENT(UI_TimesRewardBar)

void UI_Price_btn::Refresh(config::Token token, int32_t price) {
    // The token is generated with an amount of 0 because only its icon is wanted.
    m_icon->SetUrl(StuffFactory::GenerateToken(token, 0)->Icon(IconType::MiniIcon));
    RefreshValue(m_TextPrice, "price", price);
    // Page 0 means that the player can pay the price, page 1 that they can't.
    SelectPage(m_CtrlIsEnough, !TokenController::Instance().IsTokenEnough(token, price));
}

void UI_BtnBuy::Refresh(const config::ShopDrawDefine& shop, int32_t times) {
    // The price is for all draws together: 10 draws at 30 tokens show 300.
    m_price->Refresh(shop.CostToken, shop.CostTokenNum * times);
    RefreshValue(m_desc, "drawTime", times);
}

void UI_DrawItem::SetData(StuffData& stuff) {
    // A count of 0 leaves the text blank instead of showing "x0".
    UiToolkitExtension::Set(m_itemCount, stuff.Num == 0 ? "" : Format("x{0}", stuff.DisplayNum()));
    m_iconLoader->SetUrl(stuff.Icon(IconType::MediumIcon));
    m_txtName->SetText(stuff.Name());
    const auto helper = GeneralStuffShow::GenerateRewardComHelper(&stuff);
    SelectPage(m_CtrlQuality, stuff.Quality());
    SelectPage(m_CtrlOriginQuality, stuff.OriginQuality());
    OnClick().Set([helper] {
        if (helper) helper->ClickCallback();
    });
}

void UI_ListGoodsType::RefreshView(const StuffData::Stuffs& items, int32_t rewardLevel, int32_t descriptionPage) {
    FillList<UI_DrawItem>(m_ListGoods, items,
                          [](UI_DrawItem& cell, const Ref<StuffData>& item) { cell.SetData(*item); });
    RefreshValue(m_TextQualitype, "ShowGoodsType", rewardLevel);
    // Levels count from 1 and pages from 0, so level 6 selects page 5. Level 0 would give -1 and
    // is held at page 0.
    SelectPage(m_CtrlRewardLevel, std::max(0, rewardLevel - 1));
    SelectPage(m_ctrlDescribeText, descriptionPage);
}

// --- rewards for many draws

void UI_TimesRewardBar::Refresh(ShopDrawDataWrapper& shop) {
    // Stored before the loop below, because CreateRewardBtn reads shop_.
    shop_ = &shop;
    RefreshValue(m_textDrawAccount, "num", shop.TotalDrawTimes());
    m_progrss->SetMin(0);
    m_progrss->SetMax(shop.MaxDrawTimes());
    m_progrss->SetValue(shop.TotalDrawTimes());
    // The buttons of the previous refresh go first, or each refresh would lay another set over
    // them.
    for (const auto& button : btnTimesRewards_) button->Dispose();
    btnTimesRewards_.clear();
    for (size_t i = 0; i < shop.DrawTimes.size(); i++)
        btnTimesRewards_.push_back(CreateRewardBtn(static_cast<int32_t>(i)));
    // The sample only lends its height on the screen to the buttons, so it stays hidden.
    m_Sample->SetVisible(false);
}

Ref<UI_BtnTimesReward> UI_TimesRewardBar::CreateRewardBtn(int32_t idx) {
    enum State { NotYet, Ready, Claimed };
    const int32_t times = shop_->DrawTimes[static_cast<size_t>(idx)];
    const Ref<UI_BtnTimesReward> button = Cast<UI_BtnTimesReward>(Package::CreateFromUrl(UI_BtnTimesReward::URL));
    UiToolkitExtension::Set(button->m_num, times);
    const bool isReached = shop_->TotalDrawTimes() >= times;
    // Claimed is tested first, as a claimed reward has normally been reached too. With 30 draws
    // made, an unclaimed reward at 20 is Ready and one at 50 is NotYet.
    SelectPage(button->m_ctrlRewardState, shop_->GetDrawRewardState(idx) ? Claimed : isReached ? Ready : NotYet);
    button->OnClick().Set([this, idx] { OnTimesRewardBtnCall(idx); });
    AddChild(button);
    // Centred over its point of the bar.
    const float share = static_cast<float>(times) / static_cast<float>(std::max(1, shop_->MaxDrawTimes()));
    // With the bar at X 100 and 500 wide, a reward at 20 of 50 draws has its point at 300; a
    // button 60 wide then starts at 270. The lower limit of 1 in the share prevents a division by
    // zero.
    button->SetXY(m_progrss->X() + m_progrss->Width() * share - button->Width() / 2, m_Sample->Y());
    return button;
}

void UI_TimesRewardBar::OnTimesRewardBtnCall(int32_t idx) {
    const bool isReached = shop_->TotalDrawTimes() >= shop_->DrawTimes[static_cast<size_t>(idx)];
    // Only a reward that is reached and unclaimed is requested. A tap on the others shows what the
    // reward may be.
    if (!isReached || shop_->GetDrawRewardState(idx)) return DrawTimesRewardView::Show(idx);
    // The answer may come after the bar is gone, hence the weak reference. The rewards are shown
    // either way; only the refresh needs the bar.
    ShopDrawController::Instance().RequestGetDrawJackpotReward(
        idx, [bar = WeakRef<UI_TimesRewardBar>(this)](const StuffData::Stuffs& rewards) {
            if (bar && bar->shop_) bar->Refresh(*bar->shop_);
            RewardFlow::Show(rewards);
        });
}

void UI_TimesRewardBar::OnDrawFailed(ShopDrawController::FailCode code) {
    // Other refusals have nothing to do with the bar, so its buttons stay still.
    if (code != ShopDrawController::FailCode::NeedGetAccDrawRewardsFirst) return;
    for (const auto& button : btnTimesRewards_) button->m_AnimNotice->Play();
}

} // namespace platform::ui::ShopDraw
