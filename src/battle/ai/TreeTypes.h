// Enumerations for the properties of tree nodes, and the signals that trees wait for.
#pragma once

#include "base/Enum.h"
#include "battle/Names.h"

namespace config {
// The fixed underlying type makes this declaration a complete type, so the signal structs below
// can store and compare the enum by value without its enumerators. The type given here has to
// match the one in the definition.
enum class BeatCommand : int32_t;
}

namespace battle {

enum class BeatOccasion : int32_t;

// How a creature turns while it walks.
enum class RotateType : int32_t { LookForward, LookAtTarget, None };
// The enumerators are listed a second time here, so adding, renaming or removing one means
// changing both lists. The same holds for each pair below.
BASE_ENUM(RotateType, LookForward, LookAtTarget, None)

enum class MoveAnimType : int32_t { Walk, Run, None, Custom };
BASE_ENUM(MoveAnimType, Walk, Run, None, Custom)

// How a node's distance is given.
enum class DistanceValueType : int32_t { Input, Attack, Weapon };
BASE_ENUM(DistanceValueType, Input, Attack, Weapon)

enum class BuffTargetType : int32_t { Self, OwnSides, Oppsites };
// The buff nodes treat Self apart and act on their own creature; the other two values are handed
// to CreaturesOf together with a role id.
BASE_ENUM(BuffTargetType, Self, OwnSides, Oppsites)

enum class FindPointTactic : int32_t { None, NotBlocked, NotBlockedAndNearest };
BASE_ENUM(FindPointTactic, None, NotBlocked, NotBlockedAndNearest)

enum class HeadingType : int32_t { Target, Fixed };
BASE_ENUM(HeadingType, Target, Fixed)

enum class UseSkillType : int32_t { Attack, Smash, Special, Dodge };
BASE_ENUM(UseSkillType, Attack, Smash, Special, Dodge)

enum class EndSkillType : int32_t { OnlyEndBehavior, EndAll };
BASE_ENUM(EndSkillType, OnlyEndBehavior, EndAll)

enum class UseEffectTarget : int32_t { Self, LastFound };
BASE_ENUM(UseEffectTarget, Self, LastFound)

enum class EffectBornPos : int32_t { OwnerPos };
BASE_ENUM(EffectBornPos, OwnerPos)

enum class VariableType : int32_t { Variable, Const };
BASE_ENUM(VariableType, Variable, Const)

enum class VariableOp : int32_t { Plus, Minus, Multiply, Divide, Mod, Pow };
BASE_ENUM(VariableOp, Plus, Minus, Multiply, Divide, Mod, Pow)

enum class VariableCompareOp : int32_t { Greater, Less, Equal, GreaterOrEqual, LessOrEqual };
BASE_ENUM(VariableCompareOp, Greater, Less, Equal, GreaterOrEqual, LessOrEqual)

enum class ChoiceOperator : int32_t { Equal, Greater, Less };
BASE_ENUM(ChoiceOperator, Equal, Greater, Less)

// The space of a node's position.
enum class CreateActorSpace : int32_t { Player, Room };
BASE_ENUM(CreateActorSpace, Player, Room)

enum class ExhibitionAnimItemType : int32_t { Weapon, Fodder };
BASE_ENUM(ExhibitionAnimItemType, Weapon, Fodder)

enum class MoveFunctionParamType : int32_t { Speed, Time };
BASE_ENUM(MoveFunctionParamType, Speed, Time)

// Events from a spark to its tree.
enum class SparkEvent : int32_t { HitWall, HitCreature };
BASE_ENUM(SparkEvent, HitWall, HitCreature)

// Events from a story to its trees.
enum class GuideEvent : int32_t {
    // Values count from 0 in this order, so an enumerator inserted in the middle shifts the ones
    // after it.
    ClearnedWave,
    PlayerAttack,
    PlayerSmash,
    PlayerSpecial,
    PlayerDodge,
    PlayerBeCollected,
};
BASE_ENUM(GuideEvent, ClearnedWave, PlayerAttack, PlayerSmash, PlayerSpecial, PlayerDodge, PlayerBeCollected)

// Music signals for the creatures that play along.
struct ReceivedBeatFeedbackSignal {
    int32_t beatID = 0;
    // Empty braces give the value 0, whether or not the enum has a name for it.
    BeatCommand cmd{};
    BeatOccasion occasion{};
    // Compares member by member, so two signals with the same beatID still differ if their command
    // or occasion differs.
    bool operator==(const ReceivedBeatFeedbackSignal&) const = default;
};
// Equality looks at the beat alone, so a wait for beat 3 can be expressed without knowing the
// command or occasion that comes with it.
struct ReceivedBeatSignal {
    int32_t beatID = 0;
    bool operator==(const ReceivedBeatSignal&) const = default;
};
// The counterpart that compares by command alone, whatever the beat.
struct ReceivedBeatCommandSignal {
    BeatCommand cmd{};
    bool operator==(const ReceivedBeatCommandSignal&) const = default;
};

} // namespace battle
