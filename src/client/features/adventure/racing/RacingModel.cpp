/*
 * Holds the player's state in each race, fills it from the server's reply and keeps the chosen
 * levels in the player's archive. Both models share one archive entry for challenge levels, so a
 * save has to merge with what is stored.
 */
#include "client/features/adventure/racing/RacingModel.h"

#include "client/features/adventure/racing/RacingEvents.h"
#include "client/features/items/stuff/StuffTranslator.h"
#include "framework/event/EventDispatcher.h"
#include "protocol/Request.h"

namespace client {

MODEL(RacingModel)
MODEL(BossRushModel)

namespace {

constexpr std::string_view ChallengeLabel = "LevelIDToChallengeLvDic"; // of both races

} // namespace

void BaseRacingModel::SetFreeMopUpRemaining(int32_t count) {
    // The new count is in place before the event is raised, so listeners can read it. An unchanged
    // count raises nothing.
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
    // Set directly, so a reply doesn't raise FreeMopUpRemainingChanged.
    freeMopUpRemaining_ = info.FreeMopUpRemaining;
    // The server hands each award over once, so those of an earlier reply stay until they are shown.
    const StuffData::Stuffs awards = StuffTranslator::ToGamePlay(info.Awards);
    AcrossDayAwards.insert(AcrossDayAwards.end(), awards.begin(), awards.end());
}

void BaseRacingModel::SetChallengeLevel(int32_t levelID, int32_t challengeLevel, int32_t maxLevel) {
    // With maxLevel 5, a choice of 6 or -1 becomes 0, not 5.
    const int32_t valid = challengeLevel < 0 || challengeLevel > maxLevel ? 0 : challengeLevel;
    // A first choice of 0 still gets stored, because the level isn't known yet.
    if (const int32_t* known = LevelIDToChallengeLvDic.Find(levelID); known && *known == valid) return;
    LevelIDToChallengeLvDic[levelID] = valid;
    // Saving the model's own map instead would drop the entries of the other race.
    OrderedMap<int32_t, int32_t> stored;
    Archive::LoadObject(stored, ArchiveTableName::PlayerData, ChallengeLabel, ArchiveType::Player);
    stored[levelID] = valid;
    Archive::SaveObject(stored, ArchiveTableName::PlayerData, ChallengeLabel, ArchiveType::Player, true);
}

void BaseRacingModel::ArchiveFields(ArchiveWalk& walk) {
    walk.Value(selectedLevel_, selectedLevelLabel_, ArchiveTableName::PlayerData, ArchiveType::Player);
    // SetChallengeLevel has saved the rest, and kept the levels of the other race.
    if (ArchiveManager::Mode == LoadSaveMode::Loading)
        walk.Object(LevelIDToChallengeLvDic, ChallengeLabel, ArchiveTableName::PlayerData, ArchiveType::Player);
}

void BaseRacingModel::Reset() {
    MaxScoreToday = MaxScore = RacingGrade = HistoryMaxRacingGrade = Round = 0;
    AcrossDayAwards.clear();
    GradeIDToMaxRewardGained.clear();
    MinTaskIdxToGained.clear();
    LevelIDToChallengeLvDic.clear();
    freeMopUpRemaining_ = 0;
}

// The base leaves selectedLevel_ as it is; boss rush also clears it, in memory only.
void BossRushModel::Reset() {
    BaseRacingModel::Reset();
    selectedLevel_ = 0;
}

} // namespace client
