// Generating the monsters of a room within its cost limits.
#include "battle/Sample.h"

#include "base/Context.h"
#include "battle/levels/SpawnGenerator.h"

#include <gtest/gtest.h>

namespace battle {
namespace {

using Roles = std::vector<int32_t>;

// All cost 1, except the elites (3) and the boss.
constexpr int32_t Bunny = 201, Moth = 202, LateComer = 204, EliteBunny = 251, Boss = 301;

// Runs the generator on a 12 by 12 map with one monster group for every entry, and reduces the
// plan to the role ids of each wave.
class Spawns : public testing::Test {
protected:
    static void SetUpTestSuite() { UseBattleSample(); }

    // Generates a wave of the group for each cost. No boss is unlocked.
    std::vector<Roles> Generate(const MonsterGroup& group, const std::vector<float>& costs, FP totalCost = 0) const {
        std::vector<WaveData> waves;
        // Each cost becomes a wave with a single entry, so the roles at an index belong to the
        // cost at that index.
        for (const float cost : costs) waves.emplace_back().SpawnList = {{.Cost = cost, .ForceElitism = forcesElites}};
        const auto plan =
            SpawnGenerator::Generate({.gridMap = *map_,
                                      .mapData = MapData(),
                                      .waveList = waves,
                                      .difficulty = 1,
                                      .totalCost = totalCost,
                                      .startCost = 1,
                                      .findWorldPosition = false,
                                      .getMonsterGroup = [&](int32_t) { return Maybe<const MonsterGroup>(&group); },
                                      .isBossUnlock = [](int32_t) { return false; }});
        std::vector<Roles> roles;
        for (const Wave& wave : plan->waves) {
            roles.emplace_back();
            for (const SpawnPoint& point : wave.spawns) roles.back().push_back(point.roleID);
        }
        return roles;
    }
    // Each random role has its own list, all with the same weight.
    static MonsterGroup Group(const Roles& fixed, const Roles& random) {
        MonsterGroup group;
        for (const int32_t role : fixed) group.fixedMonsters.push_back({role, 1});
        for (const int32_t role : random) group.randomMonsters.push_back({1, {{role, 1}}});
        return group;
    }

    bool forcesElites = false;

private:
    Context battle_;
    // Refers to battle_, so it must be declared after it. The map follows both and is therefore
    // released before them.
    const Context::Scope inside_{battle_};
    const Ref<GridMap2D> map_ = Make<GridMap2D>(12, 12);
};

TEST_F(Spawns, FillWhatAnEntryMayCost) {
    // After two Bunnies 2.6 leaves 0.6, enough for a third, while 2.4 leaves only 0.4. Four fixed
    // Moths are charged as 8, so 10 leaves two Bunnies. With 100 the Bunny uses up all 32 steps
    // and the Moth gets none. LateComer and Boss take no share of the cost, so the Bunny gets the
    // full 2.
    const struct {
        const char* what;
        Roles fixed, random;
        float cost;
        Roles come;
    } cases[] = {
        {"the fixed ones, whatever they cost", {Bunny, Moth}, {}, 1, {Bunny, Moth}},
        {"more than half of one is one", {}, {Bunny}, 2.6f, Roles(3, Bunny)},
        {"less is none", {}, {Bunny}, 2.4f, Roles(2, Bunny)},
        {"but the first one comes", {}, {Bunny}, 0.1f, {Bunny}},
        {"by role, with shared weights", {}, {Moth, Bunny, Moth, Moth}, 4, {Bunny, Moth, Moth, Moth}},
        {"the fixed ones count twice", Roles(4, Moth), {Bunny}, 10, {Moth, Moth, Moth, Moth, Bunny, Bunny}},
        {"32 steps for all", {}, {Bunny, Moth}, 100, Roles(32, Bunny)},
        {"nobody too hard, or locked", {LateComer, Boss}, {LateComer, Boss, Bunny}, 2, Roles(2, Bunny)},
    };
    for (const auto& one : cases)
        EXPECT_EQ(Generate(Group(one.fixed, one.random), {one.cost})[0], one.come) << one.what;

    forcesElites = true;
    // Charging the fixed Moth twice leaves 3 of the 5, the price of one elite. The Moth itself
    // stays as it is.
    EXPECT_EQ(Generate(Group({Moth}, {Bunny}), {5})[0], (Roles{Moth, EliteBunny}));
}

TEST_F(Spawns, BecomeElitesFromTheLastWaveOnUntilTheRoomCostsEnough) {
    // The waves hold 4 and 2 Bunnies, which cost 6 together, and each one turned into an elite
    // adds 2. A total of 7 takes one change, in the last wave. 12 takes three: both of the last
    // wave, then one of the first. For 100 all six change and the room stops at 18.
    const auto elites = [&](FP totalCost) {
        std::vector<ptrdiff_t> counts;
        for (const Roles& wave : Generate(Group({}, {Bunny}), {4, 2}, totalCost))
            counts.push_back(std::ranges::count(wave, EliteBunny));
        return std::pair(counts[0], counts[1]);
    };
    using Counts = std::pair<ptrdiff_t, ptrdiff_t>;
    EXPECT_EQ(elites(6), Counts(0, 0));
    EXPECT_EQ(elites(7), Counts(0, 1));
    EXPECT_EQ(elites(12), Counts(1, 2));
    EXPECT_EQ(elites(100), Counts(4, 2));
}

} // namespace
} // namespace battle
