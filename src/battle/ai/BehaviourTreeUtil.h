// The set-up of the behaviour trees, and functions that their nodes share.
#pragma once

#include "base/behaviour/Status.h"
#include "base/math/FPVector2.h"
#include "base/math/FPVector3.h"
#include "battle/ai/TreeTypes.h"
#include "engine/shell/LayerDef.h"

#include <string_view>
#include <vector>

namespace base::behaviour {
class Agent;
}
namespace engine {
class GridMap2D;
}

namespace battle {

class ActorData;
enum class DistanceValueType : int32_t;

class BehaviourTreeUtil {
public:
    // Call once per battle: sets the clock and random source of the trees, and registers all nodes.
    static void InitTreeRuntime();
    static void Update(); // a step for every tree
    static void Cleanup();

    // Let a creature cross obstacles temporarily. `blockState` stores what DisableBlocking has to undo.
    static void DisableBlocking(BattleCreature* creature, std::vector<BlockType>& blockState);
    static int32_t SetCrossState(BattleCreature* creature, std::vector<BlockType>& blockState, CrossType crossType);

    // Returns true if the creature doesn't overlap anything that it can't stand on.
    static bool CanStandHere(const BattleCreature* creature, CrossType standType);
    static FP GetMoveSpeed(const BattleCreature* creature, FP multiple);

    // Turns a creature towards its target plus `offset` degrees. `speed` is in degrees per second.
    static behaviour::Status RotateTo(const ActorData& actor, FP speed, FP offset, bool useRealtimePosition);

    static void MoveAnim(BattleCreature* creature, MoveAnimType animType, std::string_view animName = {});
    static void StopMoveAnim(BattleCreature* creature, MoveAnimType animType);

    // Parses "x,y": a cell of the room's map, with fractions. Returns zero if the text is invalid.
    static FPVector2 ParseCoord(std::string_view text);
    static FPVector3 ExtendedCoordToWorld(FPVector2 coord, const GridMap2D& map);

    // Returns the creature of a creature's tree; for other trees, the story actors of that name.
    static std::vector<BattleCreature*> GetActors(const behaviour::Agent& agent, std::string_view nickName);
    static FP GetRange(const ActorData& actor, DistanceValueType type, FP input);
    static std::vector<int32_t> ParseRoleID(std::string_view text); // "1|2"
    static void KillCreature(BattleCreature* creature, bool deadVoice, bool playDeadShows);
    static void InitActorAttributes(BattleCreature* creature, const FPVector3& position, bool crossObstacles);
    static void ResetCameraToBattle(float duration);
};

} // namespace battle
