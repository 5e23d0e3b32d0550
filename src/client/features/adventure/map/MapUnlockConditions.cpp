// What unlock conditions ask about levels and races.
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/LevelData.h"
#include "client/features/adventure/pointsrace/PointsRaceController.h"
#include "client/features/adventure/racing/BossRushController.h"
#include "client/features/adventure/racing/RacingController.h"
#include "client/features/progress/unlocks/UnlockConditions.h"
#include "config/records/UnlockCondition.h"

namespace client {

namespace {

// Evaluates unlock conditions on levels and races by comparing the fields of the configured
// condition c with the live state of the controllers. Nothing is cached, so each evaluation sees
// the progress of that moment. The thresholds are inclusive: a required score of 500 is met by
// exactly 500.
Ref<LevelData> LevelOf(const config::UnlockCondition& c) {
    return AdventureController::Instance().GetLevelData(c.LevelID);
}

} // namespace

UNLOCK_CONDITION(PassLevel) {
    return AdventureController::Instance().IsLevelPassed(c.LevelID);
}
UNLOCK_CONDITION(UnlockLevel) {
    return AdventureController::Instance().IsUnlocked(c.LevelID);
}
UNLOCK_CONDITION(IntoLevel) {
    // TrueORNo picks the direction. With true the level must have progress above 0; with false the
    // condition holds only while progress is 0, which includes a locked level.
    return (LevelOf(c)->GetLevelProgress() > 0) == c.TrueORNo;
}
UNLOCK_CONDITION(ReachLevelProgress) {
    // Progress counts floors from 1 and is 0 for a locked level, so a LevelProgress of 3 holds
    // from the third floor on.
    return LevelOf(c)->GetForemostProgress() >= c.LevelProgress;
}
UNLOCK_CONDITION(PassBossRushGrade) {
    return BossRushController::Instance().IsRacingGradePassed(c.BossRushGradeID);
}
UNLOCK_CONDITION(PassRacingGrade) {
    return RacingController::Instance().IsRacingGradePassed(c.RacingGradeID);
}
UNLOCK_CONDITION(BossRushHighestScoreNeed) {
    return BossRushController::Instance().MaxScore() >= c.BossRushHighestScore;
}
UNLOCK_CONDITION(RacingHighestScoreNeed) {
    return RacingController::Instance().MaxScore() >= c.RacingHighestScore;
}
UNLOCK_CONDITION(TrophyHighestScoreNeed) {
    return PointsRaceController::Instance().HistoryMaxScore() >= c.TrophyHighestScore;
}
UNLOCK_CONDITION(RacingTrophyNeed) {
    // Compares a number of rewarded trophies, not a score as the conditions above do.
    return PointsRaceController::Instance().RewardedTrophyNum() >= c.RacingTrophy;
}

} // namespace client
