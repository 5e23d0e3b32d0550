/*
 * Runs the energy window, which has a token purchase on one side and an advert on the other.
 * Limits, price and cooldown are read anew from TokenController and the global config at each
 * refresh and each click, so the window keeps no copy that could go stale. OnShow and the
 * RefreshEnergyInfo command redraw both sides, while a finished request redraws just its own. The
 * window's one piece of running state is the cooldown subscription, which OnHide cancels.
 */
#include "client/features/shop/purchase/views/EnergyPurchaseWnd.h"

#include "client/features/items/cells/GeneralStuffShow.h"
#include "client/features/items/fly/FlyEffect.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/items/tokens/TokenEvents.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/features/progress/jump/Jumper.h"
#include "client/features/shop/purchase/views/ButtonPurchase.h"
#include "client/ui/common/Countdown.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "framework/time/TimeUtility.h"

namespace client {

VIEW(EnergyPurchaseWnd, UICMD::RefreshEnergyInfo)

JUMPER(
    PurchasedEnergyMain, .JumpWnd = [](const JumpLink&) {
        // Windows above this one are closed first, so that the jump doesn't leave it covered if it
        // is already open.
        UIManager::Instance().CloseAllUIAboveUI<EnergyPurchaseWnd>();
        EnergyPurchaseWnd::Show();
    })

namespace {

using config::MessageType;
using config::Token;

// Pages of a purchase button.
enum EnergyButtonPage { EnergyAffordable = 3, EnergyTooDear = 4, EnergyUsedUp = 5, EnergyAdvert = 6 };

// May be negative if the configured limit is below today's count, so callers compare with <= 0 or
// clamp.
int32_t EnergyPurchasesLeft() {
    return config::Global::Define()->EnergyBuyMaxTimeDaily - TokenController::Instance().EnergyPurchaseCountToday();
}

// Built anew on each call from the current cost, so a click checks the price that holds at that
// moment, not the one last drawn.
Ref<TokenData> EnergyPrice() {
    return StuffFactory::GenerateToken(static_cast<Token>(config::Global::Define()->EnergyBuyTokenId),
                                       TokenController::Instance().CurrentPurchaseEnergyCost());
}

bool CanAfford(const TokenData& price) {
    return TokenController::Instance().IsTokenEnough(static_cast<Token>(price.ID), price.Num);
}

void ShowEnergyReward(ui::Element* cell, int32_t amount) {
    GeneralStuffShow::RefreshAsReward(cell, StuffFactory::GenerateToken(config::Token::Energy, amount).Get(),
                                      {.clickable = false});
}

} // namespace

void EnergyPurchaseWnd::Show() {
    UIManager::Instance().Show<EnergyPurchaseWnd>();
}

void EnergyPurchaseWnd::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::General::UI_EnergyPurchaseWnd>();
    main_->m_BtnPay->OnClick().Set(Bind<&EnergyPurchaseWnd::OnPayClicked>(this));
    main_->m_BtnADFree->OnClick().Set(Bind<&EnergyPurchaseWnd::OnAdvertClicked>(this));
    TopBar()->InitAsToken({Token::Energy, static_cast<Token>(config::Global::Define()->EnergyBuyTokenId)});
}

void EnergyPurchaseWnd::OnShow() {
    TopBar()->RefreshView();
    RefreshPurchase();
    RefreshAdvert();
    TokenController::Instance().RefreshEnergyAdBonusNotice();
}

void EnergyPurchaseWnd::OnHide() {
    cooldown_.Cancel();
}

void EnergyPurchaseWnd::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd != UICMD::RefreshEnergyInfo) return;
    RefreshPurchase();
    RefreshAdvert();
}

void EnergyPurchaseWnd::RefreshPurchase() {
    ShowEnergyReward(main_->m_PurchaseEnergyStuff, config::Global::Define()->EnergyBuyRecoveryNum);
    const Ref<TokenData> price = EnergyPrice();
    const int32_t left = EnergyPurchasesLeft();
    // The button's parts are set directly instead of through its RefreshView, which knows no daily
    // limit and so could not choose the used-up page.
    ui::General::UI_ButtonPurchase& button = *main_->m_BtnPay;
    button.RefreshCostType(false);
    button.m_loaderToken->SetUrl(price->Icon(IconType::MiniIcon));
    button.m_txtNum->SetText(price->DisplayNum());
    // The limit is tested before the price: with no purchases left, the button shows used up even
    // if the player also lacks the tokens.
    button.m_ctrlPurchase->SetSelectedIndex(left <= 0           ? EnergyUsedUp
                                            : CanAfford(*price) ? EnergyAffordable
                                                                : EnergyTooDear);
    UiToolkitExtension::RefreshValue(main_->m_TxtPurchaseEnergyTimes, "purchaseTimes", std::max(0, left));
}

void EnergyPurchaseWnd::RefreshAdvert() {
    const TokenController& tokens = TokenController::Instance();
    ShowEnergyReward(main_->m_ADEnergyStuff, tokens.EnergyAdvertisingRecoveryNumber());
    main_->m_BtnADFree->m_ctrlPurchase->SetSelectedIndex(EnergyAdvert);
    // Greyed only when today's adverts are spent. During a cooldown the button keeps its colour,
    // and the countdown tells the player to wait.
    main_->m_BtnADFree->SetGreyed(!tokens.CanPlayAdsGainEnergyToday());
    RefreshCooldown();
    UiToolkitExtension::RefreshValue(main_->m_TxtADEnergyTimes, "purchaseTimes", tokens.AdsBonusEnergyRemainCount());
}

// Draws the cooldown and is also the countdown's own end callback, so when time runs out it checks
// again and either clears the page or starts another countdown.
void EnergyPurchaseWnd::RefreshCooldown() {
    const TokenController& tokens = TokenController::Instance();
    // A cooldown counts only while another advert is allowed today; after the last one there is
    // nothing to wait for.
    const bool isCooling = tokens.AdsGainEnergyInCD() && tokens.CanPlayAdsGainEnergyToday();
    main_->m_CtrlAdsInCD->SetSelectedIndex(isCooling);
    main_->m_BtnADFree->m_CtrlRedDot->SetSelectedIndex(tokens.ShowEnergyAdBonusNotice());
    // Cancelled before the early return, so that an old countdown can't go on writing to the text
    // once the cooldown is over.
    cooldown_.Cancel();
    if (!isCooling || !Win()->IsShowing()) return;
    // The end lies at least 1 after the current game time. With 0 left while the controller still
    // reports a cooldown, the countdown would otherwise end at once and call this method again.
    const int64_t end = TimeUtility::GetGameTime() + std::max<int64_t>(1, tokens.AdsBonusCDTime());
    cooldown_ = Countdown::Run(main_->m_TxtCD, end, {.onEnd = Bind<&EnergyPurchaseWnd::RefreshCooldown>(this)});
}

void EnergyPurchaseWnd::OnPayClicked() {
    // Both conditions are checked again here because the button stays clickable on its used-up and
    // too-dear pages; the click then explains the refusal.
    if (EnergyPurchasesLeft() <= 0) return MessageBoxView::ShowTips(MessageType::EnergyPurchaseDailyUsedUp);
    const Ref<TokenData> price = EnergyPrice();
    if (!CanAfford(*price)) return MessageBoxView::ShowTips(MessageType::ShopPurchaseTokenNotEnough, price->Name());
    const Action onPurchased = Bind(this, [this] {
        // The reply may arrive when the window is no longer active. The redraw is skipped then,
        // but the energy still flies.
        if (IsActive()) RefreshPurchase();
        FlyEffect::PlayToken(Token::Energy, config::Global::Define()->EnergyBuyRecoveryNum);
    });
    TokenController::Instance().RequestPurchaseEnergy(onPurchased, false);
}

void EnergyPurchaseWnd::OnAdvertClicked() {
    TokenController& tokens = TokenController::Instance();
    // The daily limit comes first, so a player who has used up the adverts isn't told to wait for
    // a cooldown.
    if (!tokens.CanPlayAdsGainEnergyToday()) return MessageBoxView::ShowTips(MessageType::AdsBonusEnergyTimeSpent);
    if (tokens.AdsGainEnergyInCD()) return MessageBoxView::ShowTips(MessageType::AdvertisingInCD);
    // The amount is read now: the reply moves the controller on to the next advert's.
    tokens.RequestPlayAdsGainEnergy(Bind(this, [this, amount = tokens.EnergyAdvertisingRecoveryNumber()] {
        FlyEffect::PlayToken(Token::Energy, amount);
        if (IsActive()) RefreshAdvert();
    }));
}

} // namespace client
