/*
 * Asks the player to confirm the return of a hero's experience fodder and sends the request. Show
 * passes the hero ID as the window's parameter, OnShow stores it in heroID_ and fills in the price
 * and the text, and OnBtnYesClicked uses the stored ID for the request. The price is read from the
 * global config both when the button is drawn and when it is clicked. After a request the window
 * stays open until the callback with the returned items closes it.
 */
#include "client/features/heroes/roster/views/HeroExpFodderReturnView.h"

#include "base/EngineLog.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroDataHelper.h"
#include "client/features/items/cards/CardParts.h"
#include "client/features/items/rewards/views/GeneralRewardView.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/shop/purchase/views/ButtonPurchase.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/SwitchManager.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

namespace client {

VIEW(HeroExpFodderReturnView)

void HeroExpFodderReturnView::Show(int32_t heroID) {
    UIManager::Instance().Show<HeroExpFodderReturnView>(heroID);
}

void HeroExpFodderReturnView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Hero::UI_HeroExpFodderReturnPopup>();
    main_->m_BtnYes->OnClick().Set(Bind<&HeroExpFodderReturnView::OnBtnYesClicked>(this));
    // Both buttons share one handler, because the price is looked up on the click and not tied to
    // the button.
    main_->m_BtnYes_Free->OnClick().Set(Bind<&HeroExpFodderReturnView::OnBtnYesClicked>(this));
}

void HeroExpFodderReturnView::OnShow() {
    heroID_ = Param<int32_t>(0);
    const Maybe<HeroData> hero = HeroController::Instance().GetHeroData(heroID_);
    if (!hero) return EngineLog::Error("退还英雄升级材料弹窗传参有误");
    SelectPage(main_->m_CtrlShowTips, 0);
    // The switch picks page 1 when on and page 0 when off, which matches the page selected above
    // for a fresh window.
    Shown().Add(SwitchManager::Instance().Add(main_->m_BtnHelp,
                                              [this](bool isOn) { main_->m_CtrlShowTips->SetSelectedIndex(isOn); }));
    RefreshBtnYes();
    const int32_t level = HeroDataHelper::GetLevelAfterReturn(hero);
    // A level of 0 means failure here, so the text isn't filled in with it.
    if (level == 0) return EngineLog::Error("剩余的经验不足以返还材料，请检查数据或程序");
    UiToolkitExtension::RefreshValues(
        main_->m_TxtDesc, {{"num", hero->AccConsumeHeroExpCostFodderNum}, {"name", hero->Name()}, {"lv", level}});
}

void HeroExpFodderReturnView::RefreshBtnYes() {
    const auto global = config::Global::Define();
    // A price of 0 makes the condition true and selects page 1; a price of 20 selects page 0.
    SelectPage(main_->m_CtrlIsFree, global->ReturnHeroExp_CostNum == 0);
    main_->m_BtnYes->As<ui::General::UI_ButtonPurchase>()->RefreshView(
        *StuffFactory::GenerateToken(global->ReturnHeroExp_CostType, global->ReturnHeroExp_CostNum));
}

void HeroExpFodderReturnView::OnBtnYesClicked() {
    const auto global = config::Global::Define();
    // Checked before anything is sent, so a player who can't pay gets a tip and the window stays
    // open.
    if (!TokenController::Instance().IsTokenEnough(global->ReturnHeroExp_CostType, global->ReturnHeroExp_CostNum))
        return MessageBoxView::ShowTips(config::MessageType::ShopPurchaseTokenNotEnough,
                                        DisplayTextOf(global->ReturnHeroExp_CostType));
    const Delegate<void(const StuffData::Stuffs&)> close = Bind(this, [this](const StuffData::Stuffs& returned) {
        GeneralRewardView::Show(config::GeneralRewardWnd::ReturnHeroExp, returned);
        CloseSelf();
    });
    HeroController::Instance().RequestReturnAllHeroExpCostFodder(heroID_, close);
}

} // namespace client
