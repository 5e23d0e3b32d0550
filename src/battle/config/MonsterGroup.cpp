/*
 * Answers what a spawn needs to know about a group: whether there is anything to pick at random,
 * and what its fixed part costs.
 */
#include "battle/config/MonsterGroup.h"

#include "battle/config/ConfigData.h"
#include "config/records/RoleDefine.h"

#include <algorithm>

namespace battle {

bool MonsterGroup::HasRandomMonsters() const {
    // A list without elements doesn't count, so a group with only empty lists has no random
    // monsters.
    return std::ranges::any_of(randomMonsters,
                               [](const MonsterGroupElementList& list) { return !list.elements.empty(); });
}

FP MonsterGroup::MinimalCost() const {
    FP cost;
    // A roleID that finds no role adds nothing. Three monsters of cost 2 and one of cost 5 give 3
    // * 2 + 5 = 11.
    for (const MonsterGroupElement& monster : fixedMonsters)
        if (const Maybe<const RoleDefine> role = ConfigData().GetRoleByID(monster.roleID))
            cost += monster.num * FP(role->CostValue);
    return cost;
}

} // namespace battle
