// The client's queries about the rules of play modes. Without a battle, no rule is active.
#pragma once

#include "base/Object.h"
#include "base/math/FP.h"
#include "battle/levels/BeatResult.h"
#include "battle/levels/ScoreStructure.h"

#include <string>

namespace config {
enum class Gameplay : int32_t;
struct GameplayScoreDefine;
} // namespace config

namespace battle {

class RacingFacade {
public:
    bool IsFastMode(FP& multiple) const;
    float GetCameraFadeTime() const;
    bool IsFixedCameraDistance(FP& scale) const;
    bool IsBulletTimeAndFramePauseDisabled() const;
    bool IsAutoCombat() const;
    bool HasModeEnabled(Gameplay gameplay) const;

    bool CanRechanllengeFinalBoss() const;
    bool IsCurrentLastBossRoom() const;
    int32_t GetBossFloorIndex() const; // -1 without a battle
    FP GetTotalBossScore() const;
    FP GetRacingCountdown() const;
    FP GetTimeLimitCountdown() const;
    FP GetTimeLimitDuration() const;
    Maybe<const GameplayScoreDefine> GetScoreDefine() const;
    ScoreStructure GetScoreStructure() const;

    bool IsBeatMode() const;
    BeatResult GetBeatResult() const;
    FP GetBeatTimer() const;
    FP GetBeatCountdown() const;
    std::string GetBeatBGM() const;
};

} // namespace battle
