/*
 * Runs two windows that let the player spend gold and fodder on a hero's level. Both keep the
 * hero's ID and one chosen number, change that number through UpdateNumber, which StepButtons
 * calls with a signed step, and redraw after each change. Prices come from FodderPrice and are
 * compared with HeldGold at the moment of use, so nothing about the balance is stored. The level
 * window first buys the fodder that is missing and sends the upgrade only from the callback of
 * that purchase. Both stop their step buttons in OnHide.
 */
#include "client/features/heroes/roster/views/HeroExpWindows.h"

#include "base/EngineLog.h"
#include "client/features/heroes/attributes/AttributeUtility.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroDataHelper.h"
#include "client/features/heroes/roster/views/HeroSuccessMainView.h"
#include "client/features/items/cards/CardParts.h"
#include "client/features/items/rewards/views/GeneralRewardView.h"
#include "client/features/items/stuff/Fodder.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/items/topbar/BarHelpers.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/features/shop/purchase/views/ButtonPurchase.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiFormatExtension.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "framework/mvc/ModelEvent.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

#include <algorithm>
#include <cmath>

namespace client {

VIEW(HeroExpFodderPurchasePopupView)
VIEW(HeroLvFastForwardWnd)

// What raises the selected hero's level can be bought for gold.
BAR_ADD_BUTTON(Fodder) {
    const Maybe<HeroData> hero = HeroController::Instance().CurSelectedHeroData();
    // The button is offered only on the fodder that the selected hero levels up with, and only if
    // that hero is activated; an empty result means no button.
    if (!hero || !hero->IsActivated() || HeroDataHelper::GetHeroExpCostFodderID(hero.Get()) != stuff.ID) return {};
    // The ID is captured when the button is made, so a later change of the selected hero doesn't
    // redirect the purchase.
    return [heroID = hero->ID] { HeroExpFodderPurchasePopupView::Show(heroID); };
}

using config::Token;

namespace {

int64_t HeldGold() {
    return TokenController::Instance().GetToken(Token::Gold);
}

// In single precision, as the server computes it.
int64_t FodderPrice(int64_t count) {
    // Rounds up, so a fraction of a coin costs a whole one: at 1.5 gold each, 3 pieces cost 4.5
    // and are charged as 5. A negative count is priced as 0.
    return static_cast<int64_t>(
        std::ceil(config::Global::Define()->BuyHeroExp_Con_GoldCoe * static_cast<float>(std::max<int64_t>(0, count))));
}

void ShowHeroResources(ui::General::UI_TopBarCom& bar, const HeroData& hero) {
    StuffData::Stuffs entries;
    // Talent fodder is listed only once the hero's talent entry is unlocked; the experience fodder
    // and gold follow in either case.
    if (HeroController::Instance().IsTalentEntryUnlock(hero.ID))
        for (const int32_t fodderID : hero.TalentSetAllNeedFodderID())
            entries.push_back(StuffFactory::GenerateFodder(fodderID, 0));
    entries.push_back(StuffFactory::GenerateFodder(HeroDataHelper::GetHeroExpCostFodderID(&hero), 0));
    entries.push_back(StuffFactory::GenerateToken(Token::Gold, 0));
    bar.InitAsStuff(std::move(entries));
    bar.RefreshView();
}

} // namespace

// --- buying fodder

void HeroExpFodderPurchasePopupView::Show(int32_t heroID, int32_t needExpNum) {
    UIManager::Instance().Show<HeroExpFodderPurchasePopupView>(heroID, needExpNum);
}

void HeroExpFodderPurchasePopupView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Hero::UI_HeroExpFodderPurchasePopup>();
    buttons_.Attach(main_->m_BtnDecrease, main_->m_BtnInCrease, [this](int32_t steps) { return UpdateNumber(steps); });
    main_->m_BtnMax->OnClick().Set(Bind<&HeroExpFodderPurchasePopupView::OnBtnMaxClicked>(this));
    main_->m_BtnPurchase->OnClick().Set(Bind<&HeroExpFodderPurchasePopupView::OnBtnPurchaseClicked>(this));
}

void HeroExpFodderPurchasePopupView::OnShow() {
    heroID_ = Param<int32_t>(0);
    const Maybe<HeroData> hero = HeroController::Instance().GetHeroData(heroID_);
    if (!hero) return EngineLog::Error("HeroExpFodderPurchasePopupView传参错误");
    const int32_t wanted = Param<int32_t>(1);
    // Without a wanted count the window starts at the configured base number, or at 1 if that is 0
    // or less. This start isn't compared with the gold held.
    buyNum_ = wanted > 0 ? wanted : std::max(1, config::Global::Define()->BuyHeroExpBaseNum);
    ShowHeroResources(*TopBar(), *hero);
    RefreshBtnPurchase();
}

void HeroExpFodderPurchasePopupView::OnHide() {
    // Ends a press that is still being held when the window goes away, so it can't go on changing
    // buyNum_.
    buttons_.Stop();
}

bool HeroExpFodderPurchasePopupView::UpdateNumber(int32_t steps) {
    // One step is a whole base number, so with a base of 10 two steps up from 30 give 50. The sum
    // is made in 64 bits, so a large step can't overflow before the range check below.
    const int64_t next = buyNum_ + int64_t{steps} * std::max(1, config::Global::Define()->BuyHeroExpBaseNum);
    // Gold limits only steps upwards. A count that is already too expensive can therefore still be
    // lowered. A step that would leave the range is refused as a whole: from 10 with a base of 10,
    // one step down gives 0 and changes nothing.
    if (next < 1 || next > INT32_MAX || (steps > 0 && FodderPrice(next) > HeldGold())) return false;
    buyNum_ = static_cast<int32_t>(next);
    RefreshBtnPurchase();
    return true;
}

void HeroExpFodderPurchasePopupView::RefreshBtnPurchase() {
    const auto price = StuffFactory::GenerateToken(Token::Gold, ClampItemCount(FodderPrice(buyNum_)));
    UiToolkitExtension::Set(main_->m_TxtUseNum, UiFormatExtension::ToAbbr(buyNum_));
    auto& button = *main_->m_BtnPurchase->As<ui::General::UI_ButtonPurchase>();
    button.RefreshView(*price);
    // Written after RefreshView, so that the abbreviated price is the text that stays on the
    // button.
    UiToolkitExtension::Set(button.m_txtNum, UiFormatExtension::ToAbbr(price->Num));
}

void HeroExpFodderPurchasePopupView::OnBtnMaxClicked() {
    const float each = config::Global::Define()->BuyHeroExp_Con_GoldCoe;
    // Guards the division below; without a positive price there is no largest count.
    if (each <= 0) return;
    // With 10 gold at 1.5 each the quotient is 6.67, cut to 6, which costs 9. A float holds whole
    // numbers exactly only up to 16777216, so for larger sums the quotient can come out too high
    // and the loop below takes it back.
    int32_t most = ClampItemCount(static_cast<int64_t>(static_cast<float>(HeldGold()) / each));
    while (FodderPrice(most) > HeldGold()) most--; // large sums are rounded
    // The button only ever raises the number; a larger count chosen before is kept.
    if (most <= buyNum_) return;
    buyNum_ = most;
    RefreshBtnPurchase();
}

void HeroExpFodderPurchasePopupView::OnBtnPurchaseClicked() {
    // Needed although UpdateNumber checks the gold too, because the starting count was never
    // checked and the balance may have changed since.
    if (FodderPrice(buyNum_) > HeldGold())
        return MessageBoxView::ShowTips(config::MessageType::GoldNotEnoughTips, DisplayTextOf(Token::Gold));
    const int32_t fodderID = HeroDataHelper::GetHeroExpCostFodderID(HeroController::Instance().GetHeroData(heroID_));
    // The callback carries its own copies of the fodder ID and the count, so the reward window
    // shows what was requested even if buyNum_ changes in the meantime.
    HeroController::Instance().RequestBuyHeroExpFodder(
        heroID_, fodderID, buyNum_, Bind(this, [this, fodderID, bought = buyNum_] {
            CloseSelf();
            GeneralRewardView::Show(config::GeneralRewardWnd::Default,
                                    {StuffFactory::GenerateFodder(fodderID, bought)});
        }));
}

// --- several levels at once

void HeroLvFastForwardWnd::Show(int32_t heroID) {
    UIManager::Instance().Show<HeroLvFastForwardWnd>(heroID);
}

void HeroLvFastForwardWnd::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Hero::UI_HeroLvFastForwardWnd>();
    buttons_.Attach(main_->m_BtnDecrease, main_->m_BtnInCrease, [this](int32_t steps) { return UpdateNumber(steps); });
    main_->m_BtnYes->OnClick().Set(Bind<&HeroLvFastForwardWnd::OnBtnYesClicked>(this));
}

void HeroLvFastForwardWnd::OnShow() {
    heroID_ = Param<int32_t>(0);
    const HeroData* hero = Hero();
    if (!hero) return;
    // The target is at least one level up, even if the resources don't reach that far: at level
    // 10, a reachable level of 14 gives 14, and a reachable level of 10 gives 11.
    targetLv_ = std::max(hero->Level + 1, HeroDataHelper::GetUpToLvByResource(hero));
    ShowHeroResources(*TopBar(), *hero);
    RefreshBtn();
}

void HeroLvFastForwardWnd::OnHide() {
    buttons_.Stop();
}

void HeroLvFastForwardWnd::OnModelChangedEvent(const ModelEventArgs& args) {
    // Held fodder decides how much has to be bought, so the costs are worked out again; the chosen
    // level stays.
    if (args.EventID == ModelEvent::OnFodderChanged && Hero()) RefreshBtn();
}

HeroData* HeroLvFastForwardWnd::Hero() const {
    // Looked up on each call, so the level is the current one after an upgrade. It can be null for
    // an unknown ID, which OnShow and OnModelChangedEvent test before they go on to the rest.
    return HeroController::Instance().GetHeroData(heroID_).Get();
}

HeroLvFastForwardWnd::Cost HeroLvFastForwardWnd::CostNow() const {
    const HeroData* hero = Hero();
    const int32_t held = FodderController::Instance().GetCount(HeroDataHelper::GetHeroExpCostFodderID(hero));
    Cost cost{.Fodder = HeroDataHelper::GetNeedFodderNumUpToLv(hero, targetLv_)};
    // If 120 are needed and 80 are held, 40 are bought; if 200 are held, the difference is
    // negative and becomes 0.
    cost.BuyFodder = std::max(0, cost.Fodder - held);
    cost.Gold = FodderPrice(cost.BuyFodder) + HeroDataHelper::GetNextLvNeedGoldNum(hero);
    return cost;
}

bool HeroLvFastForwardWnd::CanUpgradeClick() const {
    // The level test matters for a hero at the cap: OnShow still sets the target one level above
    // it, and this keeps the upgrade from being sent.
    return targetLv_ <= HeroData::HeroMaxLevel() && CostNow().Gold <= HeldGold();
}

bool HeroLvFastForwardWnd::UpdateNumber(int32_t steps) {
    const int32_t lowest = Hero()->Level + 1;
    // Keeps the upper bound from falling below the lower one, which std::clamp doesn't allow. For
    // a hero at level 60 with a cap of 60, both bounds are 61.
    const int32_t highest = std::max(lowest, HeroData::HeroMaxLevel());
    const int32_t next = std::clamp(targetLv_ + steps, lowest, highest);
    if (std::exchange(targetLv_, next) != next) RefreshBtn();
    // Tells whether another step the same way is possible, not whether this one changed anything.
    // With a cap of 60, the step from 59 to 60 already returns false.
    return steps > 0 ? next < highest : next > lowest;
}

void HeroLvFastForwardWnd::RefreshBtn() {
    UiToolkitExtension::RefreshValue(main_->m_TxtLv, "level", targetLv_);
    main_->m_BtnDecrease->SetGreyed(targetLv_ <= Hero()->Level + 1);
    main_->m_BtnInCrease->SetGreyed(targetLv_ >= HeroData::HeroMaxLevel());
    main_->m_BtnYes->SetGreyed(!CanUpgradeClick());
    SelectPage(main_->m_CtrlEnough, CanUpgradeClick());
    RefreshCost(CostNow());
}

void HeroLvFastForwardWnd::RefreshCost(const Cost& cost) {
    using Row = ui::Hero::UI_ComCost;
    // Shows only the part taken from the player's stock. Of 120 needed with 40 to buy, this row
    // says 80, and the other 40 are part of the gold row.
    const auto fodder =
        StuffFactory::GenerateFodder(HeroDataHelper::GetHeroExpCostFodderID(Hero()), cost.Fodder - cost.BuyFodder);
    const StuffData::Stuffs costs{fodder, StuffFactory::GenerateToken(Token::Gold, ClampItemCount(cost.Gold))};
    FillList<Row>(main_->m_ListCost, costs,
                  [&cost](Row& row, const Ref<StuffData>& one) {
                      // The fodder row always counts as enough, since whatever is missing is paid
                      // for in the gold row.
                      SelectPage(row.m_CtrlEnough, one->Type == config::GoodsType::Fodder || cost.Gold <= HeldGold());
                      row.m_TxtNum->SetText(UiFormatExtension::ToAbbr(one->Num));
                      row.m_LoaderIcon->SetUrl(one->Icon(IconType::MiniIcon));
                  },
                  {.url = Row::URL});
}

void HeroLvFastForwardWnd::OnBtnYesClicked() {
    if (!CanUpgradeClick()) return;
    // Taken once, before the purchase, so the callback spends the amount that was worked out for
    // this click.
    const Cost cost = CostNow();
    if (cost.BuyFodder == 0) return Upgrade(cost.Fodder);
    HeroController::Instance().RequestBuyHeroExpFodder(heroID_, HeroDataHelper::GetHeroExpCostFodderID(Hero()),
                                                       cost.BuyFodder,
                                                       Bind(this, [this, cost] { Upgrade(cost.Fodder); }));
}

void HeroLvFastForwardWnd::Upgrade(int32_t fodder) {
    const auto properties = [id = heroID_] { return AttributeUtility::GetPropertiesFromAll(id); };
    // The level and the attributes are captured now, before the request, while the callback calls
    // properties() again for the new values. Capturing them later would leave nothing to compare.
    const Delegate<void(bool)> close =
        Bind(this, [this, properties, level = Hero()->Level, before = properties()](bool) {
            GuideManager::Trigger(GuideOccasion::UIChanged);
            CloseSelf();
            HeroSuccessMainView::Show(HeroSuccessMainView::SuccessType::Upgrade, heroID_, before, properties(), level);
        });
    static_cast<void>(HeroController::Instance().RequestUpgradeHero(
        heroID_, HeroDataHelper::GetHeroExpCostFodderID(Hero()), fodder, close));
}

} // namespace client
