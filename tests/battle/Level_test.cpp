// A run through its rooms: from the first one to the gate of the last, with the fights cut short.
#include "battle/Sample.h"
#include "battle/TestBattle.h"

#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/RoguelikeGenerator.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameSystems.h"
#include "config/records/LevelDefine.h"
#include "engine/core/Transform.h"

namespace battle {
namespace {

struct PlayedRun {
    explicit PlayedRun(int32_t levelID) : battle({GameSystems().begin(), GameSystems().end()}) {
        battle.shows->loadScene = SampleScene;
        battle.run->LevelConstData.LevelID = levelID;
        battle.run->LevelConstData.ModeID = ConfigData().GetLevelByID(levelID)->Modes[0];
        battle.run->Players[0]->InitHeros({SampleHero(1), SampleHero(2)});
        battle.run->Players[0]->SwitchHero(1, true);
        battle.run->Players[0]->ConstData.WorldLv = 1;
        mode = RoguelikeGenerator::GenerateMode(battle.run->LevelConstData.ModeID, 0, 7);
        loading = GameCoreFacade::LoadLevel(mode, nullptr, false);
        level = GameSystemManager::Get<LevelSubSystem>();
    }

    // Everybody falls at once, until nobody comes any more.
    void ClearRoom() {
        for (int i = 0; i < 200 && GameEnvironment::Status() < GameStatus::Cleared; i++) {
            battle.Run(10);
            if (GameEnvironment::Status() == GameStatus::Battle)
                GameSystemManager::Get<CreatureSubSystem>()->KillAllMonsters();
        }
    }

    TestBattle battle;
    Ref<Mode> mode;
    Task<void> loading;
    Maybe<LevelSubSystem> level;
};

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
        ASSERT_TRUE(GameSystemManager::Get<CreatureSubSystem>()->MyOwnPlayer());
        run.battle.Input(GameInputType::TryShowingGate, {});
        run.battle.Run(1);
        ASSERT_TRUE(run.level->room->IsGateShowing());
        run.level->room->SetAtGatePos(GameSystemManager::Get<CreatureSubSystem>()->MyOwnPlayer()->transform, true);
        run.battle.Run(200);
        ASSERT_FALSE(run.level->room->IsGateShowing()); // the players went through
        run.level->EnterFloor(run.mode->FindNextLocation(run.level->room->location, nullptr), false);
    }
}

} // namespace
} // namespace battle
