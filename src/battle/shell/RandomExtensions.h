// The random draws of a battle. Each one names its purpose and is written to the action log, which helps to find the
// first difference between a run and its playback.
//
//   int32_t wave = RandomExtensions::Range({-1, RandomSourceType::FillRandomSeed}, 0, 10);
//   if (RandomExtensions::NormalizedRandom(odds, {player, RandomSourceType::TriggerCheckOdds, trigger->ID})) ...
//
// The number and order of draws are part of the deterministic result.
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
    int32_t playerIndex = -1; // -1: no player
    RandomSourceType source = RandomSourceType::None;
    int32_t param = 0; // distinguishes the draw from others, for example a record id
};

class RandomExtensions {
public:
    // The generators of the battle and of room events. For an independent sequence, create a separate Random.
    static battle::Random& Rnd();
    static battle::Random& EventRnd();
    // Reseeds the battle's generator and restarts the numbering in its log.
    static void SetSeed(int64_t seed);

    static FP Random(const RandomSource& source, FP min, FP max);
    static FP Random(const RandomSource& source); // 0 to below 1
    static int32_t Range(const RandomSource& source, int32_t min, int32_t max);
    static int32_t Range(const RandomSource& source, battle::Random& rnd, int32_t min, int32_t max);

    // Returns true with the given probability.
    static bool NormalizedRandom(FP value, const RandomSource& source);
    static bool NormalizedRandom(FP value, battle::Random& rnd, const RandomSource& source);

    // Returns a random point at this distance from zero.
    static FPVector2 Circle(FP radius, const RandomSource& source);
};

} // namespace battle
