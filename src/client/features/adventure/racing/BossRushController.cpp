/*
 * Works out how far the player may raise the challenge of a boss rush level, and whether that
 * level can be mopped up. BossRushScoreChallenge gives the pressure limits of a level, and
 * LevelChallenge turns such a limit into a challenge level. One limit counts the rows whose
 * conditions are met, the other ignores the conditions. A reply with the race's state is passed on
 * to InitWithRsp.
 */
#include "client/features/adventure/racing/BossRushController.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/progress/unlocks/LockGate.h"
#include "client/services/NamedSteps.h"
#include "config/records/BossRushScoreChallengeDefine.h"
#include "config/records/GlobalDefine.h"
#include "config/records/LevelChallengeDefine.h"
#include "config/records/LevelDefine.h"
#include "protocol/Request.h"

#include <algorithm>

namespace client {

CONTROLLER(BossRushController)

NAMED_STEP_WITH(BossRushController, InitWithRsp, protocol::GetRacingInfoS2C) {
    BossRushController::Instance().InitWithRsp(data);
}

namespace {

// The highest pressure within the limit wins; of equal ones, the highest level. 0 if there is none.
int32_t ChallengeLevelWithin(int32_t levelID, int32_t maxPP) {
    const int32_t challengeID =
        AdventureController::Instance().GetLevelData(levelID)->LevelDefine().LevelChallengeID.Get(0);
    int32_t bestPP = 0;
    int32_t bestLevel = 0;
    // Pairs compare pressure first and level second. With the rows (10, 1), (20, 2), (20, 3), (30,
    // 4) as (PP, Level) and maxPP 25, the result is 3.
    for (const config::LevelChallengeDefine& row : battle::ConfigData().LevelChallenge)
        if (row.ID == challengeID && row.PP > 0 && row.PP <= maxPP &&
            std::pair(row.PP, row.Level) > std::pair(bestPP, bestLevel)) {
            bestPP = row.PP;
            bestLevel = row.Level;
        }
    return bestLevel;
}

} // namespace

// The mop-up costs are given as addresses, so their values aren't read while the controller is
// being built.
BossRushController::BossRushController()
    : BaseRacingController({.PlayMode = config::PlayMode::BossRush,
                            .MopUpCostGoodsTypes = &config::GlobalDefine::BossRushMopUpCostType,
                            .MopUpCostIDList = &config::GlobalDefine::BossRushMopUpCostID,
                            .MopUpCostNumList = &config::GlobalDefine::BossRushMopUpCostNum,
                            .HighestScoreCondition = config::UnlockConditionType::BossRushHighestScoreNeed,
                            .OutputIncrease = config::Privilege::BossRushOutputIncrease,
                            .GoalRewardIncrease = config::Privilege::BossRushGoleRewardIncrease,
                            .RankType = config::PublicRankType::BossRush}) {}

// Rows are judged one by one: an open row counts even if one with a lower PPmax is still closed.
// The result is 0 when no row is open.
int32_t BossRushController::GetUnlockChallengePPMax(int32_t levelID) const {
    int32_t highest = 0;
    for (const config::BossRushScoreChallengeDefine& row : battle::ConfigData().BossRushScoreChallenge)
        if (row.LevelID == levelID && row.PPmax > highest && LockGate::Of(row).IsOpen()) highest = row.PPmax;
    return highest;
}

int32_t BossRushController::GetUnlockChallengeLevelMax(int32_t levelID) const {
    // A level outside this race ends here with 0, before its level data is looked up.
    if (std::ranges::none_of(AllRacingLevels(), [&](const auto* level) { return level->ID == levelID; })) {
        GAME_WARNING("查询的LevelID{0}不属于BossRush玩法", levelID);
        return 0;
    }
    const int32_t maxPP = GetUnlockChallengePPMax(levelID);
    const int32_t challengeID =
        AdventureController::Instance().GetLevelData(levelID)->LevelDefine().LevelChallengeID.Get(0);
    int32_t highest = 0;
    // With no open row maxPP is 0, and without this test rows of pressure 0 would still count.
    if (maxPP > 0)
        for (const config::LevelChallengeDefine& row : battle::ConfigData().LevelChallenge)
            if (row.ID == challengeID && row.PP <= maxPP) highest = std::max(highest, row.Level);
    return highest;
}

int32_t BossRushController::GetBossRushChallengeLevelMax(int32_t levelID) const {
    const auto level = battle::ConfigData().GetLevelByID(levelID);
    if (!level || level->PlayMode != config::PlayMode::BossRush) {
        GAME_WARNING("非BossRush类型关卡！");
        return 0;
    }
    // Conditions aren't checked here, unlike in GetUnlockChallengePPMax. With no row for the
    // level, the limit stays 0 and ChallengeLevelWithin returns 0.
    int32_t highest = 0;
    for (const config::BossRushScoreChallengeDefine& row : battle::ConfigData().BossRushScoreChallenge)
        if (row.LevelID == levelID) highest = std::max(highest, row.PPmax);
    return ChallengeLevelWithin(levelID, highest);
}

// The answer depends on the challenge level chosen now: with PassedMaxPP 3, a choice of 3 allows
// it and a choice of 4 doesn't.
bool BossRushController::MopUpEnable(int32_t levelID) {
    const Ref<LevelData> level = AdventureController::Instance().GetLevelData(levelID);
    return level->IsUnlocked() && level->IsPassed && level->PassedMaxPP >= GetChallengeItemData(levelID).Level;
}

} // namespace client
