/*
 * Adds up what a wave costs at its start, from the budgets of its spawns and the fixed monsters of
 * their groups.
 */
#include "battle/config/RoomData.h"

#include "base/math/FPMath.h"

#include <algorithm>

namespace battle {

FP WaveData::GetInitialCost(const std::vector<MonsterGroup>& groups) const {
    FP sum;
    for (const Spawn& spawn : SpawnList) {
        const auto group = std::ranges::find(groups, spawn.GroupID, &MonsterGroup::id);
        // A spawn whose GroupID matches no group adds nothing to the sum.
        if (group == groups.end()) continue;
        const FP cost = group->MinimalCost();
        // The budget counts only if there are random monsters to spend it on, and never lowers the
        // cost of the fixed ones. With fixed monsters of cost 6, a budget of 10 gives 10 and a
        // budget of 4 gives 6; without random monsters both give 6.
        sum += group->HasRandomMonsters() ? Max(spawn.Cost, cost) : cost;
    }
    return sum;
}

} // namespace battle
