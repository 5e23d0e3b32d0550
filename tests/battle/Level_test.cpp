// A run through its rooms: from the first one to the gate of the last, with the fights cut short.
#include "battle/PlayedRun.h"

#include "battle/levels/RacingSubSystem.h"
#include "battle/shell/GameCommand.h"
#include "engine/core/Transform.h"

#include <gmock/gmock.h>

namespace battle {
namespace {

TEST(Level, LeadsFromTheFirstRoomToTheEnd) {
    UseBattleSample();
    PlayedRun run(1);
    ASSERT_TRUE(run.loading.IsDone());
    run.loading.Result();
    for (size_t i = 0; i < run.mode->FloorList.size(); i++) {
        SCOPED_TRACE("floor " + std::to_string(i) + " room " + std::to_string(run.level->room->extRoomDef->ID));
        EXPECT_EQ(run.level->room->location.mainPathFloorIndex, static_cast<int32_t>(i));
        run.ClearRoom();
        const bool isLast = i + 1 == run.mode->FloorList.size();
        ASSERT_EQ(GameEnvironment::Status(), isLast ? GameStatus::End : GameStatus::Cleared);
        if (isLast) break;
        ASSERT_TRUE(run.Hero());
        run.battle.Input(GameInputType::TryShowingGate, {});
        run.battle.Run(1);
        ASSERT_TRUE(run.level->room->IsGateShowing());
        run.level->room->SetAtGatePos(run.Hero()->transform, true);
        run.battle.Run(200);
        ASSERT_FALSE(run.level->room->IsGateShowing()); // the players went through
        run.EnterNextRoom();
    }
}

TEST(Level, GoesOnFromASnapshotAsItWas) {
    UseBattleSample();
    PlayedRun run(4);
    run.ClearRoom();
    const auto racing = [] { return GameSystemManager::Get<RacingSubSystem>(); };
    racing()->SetExtraMonsterCounter({5});
    const int32_t silver = run.Hero()->client->Inventory.GetToken(Token::Silver);
    run.Hero()->SetCurHP(7, false);
    const Ref<BreakPoint> snapshot = GameArchive::GenArchive(BreakPointType::Default);

    PlayedRun next(snapshot, run.layout);
    next.battle.Run(1);
    EXPECT_EQ(next.level->room->location, run.level->room->location);
    EXPECT_EQ(next.Hero()->BaseProperty()->CurHP().ToInt(), 7);
    EXPECT_EQ(next.Hero()->client->Inventory.GetToken(Token::Silver), silver);
    EXPECT_THAT(racing()->GetExtraMonsterCounter(), testing::ElementsAre(5));
    EXPECT_TRUE(next.Play(1200)) << next.Describe();
}

// Developers need not walk.
TEST(Level, IsCrossedByCommands) {
    UseBattleSample();
    const auto order = [](std::string_view command, std::vector<Value> arguments = {}) {
        std::vector<std::string> tips;
        const bool isKnown = GameCommand::HandleCommand(command, arguments, &tips);
        EXPECT_THAT(tips, testing::IsEmpty());
        return isKnown;
    };
    PlayedRun run(1);
    const int32_t last = static_cast<int32_t>(run.mode->FloorList.size()) - 1;
    const auto floorAfter = [&](std::string_view command) {
        EXPECT_TRUE(order(command));
        run.battle.Run(2);
        return run.level->room->location.mainPathFloorIndex;
    };
    EXPECT_EQ(floorAfter("key.cf1"), 0);
    EXPECT_EQ(floorAfter("key.f7"), last);
    EXPECT_EQ(floorAfter("key.cf1"), last - 1);
    EXPECT_TRUE(order("jumpTo", {2.0f}));
    run.battle.Run(2);
    EXPECT_EQ(run.level->room->location.mainPathFloorIndex, 1);
    EXPECT_EQ(floorAfter("key.cf7"), last - 1);
    const size_t relics = run.Hero()->client->Relics.size();
    EXPECT_TRUE(order("attachRelic", {11.0f, 2.0f}));
    EXPECT_EQ(run.Hero()->client->Relics.size(), relics + 1);

    PlayedRun endless(1, {.infiniteModeID = 1});
    EXPECT_FALSE(order("key.cf1"));
    EXPECT_TRUE(order("jumpTo", {9.0f}));
    endless.battle.Run(2);
    EXPECT_EQ(endless.level->room->GetInfiniteFloor(), 9);
    EXPECT_TRUE(order("key.cf1"));
    endless.battle.Run(2);
    EXPECT_EQ(endless.level->room->GetInfiniteFloor(), 8);
}

} // namespace
} // namespace battle
