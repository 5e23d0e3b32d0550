#include "battle/shell/RacingFacade.h"

#include "base/NotBuilt.h"

namespace battle {

bool RacingFacade::IsFastMode(FP& multiple) const {
    multiple = 1;
    return NotBuilt("RacingSubSystem.IsFastMode");
}

float RacingFacade::GetCameraFadeTime() const {
    NotBuilt("RacingSubSystem.IsFastMode");
    return 1;
}

bool RacingFacade::IsFixedCameraDistance(FP& scale) const {
    scale = 1;
    return NotBuilt("RacingSubSystem.IsFixedCameraDistance");
}

bool RacingFacade::IsBulletTimeAndFramePauseDisabled() const {
    return NotBuilt("RacingSubSystem.IsBulletTimeAndFramePauseDisabled");
}

bool RacingFacade::IsAutoCombat() const {
    return NotBuilt("RacingSubSystem.IsAutoCombat");
}

bool RacingFacade::HasModeEnabled(Gameplay) const {
    return NotBuilt("RacingSubSystem.HasModeEnabled");
}

bool RacingFacade::CanRechanllengeFinalBoss() const {
    return NotBuilt("RacingSubSystem.CanRechanllengeFinalBoss");
}

bool RacingFacade::IsCurrentLastBossRoom() const {
    return NotBuilt("RacingSubSystem.IsCurrentLastBossRoom");
}

int32_t RacingFacade::GetBossFloorIndex() const {
    NotBuilt("RacingSubSystem.GetBossFloorIndex");
    return -1;
}

FP RacingFacade::GetTotalBossScore() const {
    return NotBuilt("RacingSubSystem.GetTotalBossScore");
}

FP RacingFacade::GetRacingCountdown() const {
    return NotBuilt("RacingSubSystem.GetRacingCountdown");
}

FP RacingFacade::GetTimeLimitCountdown() const {
    return NotBuilt("RacingSubSystem.GetTimeLimitCountdown");
}

FP RacingFacade::GetTimeLimitDuration() const {
    return NotBuilt("RacingSubSystem.GetTimeLimitDuration");
}

Maybe<const GameplayScoreDefine> RacingFacade::GetScoreDefine() const {
    return NotBuilt("RacingSubSystem.GetScoreDefine");
}

ScoreStructure RacingFacade::GetScoreStructure() const {
    return NotBuilt("RacingSubSystem.GetScoreStructure");
}

bool RacingFacade::IsBeatMode() const {
    return NotBuilt("RacingSubSystem.IsBeatMode");
}

BeatResult RacingFacade::GetBeatResult() const {
    return NotBuilt("RacingSubSystem.GetBeatResult");
}

FP RacingFacade::GetBeatTimer() const {
    return NotBuilt("RacingSubSystem.GetBeatTimer");
}

FP RacingFacade::GetBeatCountdown() const {
    return NotBuilt("RacingSubSystem.GetBeatCountdown");
}

std::string RacingFacade::GetBeatBGM() const {
    return NotBuilt("RacingSubSystem.GetBeatBGM");
}

} // namespace battle
