// The death of a player. The first applicable outcome is used: another hero of a trophy run takes over; the player is
// knocked down and waits for help; the last boss can be challenged again; the hero is revived or replaced; the player
// continues as a ghost while others fight; the game ends.
#include "battle/combat/GeneralProperty.h"
#include "battle/config/AnimationConfig.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/Knockdown.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/PlayerManager.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/RacingSubSystem.h"
#include "battle/levels/Room.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameEvents.h"
#include "battle/shell/GameRisingEvent.h"
#include "battle/shell/ICharacterDoll.h"
#include "battle/shell/IComplexShows.h"
#include "battle/shell/IGameShows.h"
#include "battle/shell/ShowTypes.h"
#include "battle/shell/Shows.h"
#include "battle/skills/SkillSubSystem.h"
#include "battle/util/GameUtils.h"
#include "config/Global.h"
#include "config/enums/PlayMode.h"
#include "config/enums/RoomCollection.h"
#include "config/enums/SkillSlot.h"
#include "config/records/GlobalDefine.h"
#include "config/records/RoleDefine.h"
#include "config/records/RoomTypeDefine.h"

namespace battle {

namespace {

// The steps of a player's death, for the action log.
enum class Step : int32_t {
    // The values go into the log records as plain numbers, counting up from 1, so Decide is 2 and
    // Ends is 12. A step added in the middle shifts the later numbers, and older records would
    // then read differently.
    Died = 1,
    Decide,
    InTrophyRun,
    TrophyHeroTakesOver,
    KnockedDown,
    MayRechallenge,
    MayReturn,
    NoChance,
    BecomesGhost,
    GameEnds,
    HasDied,
    Ends,
};
// Only the first of the three numbers carries the step; the other two stay 0.
void Note(const PlayerCreature& player, Step step) {
    GameCoreProcessRecorder::RecordAction(LogRecordType::PlayerDieProcess, player.PlayerIndex(),
                                          {static_cast<int32_t>(step), 0, 0});
}

// The slots whose weapons are hidden on each way to die. Resurgence shows only the Attack weapon
// again.
constexpr SkillSlot WeaponSlots[] = {SkillSlot::Attack, SkillSlot::Smash, SkillSlot::Special};

bool IsSinglePlayer() {
    return RGDataManager::Instance().IsSinglePlayerMode();
}
// False as well when no level subsystem exists, so callers can ask at any time.
bool IsTrophyRun() {
    const Maybe<LevelSubSystem> level = GameSystemManager::Get<LevelSubSystem>();
    return level && level->PlayMode() == PlayMode::Trophy;
}
Maybe<CreatureSubSystem> Creatures() {
    return GameSystemManager::Get<CreatureSubSystem>();
}

// Returns true if another living hero can replace the one in this role.
bool HasTrophySuccessor(const RGPlayer& player) {
    // C is never a successor: when A falls while B is dead, the result is false even if C lives. C
    // itself can be followed by either of the others. TrophyTakeOver must offer the same pairs, or
    // a promised takeover would find nobody.
    switch (player.CurrentHero->TrophyHeroType) {
    case TrophyHeroType::A: return player.IsHeroSurvive(TrophyHeroType::B);
    case TrophyHeroType::B: return player.IsHeroSurvive(TrophyHeroType::A);
    case TrophyHeroType::C: return player.IsHeroSurvive(TrophyHeroType::A) || player.IsHeroSurvive(TrophyHeroType::B);
    default: return false;
    }
}

} // namespace

// Entry point for a deadly hit. CanDie filters out creatures that can't die now, and the weapons,
// the behavior tree and the triggers are switched off before an outcome is chosen, so all outcomes
// start from the same passive creature.
void PlayerCreature::OnDie(const FPVector3& fromDir, bool deadShows, const HurtingReason& reason,
                           int32_t damageAttributes) {
    if (!CanDie()) return;
    Note(*this, Step::Died);
    for (const SkillSlot slot : WeaponSlots) HideWeapons(slot);
    EnableBehaviorTree(false);
    EnableTriggers(false);
    PlayerDeadProcess(fromDir, deadShows, reason, damageAttributes);
}

void PlayerCreature::PlayerDeadProcess(const FPVector3& fromDir, bool deadShows, const HurtingReason& reason,
                                       int32_t damageAttributes) {
    const Ref<PlayerCreature> hold = this; // the creature may be replaced below
    Note(*this, Step::Decide);
    // Partners get no chance to return and never end the game; they turn into ghosts at once.
    if (IsPartner()) {
        BeDying();
        return BecomeGhost();
    }
    // Alone in the run, everything stands still while the outcome plays out. Resurgence turns the
    // behaviors on again.
    if (IsSinglePlayer()) Creatures()->EnableAllBehaviors(false);
    // The order is the priority, and the first method that returns true ends the process. A method
    // that declines must leave state and HP as they were, since the next one starts from them; for
    // this reason the methods here check their conditions before they call BeDying.
    if (TryTrophyTakeOver() || TryKnockdown() || TryRechallenge() || TryReturn()) return;
    Note(*this, Step::NoChance);
    // Kept because BeDying overwrites the state, and the base OnDie further down needs the earlier
    // one.
    const CharacterState before = state;
    BeDying();
    const bool isPVP = RGDataManager::Instance().IsPVP();
    // BeDying has set this player's HP to 0, so the check can't count the player who is just
    // dying. With two players, one at 0 HP and one still fighting, it returns true and this one
    // becomes a ghost; once both are down, the game ends. In PVP the check is skipped and the game
    // ends directly.
    if (!isPVP && Creatures()->playerManager->IsPlayerNotDead(true)) {
        return BecomeGhost();
    }
    Note(*this, Step::GameEnds);
    state = before; // OnDie ignores creatures that are already dying
    BattleCreature::OnDie(fromDir, deadShows, reason, damageAttributes);
    Note(*this, Step::HasDied);
    // Must come before End, so that the hero is stored as dead before listeners hear of the
    // player's death.
    UpdateHeroStatus();
    Note(*this, Step::Ends);
    End();
}

// Expects BeDying to have run, because UpdateHeroStatus decides from the state and HP. The hero is
// saved before the switch, while this creature is still the one that belongs to the player.
void PlayerCreature::BecomeGhost() {
    Note(*this, Step::BecomesGhost);
    UpdateHeroStatus();
    Creatures()->SwitchToGhost(client->PlayerIndex);
}

// Marks the creature as dying without the effects of BattleCreature::OnDie. The HP of 0 makes
// UpdateHeroStatus store the hero as dead.
void PlayerCreature::BeDying() {
    state = CharacterState::Dying;
    BaseProperty()->SetCurHP(0);
}

// Stops movement and running skills. The HP bar is set by hand, because BeDying writes the HP
// directly into the property.
void PlayerCreature::Halt() {
    StopMove();
    GameSystemManager::Get<SkillSubSystem>()->AbortAllMoves(this, 0, true, false, false);
    if (doll) doll->UpdateHPBar(0, BaseProperty()->RealMaxHP());
}

bool PlayerCreature::TryTrophyTakeOver() {
    if (!IsTrophyRun()) return false;
    Note(*this, Step::InTrophyRun);
    if (!HasTrophySuccessor(*client)) return false;
    Note(*this, Step::TrophyHeroTakesOver);
    BeDying();
    // Read before the takeover, because CurrentHero may be another hero afterwards. A hands over
    // at once and skips both the animation and UpdateHeroStatus, which would overwrite the
    // Substitution status that ToTheBench sets. Other heroes are stored as dead first and hand
    // over when their animation is done.
    const bool isFirst = client->CurrentHero->TrophyHeroType == TrophyHeroType::A;
    if (isFirst)
        OnPlayDieAnimDone();
    else
        UpdateHeroStatus();
    Halt();
    const Action done = Bind<&PlayerCreature::OnPlayDieAnimDone>(this);
    if (!isFirst) PlayDieAnim(done, done);
    return true;
}

// The result of SetKnockdown is passed on, so a knockdown that is refused lets the next outcomes
// have their turn.
bool PlayerCreature::TryKnockdown() {
    const Maybe<RacingSubSystem> racing = GameSystemManager::Get<RacingSubSystem>();
    if (!racing || !racing->HasRescueChance()) return false;
    Note(*this, Step::KnockedDown);
    return knockdown->SetKnockdown();
}

bool PlayerCreature::TryRechallenge() {
    const Maybe<RacingSubSystem> racing = GameSystemManager::Get<RacingSubSystem>();
    int32_t count = 0;
    // The offer is made once for each creature: finalBossOffer_ leaves NotMade here and isn't set
    // back in these methods. A chance alone isn't enough, as the current room must be the final
    // boss room too.
    if (finalBossOffer_ != Offer::NotMade || !racing || !racing->CanRechanllengeFinalBoss(count)) return false;
    const Maybe<Room> room = GameSystemManager::Get<LevelSubSystem>()->room;
    if (!room || !room->roomTypeDef || room->roomTypeDef->RoomCollection != RoomCollection::FinalBossRoom) return false;
    Note(*this, Step::MayRechallenge);
    BeDying();
    UpdateHeroStatus();
    // Open is what ConfirmRechallengeFinalBossRoom waits for; without it, the player's answer
    // would be ignored.
    finalBossOffer_ = Offer::Open;
    Halt();
    const Action done = Bind<&GameRisingEvent::RisePlayerRechallengeFinalBossDialog>();
    PlayDieAnim(done, done);
    return true;
}

// Shared by TryReturn, FallAgain and ConfirmRechallengeFinalBossRoom, so that they agree on when a
// return is possible. Without a racing subsystem there is no chance.
bool PlayerCreature::HasChanceToReturn() const {
    const Maybe<RacingSubSystem> racing = GameSystemManager::Get<RacingSubSystem>();
    return racing && racing->HasChanceRevivingOrRelaying(nullptr);
}

bool PlayerCreature::TryReturn() {
    if (!HasChanceToReturn()) return false;
    const GameplayLifeDefine* life = GameSystemManager::Get<RacingSubSystem>()->GetLifeDefine();
    Note(*this, Step::MayReturn);
    BeDying();
    UpdateHeroStatus();
    // Others may still be fighting, so the player becomes a ghost without a death animation, and
    // the dialog starts its countdown at once. Alone or in PVP, the dialog is first raised with
    // false, and the countdown waits for OnPlayDieAnimDone.
    if (!IsSinglePlayer() && !RGDataManager::Instance().IsPVP()) {
        Creatures()->SwitchToGhost(client->PlayerIndex);
        TriggerPlayerResurgenceDialogEvent(life, true);
        return true;
    }
    Halt();
    TriggerPlayerResurgenceDialogEvent(life, false);
    const Action done = Bind<&PlayerCreature::OnPlayDieAnimDone>(this);
    PlayDieAnim(done, done);
    return true;
}

void PlayerCreature::OnPlayDieAnimDone() {
    // The player may have answered before the animation ended.
    if (Creatures()->GetPlayerCreature(PlayerIndex()).Get() != this || GameEnvironment::Status() == GameStatus::End)
        return;
    // Keeps the creature alive through a takeover that may replace it.
    const Ref<PlayerCreature> hold = this;
    // In a trophy run a successor goes first. If none can take over, the dialog is raised as in
    // other modes, now with the countdown.
    if (IsTrophyRun() && TrophyTakeOver()) return;
    if (const Maybe<RacingSubSystem> racing = GameSystemManager::Get<RacingSubSystem>())
        TriggerPlayerResurgenceDialogEvent(racing->GetLifeDefine(), true);
}

// Asks the candidates in order and stops at the first successful switch: C tries A and then B,
// while A and B only try each other. The shows are played only after FreeSwitch has succeeded.
bool PlayerCreature::TrophyTakeOver() {
    const auto takeOver = [&](TrophyHeroType type, TrophySwitchType switchType) {
        if (!FreeSwitch(type, switchType, HeroHandOffType::RacingTrophyRelay)) return false;
        GameUtils::PlayTrophyShows(switchType, client->PlayerIndex);
        return true;
    };
    switch (client->CurrentHero->TrophyHeroType) {
    case TrophyHeroType::C:
        return takeOver(TrophyHeroType::A, TrophySwitchType::压轴补救) ||
               takeOver(TrophyHeroType::B, TrophySwitchType::压轴补救);
    case TrophyHeroType::B: return takeOver(TrophyHeroType::A, TrophySwitchType::被迫回场);
    case TrophyHeroType::A:
        // A is benched before the switch, while CurrentHero and the HP still belong to it. Without
        // a living B it stays dying.
        if (client->IsHeroSurvive(TrophyHeroType::B)) ToTheBench();
        return takeOver(TrophyHeroType::B, TrophySwitchType::救场);
    default: return false;
    }
}

// The hero survives and waits for its next turn.
void PlayerCreature::ToTheBench() {
    // Undoes BeDying. The HP is a share of the maximum, so 1000 max HP and a RacingTrophyRevivedHP
    // of 0.3 give 300, written both to the stored hero as a raw value and to the creature.
    state = CharacterState::Fighting;
    const FP life = AffectedProperty().RealMaxHP() * Global::Define()->RacingTrophyRevivedHP;
    client->CurrentHero->Status = HeroStatus::Substitution;
    client->CurrentHero->BattleData.CurHP = life.raw;
    SetCurHP(life, false);
}

// With playAnimDone false the dialog is only raised; with true the countdown begins too. TryReturn
// relies on this to raise it early without using up the player's time.
void PlayerCreature::TriggerPlayerResurgenceDialogEvent(const GameplayLifeDefine* lifeDef, bool playAnimDone) {
    GameRisingEvent::RisePlayerResurgenceDialog(this, lifeDef, playAnimDone);
    if (!playAnimDone) return;
    if (const Maybe<RacingSubSystem> racing = GameSystemManager::Get<RacingSubSystem>())
        racing->BeginResurgenceDialogCountdown(this);
}

void PlayerCreature::ConfirmRechallengeFinalBossRoom(bool rechallenge) {
    if (rechallenge || finalBossOffer_ != Offer::Open) return; // the client restarts the room
    // Declining is final: the state is no longer Open, so a second answer does nothing, and no
    // longer NotMade, so TryRechallenge won't offer again. The player then falls back to the
    // ordinary chance to return, or the game ends.
    finalBossOffer_ = Offer::Declined;
    client->FinalRoomRechallengeCount = 0;
    if (HasChanceToReturn())
        TriggerPlayerResurgenceDialogEvent(GameSystemManager::Get<RacingSubSystem>()->GetLifeDefine(), true);
    else
        End();
}

// Sets the reason to GetDamage, so it is only for deaths in battle. InitiativelyDie calls
// LeaveGame directly to keep its Quit reason.
void PlayerCreature::End() {
    state = CharacterState::Dying;
    const Maybe<LevelSubSystem> level = GameSystemManager::Get<LevelSubSystem>();
    if (level && level->room)
        GameCoreProcessRecorder::RecordAction(LogRecordType::GameEnd, PlayerIndex(), level->room->location.ToVector());
    deadReason_ = PlayerDeadReason::GetDamage;
    LeaveGame();
}

// The death message goes out before the status is set to End.
void PlayerCreature::LeaveGame() {
    Shows::GameShows()->ComplexShows()->StopBgMusic();
    GameSystemManager::SendMessage(GameEventDef::PlayerDieEvent, this);
    GameEnvironment::SetStatus(GameStatus::End);
}

// Ends the game without trying any of the other outcomes. It calls the base OnDie directly, since
// PlayerCreature::OnDie would start the choice of outcomes again.
void PlayerCreature::DieAndEndGame() {
    if (!CanDie()) return;
    for (const SkillSlot slot : WeaponSlots) HideWeapons(slot);
    EnableBehaviorTree(false);
    BattleCreature::OnDie({}, true, {}, 0);
    UpdateHeroStatus();
    End();
    if (IsSinglePlayer()) Creatures()->EnableAllBehaviors(false);
}

// For a player who is already at 0 HP: goes straight to the return dialog, past knockdown and
// rechallenge. The chance is checked first, so the TryReturn at the end is expected to succeed and
// its result isn't needed.
void PlayerCreature::FallAgain() {
    if (!HasChanceToReturn()) return DieAndEndGame();
    if (!CanDie()) return;
    for (const SkillSlot slot : WeaponSlots) HideWeapons(slot);
    EnableBehaviorTree(false);
    EnableTriggers(false);
    Creatures()->EnableAllBehaviors(false);
    TryReturn();
}

void PlayerCreature::InitiativelyDie(const FPVector3& fromDir, bool deadShows, const HurtingReason& reason) {
    // Quitting takes effect once; a second call would add the extra score again.
    if (deadReason_ == PlayerDeadReason::Quit) return;
    GameCoreProcessRecorder::RecordAction(LogRecordType::InitialtiveDie, PlayerIndex());
    client->Inventory.UpdateScoreWithExtra();
    // Saved before the base OnDie, which may change the HP.
    savedCurHP_ = BaseProperty()->CurHP();
    BattleCreature::OnDie(fromDir, deadShows, reason, 0);
    deadReason_ = PlayerDeadReason::Quit;
    for (const SkillSlot slot : WeaponSlots) HideWeapons(slot);
    EnableBehaviorTree(false);
    LeaveGame();
    if (IsSinglePlayer()) Creatures()->EnableAllBehaviors(false);
    PlayLastPose();
}

void PlayerCreature::PlayLastPose() {
    CancelDieAnim();
    const std::string_view pose = externalCfg->DieAnimation1;
    // Without a config or a matching clip, the pose plays at speed 1.
    const Maybe<const AnimationClipInfo> clip = animationCfg ? animationCfg->GetClipInfoByState(pose) : nullptr;
    if (doll) doll->AnimPlayAction(pose, clip ? FP(clip->stateSpeed) : FP(1), 0);
}

void PlayerCreature::Resurgence(float lifeRate) {
    state = CharacterState::Fighting;
    CancelDieAnim();
    doll->AnimSetDefaultState();
    // The HP is set to 1 and the rest is healed: with 1000 max HP and a rate of 0.3, that is 1
    // plus a heal of 299. A rate of 0 leaves the player with 1 HP, never 0. This must happen
    // before UpdateHeroStatus, which would store a hero at 0 HP as dead.
    const FP life = BaseProperty()->RealMaxHP() * lifeRate;
    SetCurHP(1, false);
    if (life > 1) GetHeal(life - 1, false);
    ShowWeapons(SkillSlot::Attack);
    UpdateHeroStatus();
    EnableTriggers(true);
    Creatures()->EnableAllBehaviors(true);
    GameSystemManager::Get<LevelSubSystem>()->room->SetAtEntrancePos(transform);
    GameSystemManager::SendMessage(GameEventDef::OnPlayerResurgence, this);
}

} // namespace battle
