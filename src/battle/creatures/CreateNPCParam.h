// What a creature that isn't a player's is made of.
#pragma once

#include "base/math/FPQuaternion.h"
#include "battle/creatures/CreatureTypes.h"

#include <vector>

namespace battle {

struct NPCProto;
struct RetinueProto;

struct CreateNPCParam {
    BattleCreature* sommoner = nullptr;                           // or none
    NPCProto* npcProto = nullptr;                                 // the run's record of a follower,
    RetinueProto* retinueProto = nullptr;                         // or of a retinue
    const std::vector<Ref<RetinueProto>>* helpRetinues = nullptr; // of the same player
    SpawnReason reason = SpawnReason::Normal;
    int32_t level = 0;
    CharacterGroup group = CharacterGroup::OwnSide;
    int32_t externalCfgID = 0; // 0: the summoner's role
    FPVector3 position;
    FPQuaternion rotation;
    bool bornEffect = false; // else it fights at once
    bool spawnWithPerformance = false;
    bool isStoryActor = false;
    bool notExtendProp = false; // its properties are its own, not the summoner's
};

} // namespace battle
