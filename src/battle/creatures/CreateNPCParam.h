// Parameters for creating a creature other than a player's hero.
#pragma once

#include "base/math/FPQuaternion.h"
#include "battle/creatures/CreatureTypes.h"

#include <vector>

namespace battle {

struct NPCProto;
struct RetinueProto;

struct CreateNPCParam {
    BattleCreature* sommoner = nullptr;                           // may be null
    NPCProto* npcProto = nullptr;                                 // the run's record of a follower, or null
    RetinueProto* retinueProto = nullptr;                         // the run's record of a retinue, or null
    const std::vector<Ref<RetinueProto>>* helpRetinues = nullptr; // the player's other retinues
    SpawnReason reason = SpawnReason::Normal;
    int32_t level = 0;
    CharacterGroup group = CharacterGroup::OwnSide;
    int32_t externalCfgID = 0; // 0: use the summoner's role
    FPVector3 position;
    FPQuaternion rotation;
    bool bornEffect = false; // if false, it fights immediately
    bool spawnWithPerformance = false;
    bool isStoryActor = false;
    bool notExtendProp = false; // its properties don't depend on the summoner's
};

} // namespace battle
