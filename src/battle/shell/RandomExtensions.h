// The draws of a battle. Each names what it is for, and the action log keeps it: the first line that differs between a
// run and its playback shows where they part.
//
//   int32_t wave = RandomExtensions::Range({-1, RandomSourceType::FillRandomSeed}, 0, 10);
//   if (RandomExtensions::NormalizedRandom(odds, {player, RandomSourceType::TriggerCheckOdds, trigger->ID})) ...
//
// How many numbers are drawn, and in which order, is part of the result.
#pragma once

#include "base/Enum.h"
#include "base/math/FPVector2.h"
#include "battle/shell/Random.h"

namespace battle {

enum class RandomSourceType : int32_t {
    None,
    CreatureProperty,
    Skill,
    UseSkill,
    SkillSetMovement,
    SpawnningFindPoint,
    SummonFindPoint,
    RoomChallengeSetPositions,
    RoomChallengeConstruction,
    GameEnter,
    CompositeStochastic,
    Weaken,
    SwitchHero,
    ListShuffle,
    CreateAListOfBuff,
    TriggerCheckOdds,
    RandomWaitTask,
    SetTargetPosition,
    ActorFindTarget,
    SkillFindTarget,
    RandomTime,
    TraceMovement,
    LocateTarget,
    FindNearestTarget,
    FindEffect,
    SelectiveEventHandleResult,
    RandomSelector,
    CycleMode,
    LoopRandomCount,
    FillRandomSeed,
    FillRoomByDrawPerFloor,
    FillRoomByDrawPerRoom,
    RoomSpawnGetRandomBornPoint,
    RoomSpawnGetRandomBornPointInWave,
    SpawnGeneratorGenerate,
    RandomLevelChallenge,
    FindNotBlockedPoint,
    InfiniteInitChallenge,
};
BASE_ENUM(RandomSourceType, None, CreatureProperty, Skill, UseSkill, SkillSetMovement, SpawnningFindPoint,
          SummonFindPoint, RoomChallengeSetPositions, RoomChallengeConstruction, GameEnter, CompositeStochastic, Weaken,
          SwitchHero, ListShuffle, CreateAListOfBuff, TriggerCheckOdds, RandomWaitTask, SetTargetPosition,
          ActorFindTarget, SkillFindTarget, RandomTime, TraceMovement, LocateTarget, FindNearestTarget, FindEffect,
          SelectiveEventHandleResult, RandomSelector, CycleMode, LoopRandomCount, FillRandomSeed,
          FillRoomByDrawPerFloor, FillRoomByDrawPerRoom, RoomSpawnGetRandomBornPoint, RoomSpawnGetRandomBornPointInWave,
          SpawnGeneratorGenerate, RandomLevelChallenge, FindNotBlockedPoint, InfiniteInitChallenge)

enum class RandomFunc : int32_t { SetSeed, NormalizedRandom, Range, Random };
BASE_ENUM(RandomFunc, SetSeed, NormalizedRandom, Range, Random)

struct RandomSource {
    int32_t playerIndex = -1; // -1: the draw belongs to no player
    RandomSourceType source = RandomSourceType::None;
    int32_t param = 0; // whatever tells the draw from others, as the id of a record
};

class RandomExtensions {
public:
    // The battle's own generator, and that of room events. What needs draws of its own makes its own Random.
    static battle::Random& Rnd();
    static battle::Random& EventRnd();
    // Starts the battle's generator, and the numbers of its log, anew.
    static void SetSeed(int64_t seed);

    static FP Random(const RandomSource& source, FP min, FP max);
    static FP Random(const RandomSource& source); // 0 to below 1
    static int32_t Range(const RandomSource& source, int32_t min, int32_t max);
    static int32_t Range(const RandomSource& source, battle::Random& rnd, int32_t min, int32_t max);

    // True with the given probability.
    static bool NormalizedRandom(FP value, const RandomSource& source);
    static bool NormalizedRandom(FP value, battle::Random& rnd, const RandomSource& source);

    // A point at this distance from zero.
    static FPVector2 Circle(FP radius, const RandomSource& source);
};

} // namespace battle
