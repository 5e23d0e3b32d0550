// The battle's clock, settings and searches on the grid map.
#include "engine/containers/SharedList.h"
#include "engine/navigation/GridMap2D.h"
#include "engine/physics/Shapes.h"
#include "engine/shell/GameEnvironment.h"
#include "engine/shell/GameTime.h"
#include "engine/shell/GameUtils.h"
#include "engine/shell/Settings.h"

#include <gmock/gmock.h>

#include <map>

namespace engine {
namespace {

using base::FP;
using base::FPVector2;
using base::Make;
using base::Ref;

// Tests the battle's frame clock and run mode, the player's settings, and a grid map with the
// searches that use it. The clock and mode tests take this fixture, which puts a fresh current
// battle around their static calls; the others do without one. BeginTick opens a frame and EndTick
// closes it. The map tests flag a few cells, then ask who may enter, where points fall and where
// room is left.
class Battle : public testing::Test {
protected:
    base::Context battle_;
    const base::Context::Scope scope_{battle_};
};

using GameTimeOfABattle = Battle;

TEST_F(GameTimeOfABattle, CountsFramesAndTellsThoseWithAI) {
    EXPECT_THROW(GameTime::SetFPS(0, 60), base::ArgumentOutOfRangeException);
    GameTime::SetFPS(30, 60);
    GameTime::Reset();
    EXPECT_EQ(GameTime::LogicFrameInterval(), FP(0.03333));
    EXPECT_EQ(GameTime::FpsMultiple(), 2);
    const FP dt = GameTime::LogicFrameInterval();
    EXPECT_FALSE(GameTime::BeginTick(dt).shouldUpdateAI);
    GameTime::EndTick();
    EXPECT_TRUE(GameTime::BeginTick(dt).shouldUpdateAI);
    // AI skipped the first frame, so its time on the second covers both. EndTick sets it back to
    // 0, so it has to be read within the tick.
    EXPECT_EQ(GameTime::AIDeltaTime(), dt + dt);
    GameTime::EndTick();
    EXPECT_EQ(GameTime::AIDeltaTime(), 0);
    EXPECT_EQ(GameTime::Time(), dt + dt);
    EXPECT_EQ(GameTime::FrameCount(), 2);
    for (const float now : {0.1f, 0.2f}) GameTime::UpdateFPS(now);
    EXPECT_EQ(GameTime::RealtimeRenderingAvgFPS(), 0);
    GameTime::UpdateFPS(0.3f);
    EXPECT_NEAR(GameTime::RealtimeRenderingAvgFPS(), 10, 0.001);
}

using EnvironmentOfABattle = Battle;

TEST_F(EnvironmentOfABattle, NeverLeavesTheModeOfARun) {
    EXPECT_EQ(GameEnvironment::Mode(), GameMode::Free);
    GameEnvironment::SetMode(GameMode::SkillPreview);
    GameEnvironment::SetMode(GameMode::Game);
    // Ignored: Game could replace SkillPreview, but Free does not replace Game.
    GameEnvironment::SetMode(GameMode::Free);
    EXPECT_EQ(GameEnvironment::Mode(), GameMode::Game);
}

struct Prefs : IPlayerPrefs {
    std::map<std::string, int32_t> values;
    void SetInt(const std::string& key, int32_t value) override { values[key] = value; }
    int32_t GetInt(const std::string& key, int32_t none) override { return values.contains(key) ? values[key] : none; }
    void SetBool(const std::string& key, bool value) override { SetInt(key, value); }
    bool GetBool(const std::string& key, bool none) override { return GetInt(key, none) != 0; }
};

TEST(Settings, KeepThePlayersChoices) {
    const auto prefs = std::make_shared<Prefs>();
    auto& settings = Settings::Instance();
    settings.InitPrefs(prefs);
    EXPECT_EQ(settings.GraphicsQuality(), GraphicsQuality::Middle);
    settings.SetGraphicsQuality(GraphicsQuality::High);
    settings.SetScreenResolution(ScreenResolution::High);
    prefs->values["_ControlMode_"] = 1;
    // Outside the known values, so InitPrefs falls back to Low, even though High was chosen above.
    prefs->values["_ScreenResolution_"] = 99;
    settings.InitPrefs(prefs);
    EXPECT_EQ(settings.GraphicsQuality(), GraphicsQuality::High);
    EXPECT_EQ(settings.ControlMode(), ControllMode::Expert);
    EXPECT_EQ(settings.ScreenResolution(), ScreenResolution::Low);
    Settings::Release();
}

TEST(GridMap2D, TellsWhichMoversCanEnterACell) {
    const auto map = Make<GridMap2D>(10, 10);
    const auto body = Make<GridMap2D>(0, 0);
    map->AddFlag(2, 3, MapObstacleType::Wall);
    // A wall has flag 4, and a mask lists the flags a mover may pass: 7 and 4 hold it, 3 and 0 do
    // not. -1 is apart and admits clear cells only.
    for (const auto& [mask, isMoveable] : {std::pair{7, true}, {4, true}, {3, false}, {0, false}, {-1, false}}) {
        EXPECT_EQ(map->IsMoveable(2, 3, mask), isMoveable) << mask;
        EXPECT_TRUE(map->IsMoveable(2, 4, mask)) << mask;
        EXPECT_FALSE(map->IsMoveable(10, 4, mask)) << mask;
    }
    // The body blocks the cell for others, even with mask 7, but not for itself. The wall still
    // counts for it, so mask 3 fails.
    map->SetDynamicData(2, 3, body);
    EXPECT_TRUE(map->IsMoveable(2, 3, 7, body));
    EXPECT_FALSE(map->IsMoveable(2, 3, 3, body));
    EXPECT_FALSE(map->IsMoveable(2, 3, 7));
    EXPECT_EQ(map->GetFlag(-1, 3), 0);
    map->Clear();
    EXPECT_TRUE(map->IsMoveable(2, 3, -1));
    EXPECT_THROW(Make<GridMap2D>(-1, 4), base::ArgumentOutOfRangeException);
    EXPECT_THROW(Make<GridMap2D>(40000, 4), base::ArgumentOutOfRangeException);
    EXPECT_THROW(Make<GridMap2D>(30000, 30000), base::ArgumentOutOfRangeException);
}

TEST(GridMap2D, PlacesPointsAndCells) {
    const auto map = Make<GridMap2D>(10, 10, 2, 3);
    EXPECT_EQ(map->CellToWorldSpacePos(0, 0), FPVector2(1, 1.5));
    EXPECT_EQ(map->WorldSpaceToCellPos({19.99, 0}), (CellCoordinate{9, 0}));
    EXPECT_EQ(map->WorldSpaceToCellPos({20, 3}), (CellCoordinate{10, 1}));
    // Rounds down, not towards zero: -0.01 / 2 lies in column -1. Points off the map are not
    // clamped, as 20 / 2 gives column 10 of 0 to 9.
    EXPECT_EQ(map->WorldSpaceToCellPos({-0.01, 2.99}), (CellCoordinate{-1, 0}));
    EXPECT_EQ(map->Bounds(), (AABB2D{{10, 15}, {10, 15}}));
    FP biasX, biasY;
    map->WorldSpaceToCellPos({5.5, -1}, biasX, biasY);
    // The bias is a remainder that keeps its sign: 5.5 is 1.5 past 4, while -1 stays -1, not 2
    // from the cell's edge at -3.
    EXPECT_EQ(biasX, 1.5);
    EXPECT_EQ(biasY, -1);
}

TEST(GridMap2D, HalvesItsResolution) {
    const auto map = Make<GridMap2D>(5, 4);
    map->AddFlag(2, 2, MapObstacleType::Wall);
    struct Case {
        int32_t columns, rows;
        CellCoordinate wall;
        FPVector2 offset;
    };
    // Each map joins 2 by 2 cells from its own offset and drops an odd one left over. Offset (0,
    // 1) leaves (4 - 1) / 2 = 1 row, and the wall at (2, 2) falls in (2 / 2, (2 - 1) / 2) = (1,
    // 0).
    const Case cases[] = {{2, 2, {1, 1}, {0, 0}}, {2, 1, {1, 0}, {0, 1}}, {2, 2, {0, 1}, {1, 0}}};
    const auto maps = map->Downsampling();
    for (size_t k = 0; k < 3; k++) {
        EXPECT_EQ(maps[k]->ColCount, cases[k].columns);
        EXPECT_EQ(maps[k]->RowCount, cases[k].rows);
        EXPECT_EQ(maps[k]->worldOffset, cases[k].offset);
        EXPECT_EQ(maps[k]->CellLength(), 2);
        for (int16_t x = 0; x < cases[k].columns; x++)
            for (int16_t y = 0; y < cases[k].rows; y++)
                EXPECT_EQ(maps[k]->GetFlag(x, y), (CellCoordinate{x, y}) == cases[k].wall ? 4 : 0) << k;
    }
    EXPECT_EQ(maps[3], map);
}

TEST(GridMap2D, TellsWhereWideMoversHaveRoom) {
    const auto map = Make<GridMap2D>(5, 5);
    map->AddFlag(3, 4, MapObstacleType::Pit);
    auto cells = SharedList<CellCoordinate>::Get(16);
    EXPECT_TRUE(map->Overlap(1, 1, 0.5, cells, -1));
    EXPECT_EQ(cells.Count(), 9);
    EXPECT_TRUE(map->Overlap(2, 2, 1, cells, 1));
    // Radius 0.5 reaches one cell each way, 1 reaches two and 0.4 none. The list is emptied on
    // each call.
    EXPECT_EQ(cells.Count(), 25);
    EXPECT_FALSE(map->Overlap(2, 2, 1, cells, -1));
    // Cells are added column by column until one blocks: three columns of 5 and four more cells
    // come before the pit at (3, 4).
    EXPECT_EQ(cells.Count(), 19);
    EXPECT_TRUE(map->Overlap(4, 4, 0.4, cells, -1));
    EXPECT_EQ(cells.ToArray(), (std::vector<CellCoordinate>{{4, 4}}));
    cells.Release();
}

TEST(FindMoveablePoint, WalksASpiral) {
    const auto map = Make<GridMap2D>(7, 7);
    FPVector2 found;
    EXPECT_TRUE(GameUtils::FindMoveablePoint(map, {3.2, 3.9}, false, -1, found));
    EXPECT_EQ(found, FPVector2(3.2, 3.9));
    EXPECT_TRUE(GameUtils::FindMoveablePoint(nullptr, {-3, 3}, false, -1, found));
    EXPECT_EQ(found, FPVector2(-3, 3));

    map->AddFlag(3, 3, MapObstacleType::Wall);
    EXPECT_TRUE(GameUtils::FindMoveablePoint(map, {3.9, 3.2}, false, -1, found));
    EXPECT_EQ(found, FPVector2(3.5, 4.5));
    EXPECT_TRUE(GameUtils::FindMoveablePoint(map, {3.9, 3.2}, true, -1, found));
    // With true the nearer centre wins: its squared distance from (3.9, 3.2) is 0.45, against 1.85
    // for (3.5, 4.5), the first free cell of the spiral.
    EXPECT_EQ(found, FPVector2(4.5, 3.5));

    for (int32_t x = 0; x < 7; x++)
        for (int32_t y = 0; y < 7; y++) map->AddFlag(x, y, MapObstacleType::Wall);
    EXPECT_FALSE(GameUtils::FindMoveablePoint(map, {3.9, 3.2}, true, 3, found));
    EXPECT_EQ(found, FPVector2());

    std::string cells;
    GameUtils::ForAllCells(10, 0, 0, [&](int x, int y) {
        cells += base::Format("{0},{1} ", x, y);
        // False keeps the walk going up to its 10 cells. The centre is not among them.
        return false;
    });
    EXPECT_EQ(cells, "0,1 1,1 1,0 1,-1 0,-1 -1,-1 -1,0 -1,1 -1,2 0,2 ");
}

TEST(SetMask, TakesOutWhatABodyCrosses) {
    struct Body {
        bool IsCrossBlockEnabled(BlockType block) const { return block == BlockType::Pit || block == BlockType::Wall; }
    };
    int32_t mask = 0xF0000;
    GameUtils::SetMask(Body(), mask);
    // Bits 16 and 18 are cleared for the two blocks the body crosses; 17 and 19 stay, since 0xF is
    // 1111 and 0xA is 1010.
    EXPECT_EQ(mask, 0xA0000);
}

} // namespace
} // namespace engine
