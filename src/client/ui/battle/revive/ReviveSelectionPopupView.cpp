/*
 * Shows one revival offer: the dead heroes in a carousel, the prices, and the buttons that pay or
 * give up. OnBind wires the buttons once, and OnShow stores the offer that the handlers read at
 * each tap. A pick only calls the offer's callback. The static functions then act on the open
 * pop-up and do nothing if there is none. The texts come from the life rules in
 * ResurgenceController and from the run's data, so both must be set before the pop-up opens.
 */
#include "client/ui/battle/revive/ReviveSelectionPopupView.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameEnvironment.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/items/topbar/views/TopBarCom.h"
#include "client/presentation/PlayerEvents.h"
#include "client/run/RogueLikeGame.h"
#include "client/ui/battle/pause/PauseEvents.h"
#include "client/ui/battle/revive/ResurgenceController.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "config/records/GameplayLifeDefine.h"
#include "config/records/HeroDefine.h"
#include "config/records/RoleDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/BattleInside.h"

namespace client {

class BattleOnlineOverlayView;

VIEW(ReviveSelectionPopupView)

namespace {

// The others fight on, and the player may come back to the choice.
bool MayChooseLater() {
    // The order matters: without a running run, the mode, the status and the player are not asked.
    if (!RogueLikeGame::IsRunning() || battle::RGDataManager::Instance().IsSinglePlayerMode() ||
        battle::GameEnvironment::Status() == battle::GameStatus::End)
        return false;
    const auto player = battle::GameCoreFacade::Creature.GetPlayerCreatureInfo();
    // Once the hero stands again this is false, so closing the pop-up after a revival brings up no
    // overlay.
    return player && (player->IsGhost() || player->IsDead()) &&
           ResurgenceController::Instance().HasChanceRevivingOrRelaying();
}

} // namespace

void ReviveSelectionPopupView::Show(ReviveOffer offer) {
    UIManager::Instance().Show<ReviveSelectionPopupView>(std::move(offer));
}

void ReviveSelectionPopupView::CloseRelayView() {
    UIManager::Instance().Close<ReviveSelectionPopupView>();
}

// Leaves exactly one of the two paying buttons enabled. OnShow enables both again for the next
// offer.
void ReviveSelectionPopupView::LockChoice(bool isByScore) {
    const auto view = UIManager::Instance().GetUI<ReviveSelectionPopupView>();
    if (!view) return;
    view->carousel_.SetLocked(true);
    view->main_->m_BtnFodderRevive->SetEnabled(!isByScore);
    view->main_->m_BtnScoreRevive->SetEnabled(isByScore);
}

void ReviveSelectionPopupView::SetPrice(Ref<StuffData> needFodder) {
    const auto view = UIManager::Instance().GetUI<ReviveSelectionPopupView>();
    if (!view) return;
    view->offer_.needFodder = std::move(needFodder);
    // The texts go first, because RefreshTexts writes the tips anew from their template. That
    // drops the hero's name, which RefreshHeroName then puts back.
    view->RefreshTexts();
    view->RefreshHeroName();
    view->RefreshFodderButton();
}

void ReviveSelectionPopupView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::BattleInside::UI_ReviveSelectionPopupView>();
    // Two buttons share this handler. It looks up the callback in offer_ at the tap, so it need
    // not be bound again for a new offer.
    const Action byFodder = Bind(this, [this] { Pick(offer_.onCostFodder); });
    main_->m_BtnRevive->OnClick().Set(byFodder);
    main_->m_BtnRevive->m_CtrlState->SetSelectedIndex(1);
    main_->m_BtnFodderRevive->OnClick().Set(byFodder);
    main_->m_BtnScoreRevive->OnClick().Set(Bind(this, [this] { Pick(offer_.onCostScore); }));
    main_->m_BtnGiveUp->OnClick().Set(Bind<&ReviveSelectionPopupView::GiveUp>(this));
    pane.GetChild("FrameClose")->OnClick().Set(Bind<&ReviveSelectionPopupView::Abandon>(this));
    carousel_.Attach(main_->m_ListHero->m_ListHero, Bind<&ReviveSelectionPopupView::RefreshHeroName>(this));
}

void ReviveSelectionPopupView::OnShow() {
    offer_ = Param<ReviveOffer>(0);
    main_->m_CtrlIsMultiPlayer->SetSelectedIndex(battle::RGDataManager::Instance().IsSinglePlayerMode() ? 0 : 1);
    main_->m_CtrlNeedFodder->SetSelectedIndex(offer_.needFodder ? 1 : 0);
    main_->m_BtnFodderRevive->SetEnabled(true);
    main_->m_BtnScoreRevive->SetEnabled(true);
    RefreshTopBar();
    RefreshTexts();
    RefreshHeroes();
    RefreshFodderButton();
    // The timeout closes the pop-up directly: there is no question, and onAbandon is not called.
    Shown().Add(EventDispatcher::Listen(EventDef::OnPlayerResurgenceDialogTimeout,
                                        Bind<&ReviveSelectionPopupView::CloseSelf>(this)));
    EventDispatcher::TriggerEvent(EventDef::OpenReviveOrRelayUI);
}

void ReviveSelectionPopupView::OnHide() {
    question_ = {};
    if (MayChooseLater()) UIManager::Instance().Show<BattleOnlineOverlayView>();
    EventDispatcher::TriggerEvent(EventDef::CloseReviveOrRelayUI);
}

// A tap is ignored while a choice is being processed. If the player may choose later, the pop-up
// just closes and nothing is abandoned. Otherwise onAbandon is handed to a question, which
// question_ holds until the pop-up hides.
void ReviveSelectionPopupView::Abandon() {
    if (ResurgenceController::Instance().RelayOrResurgenceProcessing()) return;
    if (MayChooseLater()) return CloseSelf();
    question_ = MessageBoxView::ShowWhile(config::MessageType::QuitFight, offer_.onAbandon, {}, std::string());
}

// The button says what it does, so there is no question.
void ReviveSelectionPopupView::GiveUp() {
    if (ResurgenceController::Instance().RelayOrResurgenceProcessing()) return;
    question_ = {};
    // Works on a copy, because the callback may close this pop-up or open another offer, which
    // would replace the delegate while it runs.
    if (const Action onAbandon = offer_.onAbandon) onAbandon();
}

void ReviveSelectionPopupView::RefreshTopBar() {
    StuffData::Stuffs items;
    if (offer_.needFodder) items.push_back(offer_.needFodder);
    items.push_back(
        StuffFactory::GenerateToken(config::Token::Gem, TokenController::Instance().GetToken(config::Token::Gem)));
    TopBar()->RefreshView(items);
}

void ReviveSelectionPopupView::RefreshTexts() {
    using UiToolkitExtension::RefreshValue;
    const config::GameplayLifeDefine& life = *ResurgenceController::Instance().Define;
    const battle::RGPlayer& player = *battle::RGDataManager::Instance().MyOwnPlayer();
    // Both titles are filled, whichever page is shown. With a limit of 3 and 1 revival used, they
    // say 2.
    for (ui::TextField* title : {main_->m_TxtTitleRelifeSingle, main_->m_TxtTitleRelifeMulti})
        RefreshValue(title, "RelayRemainTime", life.ReviveLimit - battle::RGDataManager::Instance().GetReviveCount());
    // The template must be set before its values are filled in. A rate of 0.5 shows as 50%.
    main_->m_TxtTips->SetText(LocalizedStr(life.ReviveContent));
    RefreshValue(main_->m_TxtTips, "HPRate", Format("{0}%", life.ReviveHPRate * 100));

    // The player loses a share of the score: a rate of 0.25 and a score of 400 cost 100. With
    // fodder on offer the number stands in the score's own label, in a free revival it stands in
    // the tips.
    const FP deduction = FP(life.ReviveDeductRate) * player.Inventory.GetTokenFP(config::Token::Score);
    RefreshValue(offer_.needFodder ? main_->m_TxtCostScore : main_->m_TxtTips, "DeductPoint", deduction.ToInt());
    const bool canPayWithScore = deduction.ToInt() > 0; // most levels count no score, and it would cost nothing
    main_->m_TxtCostScore->SetVisible(canPayWithScore);
    main_->m_BtnScoreRevive->SetVisible(canPayWithScore);
}

void ReviveSelectionPopupView::RefreshHeroes() {
    // A copy, so that the filtering below leaves the run's own list of heroes intact.
    std::vector<Ref<battle::HeroProto>> heroes = battle::RGDataManager::Instance().MyOwnPlayer()->Heros;
    GAME_LOG_T("Relay", "当前有{0}个英雄", heroes.size());
    std::erase_if(heroes, [](const auto& hero) { return hero->Status != battle::HeroStatus::Dead; });
    // Cut only after the living are gone, so that the first fallen hero remains. Of one living and
    // two dead heroes, the second in the list is shown.
    if (offer_.onlyFirstHero && heroes.size() > 1) heroes.resize(1);
    carousel_.Show(heroes);
}

void ReviveSelectionPopupView::RefreshFodderButton() {
    if (!offer_.needFodder) return;
    const StuffData& price = *offer_.needFodder;
    const auto button = main_->m_BtnFodderRevive;
    // Only marks the shortage and does not disable the button: the controller can charge tokens
    // for the missing fodder.
    button->m_CtrlNotEnough->SetSelectedIndex(FodderController::Instance().IsEnough(price.ID, price.Num) ? 0 : 1);
    button->m_LoaderFodderIcon->SetUrl(price.Icon(IconType::MediumIcon));
    UiToolkitExtension::RefreshValue(button->m_TxtNum, "num", price.Num);
}

// Goes from the selected hero to its definition and on to its role, which holds the name. If a
// step finds nothing, the name is left empty.
void ReviveSelectionPopupView::RefreshHeroName() {
    const auto hero = carousel_.Selected();
    const auto define = hero ? battle::ConfigData().GetHeroByID(hero->HeroID) : nullptr;
    const auto role = define ? battle::ConfigData().GetRoleByID(define->RoleID) : nullptr;
    UiToolkitExtension::RefreshValue(main_->m_TxtTips, "Name", role ? LocalizedStr(role->NameText) : std::string());
}

// Takes the delegate by value and holds the hero in a local reference, so both outlive a callback
// that changes the offer or the carousel. Without a selected hero or a callback, nothing happens.
void ReviveSelectionPopupView::Pick(Delegate<void(battle::HeroProto*)> onPicked) const {
    if (const auto hero = carousel_.Selected(); hero && onPicked) onPicked(hero.Get());
}

} // namespace client
