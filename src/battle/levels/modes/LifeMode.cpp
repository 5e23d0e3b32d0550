/*
 * Decides what happens to players who are down: it limits their time to decide, revives them at a
 * price, and ends the run when nobody is left to play or decide. Each player has a countdown slot
 * at their PlayerIndex, where 0 means none and FP::MaxValue means no limit. OnTick lowers the
 * slots; an answer through Revive, the time-out or one refusal too many closes them. With several
 * players, CheckFailureCondition ends the run through the leader once it finds only ghosts without
 * a countdown.
 */
#include "battle/levels/modes/LifeMode.h"

#include "battle/combat/GeneralProperty.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/PlayerManager.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/modes/ModeUtility.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameEvents.h"
#include "battle/shell/GameInput.h"
#include "battle/shell/GameRisingEvent.h"
#include "battle/shell/IComplexShows.h"
#include "battle/shell/Shows.h"
#include "config/records/GameplayLifeDefine.h"
#include "config/records/GameplayOnlineDefine.h"

namespace battle {

namespace {
bool IsMe(const PlayerCreature& player) {
    return player.client && player.client->IsMe();
}
// After the relay dialog's time-out, the client still offers a revival, which starts the countdown again.
constexpr int32_t SecondsToAnswerTimeout = 5;
// A ghost can open the offers again, and a run isn't lost while somebody decides. This keeps a player from holding up
// the others in a run that is lost.
constexpr int32_t MostDeclinedRelays = 3;

void ShowClock(bool show, int32_t seconds) {
    Shows::GameShows()->ComplexShows()->ShowDecisionCountdown(show, seconds);
}
} // namespace

// Members are initialised in the order of their declaration, so countdown_ has to be declared
// before declinedRelays_, which takes its size from it.
LifeMode::LifeMode(const GameplayLifeDefine& record)
    : RacingModeBase(Gameplay),
      define(record),
      countdown_(static_cast<size_t>(RGDataManager::Instance().PlayerCount())),
      declinedRelays_(countdown_.size()) {}

// The countdowns of all players run on every machine, because the result of the run depends on them. Only the local
// player's countdown is displayed.
void LifeMode::BeginResurgenceDialogCountdown(PlayerCreature* player) {
    // A new offer clears the refusals; DeclineRelay calls StartCountdown directly in order to keep
    // them.
    declinedRelays_[static_cast<size_t>(player->PlayerIndex())] = 0;
    StartCountdown(*player);
}

void LifeMode::StartCountdown(const PlayerCreature& player) {
    FP& countdown = countdown_[static_cast<size_t>(player.PlayerIndex())];
    const auto online = GameSystemManager::Get<RacingSubSystem>()->GetOnlineDefine();
    if (!online) {
        // Without an online record there is no time limit, and OnTick leaves this value alone.
        countdown = FP::MaxValue;
        return;
    }
    countdown = online->ReviveTime;
    if (IsMe(player)) ShowClock(true, countdown.ToInt());
}

void LifeMode::EndResurgenceDialogCountdown(PlayerCreature* player) {
    countdown_[static_cast<size_t>(player->PlayerIndex())] = 0;
    if (IsMe(*player)) ShowClock(false, 0);
}

// The player may still be revived, and gets time for that.
void LifeMode::DeclineRelay(PlayerCreature* player) {
    int32_t& declined = declinedRelays_[static_cast<size_t>(player->PlayerIndex())];
    const bool canBeRevived = RGDataManager::Instance().GetReviveCount() < define.ReviveLimit;
    // While revivals are left, the first three refusals restart the countdown and the fourth ends
    // it.
    if (canBeRevived && declined < MostDeclinedRelays) {
        declined++;
        return StartCountdown(*player);
    }
    EndResurgenceDialogCountdown(player);
    CheckFailureCondition(canBeRevived ? ForgetType::Revive : ForgetType::Relay);
}

void LifeMode::OnTick(FP deltaTime) {
    // Runs out some seconds after a time-out; another time-out in between starts the wait again.
    if (failureCheck_ > 0 && (failureCheck_ -= deltaTime) <= 0) {
        failureCheck_ = 0;
        CheckFailureCondition(ForgetType::Revive);
    }
    for (int32_t i = 0; i < static_cast<int32_t>(countdown_.size()); i++) {
        FP& countdown = countdown_[static_cast<size_t>(i)];
        if (countdown == 0 || countdown == FP::MaxValue) continue;
        // Only a change of the rounded-up second matters: 2.95 to 2.90 stays at 3, while 2.02 to
        // 1.97 goes from 3 to 2 and updates the clock. The step from 1 to 0 comes once per
        // countdown, and so does the time-out.
        const int32_t secondsBefore = Ceil(countdown).ToInt();
        countdown = std::max(FP(0), countdown - deltaTime);
        const int32_t seconds = Ceil(countdown).ToInt();
        const auto player = seconds < secondsBefore ? ModeUtility::Creatures().GetPlayerCreature(i) : nullptr;
        if (!player) continue;
        if (seconds > 0) {
            if (IsMe(*player)) ShowClock(true, seconds);
            continue;
        }
        EndResurgenceDialogCountdown(player.Get());
        GameRisingEvent::RisePlayerResurgenceDialogTimeout(player.Get());
        failureCheck_ = SecondsToAnswerTimeout;
    }
}

bool LifeMode::HasRescueChance() const {
    const RGDataManager& run = RGDataManager::Instance();
    return !run.IsSinglePlayerMode() && run.GetRescueCount() < define.KnockdownLimit;
}

// A ghost whose countdown still runs counts as undecided, which makes the result false. Missing
// players and the excluded one are passed over, so the result is true if nobody else remains.
bool LifeMode::AreAllPlayersGhostAndForgeted(const PlayerCreature* excludePlayer) const {
    for (const Ref<PlayerCreature>& player : ModeUtility::Creatures().playerManager->players) {
        if (!player || player.Get() == excludePlayer) continue;
        if (!player->IsGhost() || IsInCountdownState(player->PlayerIndex())) return false;
    }
    return true;
}

bool LifeMode::HasChanceRevivingOrRelaying(const PlayerCreature* excludePlayer) const {
    const RGDataManager& run = RGDataManager::Instance();
    if (run.GetReviveCount() >= define.ReviveLimit && run.GetRelayCount() >= define.RelayLimit) return false;
    return !AreAllPlayersGhostAndForgeted(excludePlayer);
}

void LifeMode::CheckFailureCondition(ForgetType type) {
    const RGDataManager& run = RGDataManager::Instance();
    if (run.IsSinglePlayerMode()) return;
    // A refused relay can't end the run while revivals are left.
    if (type == ForgetType::Relay && run.GetReviveCount() < define.ReviveLimit) return;
    if (!AreAllPlayersGhostAndForgeted(nullptr)) return;
    if (const auto player = ModeUtility::Creatures().playerManager->Leader()) player->End();
}

void LifeMode::Revive(int32_t playerIndex, ReviveType type, int32_t heroID, ReviveCostType costType) {
    Ref<PlayerCreature> player(ModeUtility::Creatures().GetPlayerCreature(playerIndex).Get());
    // Ignore late and repeated answers.
    if (!player || !(player->IsDead() || player->IsGhost()) || GameEnvironment::Status() == GameStatus::End) return;
    const auto isHero = [=](const Ref<HeroProto>& hero) { return hero->HeroID == heroID; };
    // Turned down before the countdown ends, so the player can still answer with a hero they own.
    if (type == ReviveType::Revive && heroID != 0 && std::ranges::none_of(player->client->Heros, isHero)) return;
    // Has to come before the countdown ends: if all players are ghosts, this one's running
    // countdown may be all that keeps the result true.
    const bool hasChance = HasChanceRevivingOrRelaying(nullptr);
    EndResurgenceDialogCountdown(player.Get());
    if (type == ReviveType::Forget) {
        if (RGDataManager::Instance().IsSinglePlayerMode()) player->End();
        GameRisingEvent::RisePlayerResurgence(player.Get(), ReviveType::Forget);
        return;
    }
    if (!hasChance) return;

    RGPlayer& client = *player->client;
    PayWithScore(client, costType);
    client.RevivalCount++;
    if (heroID == 0 && player->IsGhost()) heroID = client.Heros.front()->HeroID; // replaces the ghost by the first hero
    if (heroID != 0 && heroID != client.HeroID) {
        ReviveAs(playerIndex, heroID);
        // ReviveAs destroyed the old creature, so the buff and the event below need the new one.
        player = Ref<PlayerCreature>(ModeUtility::Creatures().GetPlayerCreature(playerIndex).Get());
    } else {
        player->Resurgence(define.ReviveHPRate);
    }
    if (define.BuffID != 0)
        GameSystemManager::SendMessage(GameEventDef::CreateBuff, player.Get(), player.Get(), nullptr, define.BuffID,
                                       define.BuffTime);
    GameRisingEvent::RisePlayerResurgence(player.Get(), ReviveType::Revive);
}

// Score is taken only for ReviveCostType::None: 200 points at a rate of 0.3 move 60 from Score to
// SocreDeathReduction. The floor's entry falls by the same 60, and several revivals on one floor
// add up.
void LifeMode::PayWithScore(RGPlayer& client, ReviveCostType costType) {
    FP deduction;
    if (costType == ReviveCostType::None) {
        deduction = client.Inventory.GetTokenFP(Token::Score) * FP(define.ReviveDeductRate);
        client.Inventory.AddToken(Token::Score, -deduction, true);
        client.Inventory.AddToken(Token::SocreDeathReduction, deduction, true);
    }
    reviveFloors[ModeUtility::Level().room->location.mainPathFloorIndex + 1] -= deduction;
}

void LifeMode::ReviveAs(int32_t playerIndex, int32_t heroID) {
    CreatureSubSystem& creatures = ModeUtility::Creatures();
    creatures.DestroyCreature(creatures.GetPlayerCreature(playerIndex).Get(), false);
    creatures.SwitchHero(playerIndex, heroID);
    const auto player = creatures.GetPlayerCreature(playerIndex);
    // Starts at 1 and heals the rest, based on the new hero's maximum: 800 at a rate of 0.5 gives
    // 400, so the heal is 399. If the share is 1 or less, the hero stays at 1.
    player->SetCurHP(1, false);
    const FP life = player->BaseProperty()->RealMaxHP() * FP(define.ReviveHPRate);
    if (life > 1) player->GetHeal(life - 1, false);
}

} // namespace battle
