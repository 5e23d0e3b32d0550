// The parameters of a target search.
//
//   GetTargetCreatureParams param{.creature = owner, .selfPos = position, .targetType = Target::Oppsite};
//   int32_t bodyIndex = 0;
//   Maybe<BattleCreature> target = creatures->GetTargetCreature(param, bodyIndex);
#pragma once

#include "base/math/FPVector3.h"
#include "battle/creatures/CreatureTypes.h"
#include "battle/shell/RandomExtensions.h"

#include <functional>
#include <span>

namespace battle {

enum class SkillTargetPosType : int32_t;

struct GetTargetCreatureParams {
    RandomSource source{}; // for a random selection
    BattleCreature* creature = nullptr;
    FPVector3 selfPos{}; // the origin for distances
    Target targetType = Target::Player;
    int32_t targetRoleID = 0;                      // 0: any role
    SkillTargetPosType posType{};                  // prefer the nearest, by default
    std::span<BattleCreature* const> ignoreList{}; // never selected
    FP maxDistance = 0;                            // 0 becomes 999
    std::function<bool(BattleCreature*)> filter{}; // empty accepts all
    bool ignoreSpawningCreatures = false;
};

} // namespace battle
