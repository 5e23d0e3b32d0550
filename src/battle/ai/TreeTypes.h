// What the properties of tree nodes choose from, and the signals that trees wait for.
#pragma once

#include "base/Enum.h"
#include "battle/Names.h"

namespace config {
enum class BeatCommand : int32_t;
}

namespace battle {

enum class BeatOccasion : int32_t;

// How a creature turns while it walks.
enum class RotateType : int32_t { LookForward, LookAtTarget, None };
BASE_ENUM(RotateType, LookForward, LookAtTarget, None)

enum class MoveAnimType : int32_t { Walk, Run, None, Custom };
BASE_ENUM(MoveAnimType, Walk, Run, None, Custom)

// What a spark tells its tree.
enum class SparkEvent : int32_t { HitWall, HitCreature };
BASE_ENUM(SparkEvent, HitWall, HitCreature)

// What a story tells its trees.
enum class GuideEvent : int32_t {
    ClearnedWave,
    PlayerAttack,
    PlayerSmash,
    PlayerSpecial,
    PlayerDodge,
    PlayerBeCollected,
};
BASE_ENUM(GuideEvent, ClearnedWave, PlayerAttack, PlayerSmash, PlayerSpecial, PlayerDodge, PlayerBeCollected)

// The music's signals, to those who play along.
struct ReceivedBeatFeedbackSignal {
    int32_t beatID = 0;
    BeatCommand cmd{};
    BeatOccasion occasion{};
    bool operator==(const ReceivedBeatFeedbackSignal&) const = default;
};
struct ReceivedBeatSignal {
    int32_t beatID = 0;
    bool operator==(const ReceivedBeatSignal&) const = default;
};
struct ReceivedBeatCommandSignal {
    BeatCommand cmd{};
    bool operator==(const ReceivedBeatCommandSignal&) const = default;
};

} // namespace battle
