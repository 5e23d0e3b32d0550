// A run through its rooms: from the first one to the gate of the last, with the fights cut short.
#include "battle/PlayedRun.h"

#include "engine/core/Transform.h"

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

} // namespace
} // namespace battle
