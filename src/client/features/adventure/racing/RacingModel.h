// The player's state in one of the two score races, racing and boss rush.
#pragma once

#include "base/OrderedMap.h"
#include "client/Names.h"
#include "client/archive/Archive.h"
#include "client/features/items/stuff/StuffData.h"
#include "config/enums/PlayMode.h"
#include "framework/mvc/BaseModel.h"

namespace protocol {
struct GetRacingInfoS2C;
}

namespace client {

class BaseRacingModel : public BaseModel, public IExposable {
public:
    int32_t MaxScoreToday = 0;
    int32_t MaxScore = 0;
    int32_t RacingGrade = 1;
    int32_t HistoryMaxRacingGrade = 1;
    int32_t Round = 0;                                    // from 1; selects the modes of the racing levels
    StuffData::Stuffs AcrossDayAwards;                    // earned on an earlier day, and not yet shown or stored
    OrderedMap<int32_t, bool> GradeIDToMaxRewardGained;   // by grade
    OrderedMap<int32_t, bool> MinTaskIdxToGained;         // by the index of the current grade's daily task
    OrderedMap<int32_t, int32_t> LevelIDToChallengeLvDic; // the challenge level that the player chose

    int32_t FreeMopUpRemaining() const { return freeMopUpRemaining_; }
    // Raises EventDef::FreeMopUpRemainingChanged.
    void SetFreeMopUpRemaining(int32_t count);
    // The level that the mode's screen showed last.
    int32_t SelectedLevel() const { return selectedLevel_; }
    void SetSelectedLevel(int32_t levelID);

    void InitWithRSP(const protocol::GetRacingInfoS2C& info);
    // A level that is out of range becomes 0.
    void SetChallengeLevel(int32_t levelID, int32_t challengeLevel, int32_t maxLevel);
    void Reset() override;
    void ArchiveFields(ArchiveWalk& walk) override;

protected:
    BaseRacingModel(config::PlayMode playMode, std::string_view selectedLevelLabel)
        : playMode_(playMode), selectedLevelLabel_(selectedLevelLabel) {}

    int32_t selectedLevel_ = 0;

private:
    const config::PlayMode playMode_;
    const std::string_view selectedLevelLabel_; // in the archive
    int32_t freeMopUpRemaining_ = 0;
};

class RacingModel final : public BaseRacingModel {
public:
    RacingModel() : BaseRacingModel(config::PlayMode::Racing, "_racingSelectedLevel") {}
};

class BossRushModel final : public BaseRacingModel {
public:
    BossRushModel() : BaseRacingModel(config::PlayMode::BossRush, "_bossRushSelectedLevel") {}
    void Reset() override;
};

} // namespace client
