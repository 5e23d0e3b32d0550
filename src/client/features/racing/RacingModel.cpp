/*
 * Holds the player's racing progress: scores, grades, claimed rewards, and the chosen levels. A
 * server reply fills it through InitWithRSP, while the setters record local changes and save the
 * level choices to the player's archive.
 */
#include "client/features/racing/RacingModel.h"

#include "client/archive/Archive.h"
#include "client/features/items/StuffTranslator.h"
#include "framework/event/EventDef.h"
#include "framework/event/EventDispatcher.h"
#include "protocol/Request.h"

namespace client {

MODEL(RacingModel)
MODEL(BossRushModel)

void BaseRacingModel::SetFreeMopUpRemaining(int32_t count) {
    // The exchange stores the new count and returns the old one, so going from 3 to 2 raises the
    // event and setting 3 again does not.
    if (std::exchange(freeMopUpRemaining_, count) != count)
        EventDispatcher::TriggerEvent(EventDef::FreeMopUpRemainingChanged, playMode_);
}

void BaseRacingModel::SetSelectedLevel(int32_t levelID) {
    selectedLevel_ = levelID;
    Archive::SaveValue(levelID, ArchiveTableName::PlayerData, selectedLevelLabel_, ArchiveType::Player);
}

void BaseRacingModel::InitWithRSP(const protocol::GetRacingInfoS2C& info) {
    MaxScore = info.MaxScore;
    MaxScoreToday = info.MaxScoreToday;
    RacingGrade = info.Grade;
    HistoryMaxRacingGrade = info.MaxGrade;
    Round = info.Mode;
    GradeIDToMaxRewardGained = info.GradeReward;
    MinTaskIdxToGained = info.DailyReward;
    // Written directly, so loading a reply raises no FreeMopUpRemainingChanged.
    freeMopUpRemaining_ = info.FreeMopUpRemaining;
    // The server hands each award over once, so those of an earlier reply stay until they are shown.
    const StuffData::Stuffs awards = StuffTranslator::ToGamePlay(info.Awards);
    AcrossDayAwards.insert(AcrossDayAwards.end(), awards.begin(), awards.end());
}

void BaseRacingModel::SetChallengeLevel(int32_t levelID, int32_t challengeLevel, int32_t maxLevel) {
    // With a maxLevel of 5, 5 is kept, while 6 and -1 both become 0.
    LevelIDToChallengeLvDic[levelID] = challengeLevel < 0 || challengeLevel > maxLevel ? 0 : challengeLevel;
    Archive::SaveObject(LevelIDToChallengeLvDic, ArchiveTableName::PlayerData, "LevelIDToChallengeLvDic",
                        ArchiveType::Player, true);
}

// Clears memory only; the archive and selectedLevel_ are left as they are.
void BaseRacingModel::Reset() {
    MaxScoreToday = MaxScore = RacingGrade = HistoryMaxRacingGrade = Round = 0;
    AcrossDayAwards.clear();
    GradeIDToMaxRewardGained.clear();
    MinTaskIdxToGained.clear();
    LevelIDToChallengeLvDic.clear();
    freeMopUpRemaining_ = 0;
}

void BossRushModel::Reset() {
    BaseRacingModel::Reset();
    selectedLevel_ = 0;
}

} // namespace client
