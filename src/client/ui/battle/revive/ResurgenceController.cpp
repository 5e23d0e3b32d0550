/*
 * Takes the death of a hero through offer, choice, battle input and payment. OnPlayerHeroDead
 * offers a relay if one is possible, otherwise a revival, and otherwise gives up. A free choice is
 * only sent as input; a paid one runs through Decide, which applies it in the battle first, then
 * reports it and charges once it is accepted. In between, unpaid_ holds the choice, so that later
 * clicks continue that payment instead of starting another. isDeciding_ admits one decision at a
 * time, and pause_ stops the game except while an input is being applied.
 */
#include "client/ui/battle/revive/ResurgenceController.h"

#include "base/Logger.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameEvents.h"
#include "battle/shell/IComplexShows.h"
#include "battle/shell/IGameShows.h"
#include "battle/shell/ShowTypes.h"
#include "battle/shell/Shows.h"
#include "client/analytics/LogReporterManager.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/shop/purchase/views/GeneralPurchasePopupView.h"
#include "client/run/CurrentRun.h"
#include "client/run/InputDispacher.h"
#include "client/run/RetryPrompt.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/ScopedPause.h"
#include "client/run/UnsettledResults.h"
#include "client/run/breakpoints/BattleBreakPointController.h"
#include "client/session/PlayerController.h"
#include "client/session/RefusalTips.h"
#include "client/ui/battle/pause/PauseEvents.h"
#include "client/ui/battle/revive/RelaySelectionPopupView.h"
#include "client/ui/battle/revive/ReviveSelectionPopupView.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/WindowEvents.h"
#include "config/enums/ItemChangeReason.h"
#include "config/enums/MessageType.h"
#include "config/records/GameplayLifeDefine.h"
#include "engine/shell/GameTime.h"
#include "framework/event/EventDispatcher.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "platform/loop/Loop.h"
#include "platform/time/Waits.h"

#include <algorithm>

namespace client {

class BattleOnlineOverlayView;
class WaitingMaskView;

CONTROLLER(ResurgenceController)

namespace {

constexpr int32_t NoChancesLeftText = 46174;

battle::RGDataManager& RunData() {
    return battle::RGDataManager::Instance();
}

bool IsOfferOpen() {
    const UIManager& views = UIManager::Instance();
    return views.IsOpen<RelaySelectionPopupView>() || views.IsOpen<ReviveSelectionPopupView>();
}

void CloseOffers() {
    ReviveSelectionPopupView::CloseRelayView();
    RelaySelectionPopupView::CloseRelayView();
}

std::pair<int32_t, int32_t> TeamRelaysAndRevivals() {
    return {RunData().GetRelayCount(), RunData().GetReviveCount()};
}

// Changes with every relay and revival.
std::pair<int32_t, int32_t> OwnHeroAndRevivals() {
    // Looks at the own player rather than the team's counts, which a teammate's relay would change
    // as well.
    const auto player = RunData().MyOwnPlayer();
    return {player->HeroID, player->RevivalCount};
}

// The saved run still holds the death, so nothing is gained without paying.
void LeaveUnpaidRun() {
    RogueLikeGame& game = RogueLikeGame::Instance();
    if (RunData().IsSinglePlayerMode()) {
        UnsettledResults::KeepCurrent(QuitReason::Die);
        return game.LeaveUnsettled();
    }
    game.RequestQuit(QuitReason::Manual, false);
}

} // namespace

void ResurgenceController::OnModuleUninitialize() {
    // Cancelled before the fields are cleared, because a decision run through requests_ writes to
    // them.
    requests_.Cancel();
    unpaid_.reset();
    isDeciding_ = false;
    popupClosed_ = {};
    team_ = {};
    pause_ = {};
    Define = nullptr;
}

bool ResurgenceController::RelayOrResurgenceProcessing() const {
    return isDeciding_ || UIManager::Instance().IsOpen<WaitingMaskView>();
}

bool ResurgenceController::HasChanceRevivingOrRelaying() const {
    // Define is tested first, since both checks dereference it.
    return Define && (CanRevive() || CanRelay());
}

bool ResurgenceController::CanRelay() const {
    // A relay needs both a use left in the team's count and a hero of one's own who is not dead.
    const auto isAlive = [](const Ref<battle::HeroProto>& hero) { return hero->Status != battle::HeroStatus::Dead; };
    return RunData().GetRelayCount() < Define->RelayLimit &&
           std::ranges::any_of(RunData().MyOwnPlayer()->Heros, isAlive);
}

bool ResurgenceController::CanRevive() const {
    return RunData().GetReviveCount() < Define->ReviveLimit;
}

// --- offers

void ResurgenceController::OnPlayerHeroDead(battle::IPlayerCreatureInfo*, const config::GameplayLifeDefine* life) {
    if (battle::GameCoreFacade::Level.HasWonLastFight()) return;
    battle::Shows::GameShows()->ComplexShows()->CloseUI(battle::UIType::Black);
    Define = life;
    // An entry left from an earlier death would make Choose continue that payment instead of
    // pricing a new choice. A decision still in progress keeps its entry.
    if (!isDeciding_) unpaid_.reset();
    // Without a definition there are no limits or prices, and the checks below would dereference
    // null.
    if (!life) return GiveUp();
    CanRelay() ? CheckRelay() : CheckRevival();
}

void ResurgenceController::CheckRelay() {
    // Only a single-player run gets the give-up button. Otherwise abandoning is the way out, and
    // it leads on to the revival check.
    RelaySelectionPopupView::Show(
        {.type = RelayViewType::NeedFodder,
         .onSelect = Bind<&ResurgenceController::Relay>(this),
         .onAbandon = Bind<&ResurgenceController::OnRelayAbandon>(this),
         .onGiveUp = RunData().IsSinglePlayerMode() ? Bind<&ResurgenceController::OnRelayGiveUp>(this) : Action(),
         .needFodder = NeededFodder(Way::Relay)});
    HoldForOffer();
}

void ResurgenceController::CheckRevival() {
    // Checked here because an abandoned relay also arrives here, possibly with no revival left.
    if (!CanRevive()) return GiveUp();
    ReviveSelectionPopupView::Show({.onlyFirstHero = RunData().RGData->GetPlayMode() == config::PlayMode::Trophy,
                                    .onCostFodder = Bind<&ResurgenceController::ReviveByFodder>(this),
                                    .onCostScore = Bind<&ResurgenceController::ReviveByCostScore>(this),
                                    .onAbandon = Bind<&ResurgenceController::OnRevivalAbandon>(this),
                                    .needFodder = NeededFodder(Way::ReviveByFodder)});
    HoldForOffer();
}

// The pause ends when the pop-up closes, for any reason.
void ResurgenceController::HoldForOffer() {
    // Without an open pop-up nobody could choose, and the pause would have nothing to end it.
    if (!IsOfferOpen()) return GiveUp();
    pause_ = ScopedPause::Hold();
    popupClosed_ = EventDispatcher::Listen(EventDef::CloseReviveOrRelayUI, [this] {
        // During a decision the pause belongs to Decide, which lets it go at its end if no offer
        // is open by then.
        if (!isDeciding_) pause_ = {};
    });
    // The counts on which the shown price is based; FollowTeam compares against them.
    offeredAt_ = TeamRelaysAndRevivals();
    team_ = Loop::On(Phase::Update, Bind<&ResurgenceController::FollowTeam>(this));
    SendCmd(UICMD::TurnOnMaskInWaitingMaskView);
}

// Another player may use a relay or revival while this one chooses. The next one costs more, or there is none left.
// The offer ends when the hero stands again.
void ResurgenceController::FollowTeam() {
    const auto used = TeamRelaysAndRevivals();
    const auto player = battle::GameCoreFacade::Creature.GetPlayerCreatureInfo();
    const bool isFallen = player && (player->IsGhost() || player->IsDead());
    // A decision of one's own also raises the counts and puts the hero back on their feet. Without
    // this check, that would be taken for a teammate's action or for the end of the offer, and the
    // unpaid choice would be dropped.
    if (!player || isDeciding_ || unpaid_) return;
    UIManager& views = UIManager::Instance();
    if (!isFallen) { // revived by a keeper, or by an input that the program had sent before it was restarted
        if (IsOfferOpen()) views.Close<GeneralPurchasePopupView>();
        return Finish();
    }
    if (used == offeredAt_) return;
    // Stored before the branches, so that each change is handled once and not again in every
    // frame.
    offeredAt_ = used;
    // Both are read before anything is closed, because the last lines still need to know which
    // offer was open.
    const bool isRelay = static_cast<bool>(views.IsOpen<RelaySelectionPopupView>());
    const bool isRevival = static_cast<bool>(views.IsOpen<ReviveSelectionPopupView>());
    if (isRelay || isRevival) views.Close<GeneralPurchasePopupView>(); // it asks for the old price
    // While the way is still possible, the pop-up stays open with the price of the next step:
    // after the team's second relay, that of the third.
    if (isRelay && CanRelay()) return RelaySelectionPopupView::SetPrice(NeededFodder(Way::Relay));
    if (isRevival && CanRevive()) return ReviveSelectionPopupView::SetPrice(NeededFodder(Way::ReviveByFodder));
    // The open offer has run out, or none is open. The tip appears only if neither way is left; a
    // relay offer that ran out while revivals remain moves on to the revival without it.
    if (!HasChanceRevivingOrRelaying()) {
        views.Close<BattleOnlineOverlayView>();
        MessageBoxView::ShowTips(LocalizedStr(NoChancesLeftText));
    }
    if (isRelay || isRevival) CloseOffers();
    if (isRelay) return OnRelayAbandon();
    if (isRevival) GiveUp();
}

void ResurgenceController::GiveUp() {
    Finish();
    InputDispacher::Revive(battle::ReviveType::Forget, 0, battle::ReviveCostType::None);
}

void ResurgenceController::Finish() {
    unpaid_.reset();
    team_ = {};
    CloseOffers();
    // Dropped explicitly, because the listener for the closing pop-up keeps the pause while a
    // decision is in progress.
    pause_ = {};
}

// --- choices

void ResurgenceController::Relay(battle::HeroProto* hero) {
    if (RelayOrResurgenceProcessing()) return;
    // The carousel shows the dead too, so one of them can be picked.
    if (hero->Status == battle::HeroStatus::Dead)
        return MessageBoxView::ShowTips(config::MessageType::DeadHeroCantRelay);
    Choose(Way::Relay, hero);
}

void ResurgenceController::OnRelayAbandon() {
    if (unpaid_) return requests_.Run(Decide(*unpaid_)); // the time is up, and the new hero already fights
    // No hero was chosen, so -1 goes out in place of a hero ID before the revival is considered.
    InputDispacher::SwitchHero(-1);
    CheckRevival();
}

void ResurgenceController::OnRelayGiveUp() {
    if (unpaid_) return EndUnpaidRun();
    InputDispacher::SwitchHero(-1);
    GiveUp();
}

void ResurgenceController::OnRevivalAbandon() {
    // Unlike an abandoned relay, this does not try the payment once more but ends the run.
    if (unpaid_) return EndUnpaidRun();
    GiveUp();
}

// The hero already stands again, so the run ends as from the pause menu.
void ResurgenceController::EndUnpaidRun() {
    Finish();
    InputDispacher::Quit();
}

void ResurgenceController::Choose(Way way, const battle::HeroProto* hero) {
    if (RelayOrResurgenceProcessing()) return;
    // The earlier choice has already taken effect, so the arguments are ignored and only its
    // payment is repeated.
    if (unpaid_) return requests_.Run(Decide(*unpaid_));

    const Decision decision = Price(way, hero->HeroID);
    // A revival by score has no fodder ID either, but it has to be reported, hence the test of the
    // way.
    if (way != Way::ReviveByScore && decision.fodderID == 0) { // free, and not reported
        SendInput(decision);
        return Finish();
    }
    // The fodder in stock covers the price, so there is nothing to buy and no question to ask.
    if (decision.missingFodderNum == 0) return requests_.Run(Decide(decision));

    // With 5 fodder needed and 2 owned, this offers 3 for the tokens they cost. Only the way and
    // the hero are handed on, and the price is worked out again on confirmation.
    GeneralPurchasePopupView::Show(
        way == Way::Relay ? PurchasePopupType::Relay : PurchasePopupType::Revive,
        StuffFactory::GenerateFodder(decision.fodderID, decision.missingFodderNum),
        StuffFactory::GenerateToken(decision.token, decision.tokenNum),
        Bind(this, [this, way, heroID = decision.heroID] { OnPurchaseConfirmed(way, heroID); }));
}

// The holdings may have changed while the purchase was offered, and the offer may have ended.
void ResurgenceController::OnPurchaseConfirmed(Way way, int32_t heroID) {
    if (isDeciding_ || unpaid_ || !IsOfferOpen()) return;
    const Decision decision = Price(way, heroID);
    // With too few tokens nothing is sent, and the offer stays open.
    if (TokenController::Instance().IsTokenEnough(decision.token, decision.tokenNum)) requests_.Run(Decide(decision));
}

ResurgenceController::Decision ResurgenceController::Price(Way way, int32_t heroID, bool isApplied) const {
    const bool isRelay = way == Way::Relay;
    Decision decision{.way = way, .heroID = heroID, .token = isRelay ? Define->RelayToken : Define->ReviveToken};
    // Returns with the token set but without fodder or amounts, as this way uses none.
    if (way == Way::ReviveByScore) return decision;

    decision.fodderID = isRelay ? Define->RelayFodderID : Define->ReviveFodderID;
    if (decision.fodderID == 0) return decision;
    // Before the input the count lacks this choice, afterwards it includes it. With one relay
    // used, the offer asks for step 1 + 1 = 2, and after the input the count is 2 and step 2 + 0
    // is the same. If a teammate relayed in between, the count is 3 and step 3 is charged.
    const int32_t next = isApplied ? 0 : 1;
    const int32_t needed = isRelay ? Define->RelayFodderNum.ForStep(RunData().GetRelayCount() + next)
                                   : Define->ReviveFodderNum.ForStep(RunData().GetReviveCount() + next);
    // With 5 needed, 2 owned and 10 tokens apiece, this gives fodderNum 2, missingFodderNum 3 and
    // tokenNum 30.
    decision.fodderNum = std::min(needed, FodderController::Instance().GetCount(decision.fodderID));
    decision.missingFodderNum = needed - decision.fodderNum;
    decision.tokenNum = decision.missingFodderNum * (isRelay ? Define->RelayTokenNum : Define->ReviveTokenNum);
    return decision;
}

Ref<StuffData> ResurgenceController::NeededFodder(Way way) const {
    // The hero has no influence on the price, so 0 will do.
    const Decision price = Price(way, 0);
    if (price.fodderID == 0) return nullptr;
    // The sum of owned and missing is the full need, whatever the player holds. A null result
    // above means that there is no fodder price to show.
    return StuffFactory::GenerateFodder(price.fodderID, price.fodderNum + price.missingFodderNum);
}

void ResurgenceController::SendInput(const Decision& decision) {
    if (decision.way == Way::Relay) return InputDispacher::SwitchHero(decision.heroID);
    // A revival by score carries no fodder ID and therefore goes out with cost type None, like a
    // free one.
    InputDispacher::Revive(battle::ReviveType::Revive, decision.heroID,
                           decision.fodderID != 0 ? battle::ReviveCostType::Fodder : battle::ReviveCostType::None);
}

// --- the decision step of every paid choice

Task<> ResurgenceController::Decide(Decision decision) {
    // Set before the first wait, so that clicks and FollowTeam hold back from the start.
    isDeciding_ = true;
    // Runs however the coroutine ends, so the flag cannot stay set and block later choices. The
    // pause remains if the pop-up is still open, because the player has to choose again.
    const Subscription deciding([this] {
        isDeciding_ = false;
        if (!IsOfferOpen()) pause_ = {};
    });
    // Skipped when a payment is repeated, since the input must not be applied twice.
    if (!unpaid_) {
        const bool isApplied = co_await Apply(decision);
        // The input changed nothing, so nothing is owed and the offer can be used again.
        if (!isApplied) co_return;
        decision = Price(decision.way, decision.heroID, true); // another player may have been quicker
        // From here the hero stands without having been paid for, until Finish clears the entry.
        // If the report fails, the entry stays and the next click comes back to it.
        unpaid_ = decision;
        refusals_ = 0;
        RelaySelectionPopupView::LockChoice();
        ReviveSelectionPopupView::LockChoice(decision.way == Way::ReviveByScore);
    }
    // Apply has just taken the pause on a first attempt. On a repeated one, the pop-up may have
    // closed on a timeout and its listener ended the pause, so it is taken again.
    pause_ = ScopedPause::Hold();
    const bool isAccepted = co_await ReportUntilAccepted(decision);
    if (isAccepted) Finish();
}

// Lets the battle core run until it has handled the input. Returns false if the input had no effect.
Task<bool> ResurgenceController::Apply(Decision decision) {
    const auto before = OwnHeroAndRevivals();
    const auto input = decision.way == Way::Relay ? battle::GameInputType::SwitchHero : battle::GameInputType::Revive;
    // At least one frame has to pass before the lack of a pending input counts as handled.
    const auto nextFrame = engine::GameTime::FrameCount() + 1;
    // In a multi-player run, the input comes back from the battle server, after an outage at the latest.
    const auto isHandled = [=] {
        return engine::GameTime::FrameCount() >= nextFrame && !RogueLikeGame::Instance().IsInputPending(input);
    };
    // The battle core cannot handle the input while it is paused.
    pause_ = {};
    SendInput(decision);
    while (RogueLikeGame::IsRunning() && OwnHeroAndRevivals() == before && !isHandled()) co_await Frames();
    // The run may have ended during the wait; then there is nothing to pause or to pay for.
    if (!RogueLikeGame::IsRunning()) co_return false;
    pause_ = ScopedPause::Hold();
    // The changed state decides, not the end of the wait: an input that was handled without effect
    // returns false and costs nothing.
    co_return OwnHeroAndRevivals() != before;
}

// After the first refusal the pop-up offers the choice again. After further ones the player may also leave the run.
Task<bool> ResurgenceController::ReportUntilAccepted(Decision decision) {
    while (RogueLikeGame::IsRunning()) {
        const bool isAccepted = co_await Report(decision);
        if (isAccepted) co_return true;
        // With the pop-up open, the first refusal raises refusals_ to 1 and returns to the offer.
        // The next click comes back here with 1, so another refusal makes it 2 and asks whether to
        // retry. With the pop-up closed, even the first refusal asks, as there is no button left
        // to press.
        if (!RogueLikeGame::IsRunning() || (++refusals_ == 1 && IsOfferOpen())) break;
        const bool retries = co_await AskToRetryRunRequest();
        if (retries) continue;
        // Asked again, because the run may have ended while the question was open.
        if (RogueLikeGame::IsRunning()) LeaveUnpaidRun();
        break;
    }
    co_return false;
}

Task<bool> ResurgenceController::Report(const Decision& decision) {
    BattleBreakPointController& breakPoints = BattleBreakPointController::Instance();
    protocol::RaiseFightEventC2S request;
    request.PlayMode = static_cast<int32_t>(CurrentRun::Instance().PlayMode);
    request.LevelId = CurrentRun::Instance().LevelID;
    protocol::RaiseFightEventC2S_Item& event = request.Items.emplace_back();
    event.Event = decision.way == Way::Relay ? protocol::FightEvent::Relay : protocol::FightEvent::Relive;
    if (decision.way == Way::ReviveByFodder) event.ReliveType = protocol::FightReliveType::FodderRelive;
    // Made after the input took effect, so that the save describes the run with the hero standing,
    // and sent in the same request as the relay or revival it depends on.
    const PendingSave save =
        breakPoints.GenBreakPointMsg(battle::BreakPointType::Resurgence, {}, battle::GameStatus::End);
    if (save.normalItem) request.Items.push_back(*save.normalItem);
    breakPoints.SaveBeforeReport(save);

    const TaskSource<bool> answer;
    // Captures copies, because the reply comes after this method has returned and its reference
    // parameter may be gone.
    const auto onReply = [this, answer, decision, save](const auto& reply) {
        if (reply) {
            // Charged on acceptance only, so that refused attempts cost nothing however often they
            // are repeated.
            Charge(decision);
        } else {
            if (decision.way == Way::Relay)
                GAME_ERROR("死亡接力失败,code:{0}", reply.Code);
            else
                GAME_ERROR("复苏失败, code: {0}", reply.Code);
            // refusals_ is raised after the answer, so 0 means that this is the first refusal and
            // the player returns to the pop-up.
            if (refusals_ == 0 && IsOfferOpen()) RefusalTips::Show(reply.Code); // otherwise a dialog follows
            LogReporterManager::Instance().ReportLog();
        }
        // Done before the answer completes, because completing it lets the waiting decision go on
        // to a retry or to leaving the run.
        BattleBreakPointController::Instance().SaveLocal(save, reply.Code);
        answer.Complete(static_cast<bool>(reply));
    };
    requests_.Ask<protocol::MessageID::RaiseFightEvent>(request, onReply, {.guard = RequestGuard::None});
    return answer.GetTask();
}

void ResurgenceController::Charge(const Decision& decision) {
    constexpr auto Reason = config::ItemChangeReason::LevelInConsume;
    const int32_t levelID = CurrentRun::Instance().LevelID;
    // Takes the part that was in stock, and the tokens below pay for the rest: for 5 needed and 2
    // owned, 2 fodder and the tokens for 3. The missing fodder is not added to the holdings first.
    if (decision.fodderNum > 0)
        FodderController::Instance().Cost(decision.fodderID, decision.fodderNum, Reason, {levelID});
    if (decision.tokenNum == 0) return;
    TokenController::Instance().UseToken(decision.token, decision.tokenNum, Reason, {levelID});
    // Energy spent on revivals is not added to this sum.
    if (decision.way == Way::Relay && decision.token == config::Token::Energy)
        PlayerController::Instance().AccEnergyConsumeNum += decision.tokenNum;
}

} // namespace client
