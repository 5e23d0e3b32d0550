// Modes that only store a setting for other code.
#pragma once

#include "battle/levels/modes/RacingModeBase.h"

namespace config {
enum class Quality : int32_t;
struct GameplayMonsterDropPerformDefine;
} // namespace config

namespace battle {

class FastMode final : public RacingModeBase {
public:
    static constexpr config::Gameplay Gameplay = config::Gameplay::Fast;
    const FP multiple;
    // The id is the multiple itself: 2 gives 2.
    explicit FastMode(int32_t id) : RacingModeBase(Gameplay), multiple(id) {}
};

class FixedCameraDistanceMode final : public RacingModeBase {
public:
    static constexpr config::Gameplay Gameplay = config::Gameplay::FixedCameraDistance;
    const FP scale;
    // The id is a percentage, so 80 gives 0.8. The divisor must stay a floating-point number,
    // because an integer division would turn 80 into 0.
    explicit FixedCameraDistanceMode(int32_t id) : RacingModeBase(Gameplay), scale(id / 100.0) {}
};

// Holds no value besides its gameplay type, so its presence is the whole setting.
class FinalBossRoomRechallengeMode final : public RacingModeBase {
public:
    static constexpr config::Gameplay Gameplay = config::Gameplay::FinalRoomRetryRule;
    FinalBossRoomRechallengeMode() : RacingModeBase(Gameplay) {}
};

class DisableBulletTimeAndFramePauseMode final : public RacingModeBase {
public:
    static constexpr config::Gameplay Gameplay = config::Gameplay::DisableBulletTimeAndFramePause;
    DisableBulletTimeAndFramePauseMode() : RacingModeBase(Gameplay) {}
};

// Keeps a reference to its record, which must therefore outlive the mode.
class MonsterDropPerformMode final : public RacingModeBase {
public:
    static constexpr config::Gameplay Gameplay = config::Gameplay::MonsterDropPerform;
    const GameplayMonsterDropPerformDefine& define;
    explicit MonsterDropPerformMode(const GameplayMonsterDropPerformDefine& define)
        : RacingModeBase(Gameplay), define(define) {}

    // BuffID and Quality in the record must have the same order, because the position found in one
    // is used to read the other.
    int32_t GetBuffID(Quality quality) const;
};

} // namespace battle
