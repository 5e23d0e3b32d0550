/*
 * Turns each wave entry into concrete monsters, then raises the whole plan to its required cost.
 * Generate walks the waves in order and runs one short-lived EntryGenerator per entry, which
 * appends to the shared Wave, so the entries lie one after another in its spawns. Within an entry,
 * fixed monsters come first, then random roles, filling, trimming and placing, because the later
 * steps rely on the cost and indices left by the earlier ones. Costs add up from entry to wave to
 * plan. Only a plan below totalCost goes on to UpgradeToElites, where elites keep the places found
 * for the roles they replace.
 */
#include "battle/levels/SpawnGenerator.h"

#include "battle/config/ConfigData.h"
#include "battle/config/MonsterGroup.h"
#include "battle/config/RoomData.h"
#include "battle/levels/MapData.h"
#include "battle/levels/TableLimit.h"
#include "battle/shell/RandomExtensions.h"
#include "battle/util/GameUtils.h"
#include "battle/util/Shuffle.h"
#include "config/Config.h"
#include "config/enums/MonsterRank.h"
#include "config/records/RoleDefine.h"

#include <algorithm>
#include <map>

namespace battle {

namespace {

constexpr int32_t MaxMonsterRandomCount = 32; // maximum steps for filling one entry
constexpr FP Half = 0.5;

// Id 0 stands for no role, as in an empty ElitismID, and gives null without a lookup.
Maybe<const RoleDefine> RoleOf(int32_t roleID) {
    return roleID != 0 ? ConfigData().GetRoleByID(roleID) : nullptr;
}

FP RadiusOf(const RoleDefine& role) {
    return role.Collider.empty() ? FP(0) : FP(role.Collider[0].R);
}

// Selects the monsters for one entry of a wave.
class EntryGenerator {
public:
    EntryGenerator(const SpawnRequest& request, const WaveData::Spawn& entry, Wave& wave)
        : request_(request), entry_(entry), wave_(wave), start_(wave.spawns.size()) {}

    // Returns the cost of the monsters. `previousLast` is the index of the previous entry's last monster.
    FP Generate(size_t previousLast) {
        // Marks the index where this entry starts. This happens even if the group is missing and
        // the entry adds nothing.
        wave_.SetSplitter(static_cast<int32_t>(start_), Bit::One);
        const auto group = request_.getMonsterGroup(entry_.GroupID);
        if (!group) return 0;
        AddFixed(*group);
        const FP fixedCost = cost_;
        PickRandom(*group);
        // Only the cost beyond the fixed monsters is scaled: entry cost 100, fixed cost 40 and
        // factor 1.5 give a budget of 90. Without random lists the difference is 0, and so is the
        // budget.
        const FP budget = ((group->HasRandomMonsters() ? FP(entry_.Cost) : fixedCost) - fixedCost) * request_.startCost;
        Fill(budget);
        Trim(budget, previousLast);
        if (request_.findWorldPosition) PlaceAll();
        return cost_;
    }

private:
    struct RoleBinder {
        FP costWeight;
        const RoleDefine* define;
    };

    // Returns null for roles that may not appear in this request. Both difficulty limits are
    // inclusive, so a role for 3 to 5 is admitted at exactly 3 and at exactly 5.
    const RoleDefine* Admitted(int32_t roleID) const {
        const auto role = RoleOf(roleID);
        if (!role || FP(role->DifficultyMin) > request_.difficulty || FP(role->DifficultyMax) < request_.difficulty)
            return nullptr;
        const auto* races = request_.appearRaces;
        if (races && std::ranges::find(*races, role->Race) == races->end()) return nullptr;
        if (request_.isBossUnlock && role->Rank == MonsterRank::Boss && !request_.isBossUnlock(role->ID))
            return nullptr;
        return role;
    }

    void Add(const RoleDefine& role) {
        wave_.spawns.push_back({.roleID = role.ID, .worldPos = {}});
        radii_.push_back(RadiusOf(role));
    }

    void AddFixed(const MonsterGroup& group) {
        for (const MonsterGroupElement& element : group.fixedMonsters) {
            const RoleDefine* role = Admitted(element.roleID);
            if (!role) continue;
            for (int32_t i = 0; i < Limited(element.num, MostInARoom); i++) {
                lastFixed_ = wave_.spawns.size();
                Add(*role);
            }
            // A negative count adds no monsters above, and this check keeps it from lowering the
            // cost.
            if (element.num > 0) cost_ += FP(role->CostValue) * element.num;
        }
    }

    // Selects one role from each list. If a role is selected several times, its weights are added.
    void PickRandom(const MonsterGroup& group) {
        for (const MonsterGroupElementList& list : group.randomMonsters) {
            std::vector<const RoleDefine*> candidates;
            // A role that is listed twice is also a candidate twice, which raises its chance in
            // the draw.
            for (const MonsterGroupElement& element : list.elements)
                if (const RoleDefine* role = Admitted(element.roleID)) candidates.push_back(role);
            if (candidates.empty()) continue;
            const int32_t drawn = RandomExtensions::Range({-1, RandomSourceType::SpawnGeneratorGenerate}, 0,
                                                          static_cast<int32_t>(candidates.size()));
            const RoleDefine* role = candidates[static_cast<size_t>(drawn)];
            // The swap comes before the role is entered in binders_, so two lists that lead to the
            // same elite share one binder. The elite itself doesn't pass through Admitted.
            if (entry_.ForceElitism)
                if (const auto elite = RoleOf(role->ElitismID)) role = elite;
            const FP weight = list.costWeight;
            totalWeight_ += weight;
            const auto [binder, isNew] = binders_.try_emplace(role->ID, RoleBinder{weight, role});
            if (!isNew) binder->second.costWeight += weight;
        }
    }

    // Splits the budget by weight: with a budget of 100, weights 1 and 3 get 25 and 75. Roles are
    // filled in order of their ids and share one step counter, so the first roles can use up the
    // steps of later ones. The counter also ends the loop for a role that costs 0.
    void Fill(FP budget) {
        int32_t steps = 0;
        for (const auto& [id, binder] : binders_) {
            const FP roleCost = binder.define->CostValue;
            const FP desired = binder.costWeight / totalWeight_ * budget;
            FP spent = 0;
            for (bool isFirst = true; steps++ < MaxMonsterRandomCount && spent < desired; isFirst = false) {
                // Rounds to the nearest number of monsters, but adds at least one. At cost 10, a
                // share of 24 stops at two, since the missing 4 is less than half a monster, while
                // 25 gets a third.
                if (!isFirst && desired - spent < roleCost * Half) break;
                Add(*binder.define);
                spent += roleCost;
            }
            cost_ += spent;
        }
    }

    // Removes monsters from the end if the entry is over budget. Fixed monsters and earlier entries are kept.
    void Trim(FP budget, size_t previousLast) {
        // The monster at index keep stays as well, so only indices above it can go. If the
        // previous entry ended at 5 and the fixed monsters at 7, removal ends at index 8.
        const size_t keep = std::max(lastFixed_, previousLast);
        for (size_t at = wave_.spawns.size(); cost_ > budget && at > keep + 1; at--) {
            const auto removed = wave_.spawns.begin() + static_cast<ptrdiff_t>(at) - 1;
            const FP roleCost = RoleOf(removed->roleID)->CostValue;
            // Removing this monster wouldn't bring the cost closer to the budget: at 4 over
            // budget, a monster of cost 10 stays. The search goes on, because an earlier one may
            // be cheaper.
            if (cost_ - budget <= roleCost * Half) continue;
            wave_.spawns.erase(removed);
            radii_.pop_back();
            cost_ -= roleCost;
        }
    }

    void PlaceAll() {
        constexpr RandomSource source{-1, RandomSourceType::SpawnningFindPoint};
        const FPVector2 center = request_.gridMap.CellToWorldSpacePos(entry_.Coord.x, entry_.Coord.y);
        const std::vector<FPVector2> places =
            entry_.Shape == SpawnShape::Line
                ? GameUtils::FindLinearPoints(source, request_.gridMap, request_.mapData, center, entry_.MaxRadius,
                                              entry_.DistributionDirection, radii_, entry_.AngleAverage)
                : GameUtils::FindNearestPoints(source, request_.gridMap, request_.mapData, center, entry_.MinRadius,
                                               entry_.MaxRadius, entry_.DistributionDirection, entry_.DistributionAngle,
                                               radii_, entry_.AngleAverage);
        // places counts from this entry's first monster, not from the start of the wave. If fewer
        // places than monsters were found, the rest stand at the center: with start 3, four
        // monsters and two places, monsters 5 and 6 do.
        for (size_t i = start_; i < wave_.spawns.size(); i++)
            wave_.spawns[i].worldPos = i - start_ < places.size() ? places[i - start_] : center;
    }

    const SpawnRequest& request_;
    const WaveData::Spawn& entry_;
    Wave& wave_;
    const size_t start_;
    size_t lastFixed_ = 0;
    FP cost_;
    FP totalWeight_;
    std::map<int32_t, RoleBinder> binders_; // by role id
    std::vector<FP> radii_;                 // of this entry's monsters
};

// The pointers refer to elements of wave.spawns, so they are valid only as long as no monster is
// added or removed.
std::vector<SpawnPoint*> Shuffled(Wave& wave) {
    std::vector<SpawnPoint*> points;
    for (SpawnPoint& point : wave.spawns) points.push_back(&point);
    Shuffle(points);
    return points;
}

// Replaces monsters by elites, starting with the last waves, until the plan costs enough or no candidates are left.
void UpgradeToElites(RoomSpawn& plan, FP planCost, FP totalCost) {
    std::vector<Wave*> candidates;
    for (Wave& wave : plan.waves) {
        // The share is taken before any upgrade, so it describes the plan without the added
        // elites.
        wave.desiredCostRate = wave.realCost / planCost;
        candidates.push_back(&wave);
    }
    while (planCost < totalCost && !candidates.empty()) {
        // Each visit either covers the whole need or drops the wave, so the loops end. With a plan
        // cost of 80 and a total of 100, a last wave that can add only 16 is dropped, and the wave
        // before it has to add 4. Going backwards, the erase moves only waves that were already
        // visited.
        for (size_t i = candidates.size(); i > 0 && planCost < totalCost; i--) {
            Wave& wave = *candidates[i - 1];
            const FP need = totalCost - planCost;
            FP upgraded = 0;
            for (SpawnPoint* point : Shuffled(wave)) {
                const auto role = RoleOf(point->roleID);
                const auto elite = RoleOf(role->ElitismID);
                if (!elite) continue;
                point->roleID = elite->ID;
                const FP more = FP(elite->CostValue) - FP(role->CostValue);
                wave.realCost += more;
                upgraded += more;
                planCost += more;
                if (upgraded >= need) break;
            }
            if (upgraded < need) candidates.erase(candidates.begin() + static_cast<ptrdiff_t>(i) - 1);
        }
    }
}

} // namespace

std::unique_ptr<RoomSpawn> SpawnGenerator::Generate(const SpawnRequest& request) {
    auto plan = std::make_unique<RoomSpawn>();
    FP planCost = 0;
    for (const WaveData& data : request.waveList) {
        Wave& wave = plan->waves.emplace_back();
        wave.delay = data.Time;
        // Starts again for each wave, because the indices passed to Trim count within one wave.
        size_t previousLast = 0;
        for (const WaveData::Spawn& entry : data.SpawnList) {
            wave.realCost += EntryGenerator(request, entry, wave).Generate(previousLast);
            previousLast = wave.spawns.empty() ? 0 : wave.spawns.size() - 1;
        }
        planCost += wave.realCost;
    }
    if (planCost < request.totalCost) UpgradeToElites(*plan, planCost, request.totalCost);
    return plan;
}

} // namespace battle
