/*
 * Runs a race in two phases, separated by chargeDone. First, OnTick counts racingTimer down in
 * battle rooms while OnEnemyDying adds the cost of kills to racingCounter_. CheckKillTime ends
 * this phase and turns the counter into the boss's difficulty, affix and score. After that,
 * OnRoomLoaded scales the score for the room's bosses, OnTick lowers it during the last boss
 * fight, and PayExtraBossScore pays what is left when no boss is alive.
 */
#include "battle/levels/modes/RaceMode.h"

#include "base/Logger.h"
#include "battle/combat/AffixeTable.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/MonsterCreature.h"
#include "battle/creatures/TriggerSourceType.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/modes/ModeUtility.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameEvents.h"
#include "battle/shell/GameRisingEvent.h"
#include "config/enums/Attribute.h"
#include "config/enums/MonsterRank.h"
#include "config/records/GameplayRacingDefine.h"
#include "config/records/RoleDefine.h"

namespace battle {

RaceMode::RaceMode(const GameplayRacingDefine& define)
    : RacingModeBase(Gameplay), racingTimer(define.KillTime), define_(define) {}

void RaceMode::OnTick(FP deltaTime) {
    if (!room_ || !ModeUtility::IsAnyPlayerFighting()) return;
    const GameStatus status = GameEnvironment::Status();
    if (!chargeDone && room_->IsCurrentRoomBattle()) {
        if (status >= GameStatus::StartEvent && status <= GameStatus::Cleared && ModeUtility::DoesTimeRun(*room_))
            UpdateCountdown(deltaTime);
        return;
    }
    if (status != GameStatus::Battle || !room_->IsCurrentLastBossRoom() || stopExtraBossScoreTimer_) return;
    extraBossScoreTimer_ += deltaTime;
    // The timer starts at -3, so the score doesn't drop in the first 3 seconds. After that, 2 live
    // bosses, a deduction of 2 and a deltaTime of 0.5 take off 2 points, but never below 0.
    if (extraBossScoreTimer_ > 0)
        extraBossScore =
            std::max(FP(0), extraBossScore - deltaTime * bossDeduction_ * room_->roomSpawning->liveBossCount);
}

void RaceMode::UpdateCountdown(FP deltaTime) {
    // The cues are checked before time is subtracted, and flags_ lets each one through once. With
    // a KillTime of 60, the second is due below 30 and the third from 10 downwards.
    const struct {
        RacingEvent event;
        bool isDue;
    } cues[] = {{RacingEvent::BeginTimer, true},
                {RacingEvent::CountdownHalfPassed, racingTimer < define_.KillTime * FP(0.5)},
                {RacingEvent::CountdownRemainsTen, racingTimer <= 10}};
    for (const auto& cue : cues) {
        const auto flag = static_cast<int32_t>(cue.event);
        if (!cue.isDue || flags_.Get(flag) == Bit::One) continue;
        flags_.Set(flag, Bit::One);
        ModeUtility::Rise(cue.event);
    }
    racingTimer -= deltaTime;
    if (racingTimer > 0 || chargeDone) return;
    // The boss is charged before EndTimer is raised, so whoever handles that event finds
    // chargeDone set and the score determined.
    CheckKillTime(true);
    ModeUtility::Rise(RacingEvent::EndTimer);
}

void RaceMode::CheckKillTime(bool clear) {
    LevelSubSystem& level = ModeUtility::Level();
    // Set before the room is cleaned below, so that an OnRoomCleaned call on this mode doesn't
    // charge the boss again.
    chargeDone = true;
    int32_t bossDifficulty = 0;
    // Takes the first threshold reached, searching from the end, so BossCharger must be in
    // ascending order. With thresholds 50, 100 and 250, a counter of 180 selects index 1. A
    // counter below 50 selects none, and difficulty and affix stay 0.
    for (int32_t i = define_.BossCharger.Count() - 1; i >= 0; i--) {
        if (racingCounter_ < define_.BossCharger[i]) continue;
        bossDifficulty = define_.BossDifficulty.Get(i);
        bossAffixe_ = define_.BossAffix.Get(i);
        bossScore = extraBossScore = define_.BossScore.Get(i);
        // Uses the same rates as the score in OnRoomLoaded, so a bonus doesn't change how long the
        // score lasts: 1000 points at 10 per second last 100 seconds, and so do 2000 at 20.
        bossDeduction_ = FP(define_.BossDeduction.Get(i)) * ModeUtility::PlayerRate(Attribute::BossKillScoreRate) *
                         level.ScoreRate * ModeUtility::PlayerRate(Attribute::RoleScoreRate);
        break;
    }
    if (clear) {
        ModeUtility::Creatures().KillAllMonsters(1 << static_cast<int32_t>(CreatureFlag::ForbidDrop));
        // A room whose status has already reached ClearEvent isn't cleaned a second time.
        if (GameEnvironment::Status() < GameStatus::ClearEvent) {
            GameRisingEvent::RiseGatherDropped(false);
            level.OnRoomCleaned(false);
        }
    }
    level.SetLastFloorToNext(bossDifficulty);
    bossFloorIndex = level.room->location.mainPathFloorIndex + 1;
    if (level.room->IsGateShowing()) level.room->ShowGate(true);
    GAME_LOG("[Race] fill boss room. counter:{0} bossDifficulty:{1} bossAffixe:{2} bossScore:{3}", racingCounter_,
             bossDifficulty, bossAffixe_, bossScore);
}

void RaceMode::OnRoomCleaned(Room* room, bool) {
    const auto floors = static_cast<int32_t>(ModeUtility::Level().Mode->FloorList.size());
    // With 10 floors this is index 8, the one before the last. Players who clear it in time have
    // the boss charged with what they have collected; the room is already clean, hence false.
    if (!chargeDone && room->location.mainPathFloorIndex + 2 == floors) CheckKillTime(false);
}

void RaceMode::OnRoomLoaded(Room* room, bool) {
    room_ = Ref<Room>(room);
    stopExtraBossScoreTimer_ = false;
    if (!chargeDone) return;
    const int32_t bossCount = room->GetHowManyBossWillBeCreated();
    // A score of 500 with 2 bosses and a combined rate of 1.2 becomes 1200.
    bossScore = bossScore * bossCount * ModeUtility::PlayerRate(Attribute::BossKillScoreRate) *
                ModeUtility::Level().ScoreRate * ModeUtility::PlayerRate(Attribute::RoleScoreRate);
    extraBossScore = bossScore;
    GAME_LOG("[Race] recount bossScore bossCount:{0} recountedScore:{1}", bossCount, bossScore);
}

void RaceMode::OnMonsterSpawnedEvent(MonsterCreature* monster) {
    if (!room_ || !room_->charged || bossAffixe_ == 0 || monster->externalCfg->Rank != MonsterRank::Boss) return;
    GAME_LOG("[Race] attach affixe:{0} to boss.", bossAffixe_);
    monster->affixeTable->AttachAffixe(TriggerSourceType::GameplayRacing, 0, bossAffixe_, true);
}

void RaceMode::OnEnemyDying(BattleCreature* monster, int32_t) {
    if (monster->HasAttribute(CreatureFlag::ForbidDrop)) return;
    const MonsterRank rank = monster->externalCfg->Rank;
    // liveBossCount must already exclude the dying boss here, or the last one wouldn't trigger the
    // payment.
    if (room_ && room_->charged && rank == MonsterRank::Boss && room_->roomSpawning->liveBossCount == 0)
        PayExtraBossScore();
    if (rank != MonsterRank::Minion) racingCounter_ += monster->externalCfg->CostValue;
}

void RaceMode::PayExtraBossScore() {
    // Comes before the return, so the deduction stops even if no score is left.
    stopExtraBossScoreTimer_ = true;
    if (extraBossScore == 0) return;
    RGDataManager::Instance().AddToken(Token::Score, extraBossScore, true);
    RGDataManager::Instance().AddToken(Token::ScoreBoss, extraBossScore, true);
    // The level's ScoreRate stays included: 1200 points with player rates of 1.2 and 1 give 1000.
    extraBossScoreBase = extraBossScore / (ModeUtility::PlayerRate(Attribute::BossKillScoreRate) *
                                           ModeUtility::PlayerRate(Attribute::RoleScoreRate));
    GAME_LOG("[Race] kill boss extra score:{0}", extraBossScore);
}

} // namespace battle
