// Base classes and helpers for the nodes of the battle's trees.
#pragma once

#include "base/behaviour/Node.h"
#include "battle/ai/ActorData.h"
#include "battle/ai/RoguelikeCreatureAgent.h"
#include "battle/ai/RoguelikeGuideAgent.h"
#include "battle/ai/RoguelikeSparkAgent.h"
#include "battle/creatures/PlayerCreature.h"

#include <optional>
#include <string>
#include <vector>

namespace battle::nodes {

using behaviour::Status;

// For all trees of the battle.
using BattleNode = behaviour::NodeOn<RoguelikeBaseAgent>;

// For creature trees.
struct CreatureNode : behaviour::NodeOn<RoguelikeCreatureAgent> {
protected:
    ActorData& Actor() const { return *agent->ActorData; }
    BattleCreature* Creature() const { return agent->ActorData->Creature; }
    // Null if the creature isn't a player's.
    Maybe<PlayerCreature> Player() const { return dynamic_cast<PlayerCreature*>(Creature()); }
};
// For trees of skills and effects.
using SparkNode = behaviour::NodeOn<RoguelikeSparkAgent>;
// For story trees.
using GuideNode = behaviour::NodeOn<RoguelikeGuideAgent>;

// Returns the speed factor of a creature's tree; 1 for other trees.
FP TreeSpeedOf(const behaviour::Agent& agent);

// The current room, and positions on its map: `coord` is a cell with fractions. Zero without a map.
Maybe<Room> CurrentRoom();
FPVector3 PlaceOnMap(FPVector2 coord);
FPVector3 CellPosition(int32_t x, int32_t z);

// Returns the creatures of a side; a roleID of 0 means all roles.
std::vector<Ref<BattleCreature>> CreaturesOf(BuffTargetType side, int32_t roleID);
// Returns the tree's data for a creature that it controls.
Ref<ActorData> ActorDataOf(RoguelikeBaseAgent& agent, BattleCreature* creature);

// Read a slot of a skill's tree: the target or null, and the position (for a target, its current one).
const SAgentTarget* TargetOf(const RoguelikeSparkAgent& agent, int32_t slot);
std::optional<SAgentCoordinate> CoordinateOf(const RoguelikeSparkAgent& agent, int32_t slot);

} // namespace battle::nodes
