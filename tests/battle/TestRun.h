// A whole run through a level of the sample world.
//
//   TestRun run(1);                                    the level, its first hero with another one beside it
//   run.ClearRoom();                                   everybody falls at once
//   run.EnterNextRoom();                               through the gate, which has to be there
//   EXPECT_TRUE(run.PlayBy("AutoDagger", 300));        or a tree plays to the end, within so many seconds
#pragma once

#include "battle/Sample.h"
#include "battle/TestBattle.h"

#include "battle/ai/CreatureBehaviorTree.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/RoguelikeGenerator.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameSystems.h"
#include "config/records/LevelDefine.h"

namespace battle {

// The constructor prepares player, mode and scene and starts loading the level; frames pass only
// when a test calls a method that runs them. Rooms are entered directly through the level system,
// whether or not the hero stands at a gate.
class TestRun {
public:
    // `heroes` must not be empty, as its first entry becomes the current hero.
    explicit TestRun(int32_t levelID, std::vector<int32_t> heroes = {1, 2})
        : battle({GameSystems().begin(), GameSystems().end()}) {
        // Set before LoadLevel, so that the loader is there when a scene is asked for.
        battle.shows->loadScene = SampleScene;
        battle.run->LevelConstData.LevelID = levelID;
        battle.run->LevelConstData.ModeID = ConfigData().GetLevelByID(levelID)->Modes[0];
        std::vector<Ref<HeroProto>> protos;
        for (const int32_t heroID : heroes) protos.push_back(SampleHero(heroID));
        battle.run->Players[0]->InitHeros(protos);
        battle.run->Players[0]->SwitchHero(heroes[0], true);
        battle.run->Players[0]->ConstData.WorldLv = 1;
        mode = RoguelikeGenerator::GenerateMode(battle.run->LevelConstData.ModeID, 0, 7);
        // The task is kept in a member, so that it outlives the constructor while later frames
        // run.
        loading = GameCoreFacade::LoadLevel(mode, nullptr, false);
        level = GameSystemManager::Get<LevelSubSystem>();
    }

    // Looked up anew each time and possibly empty, which is why PlayBy tests it before use.
    Maybe<PlayerCreature> Hero() const { return GameSystemManager::Get<CreatureSubSystem>()->MyOwnPlayer(); }

    void ClearRoom() {
        // Relies on the order of the statuses: those below Cleared are still to be played. It
        // stops after 200 rounds of 10 frames, about 67 seconds of battle, without reporting it,
        // so a test has to check the status itself.
        for (int i = 0; i < 200 && GameEnvironment::Status() < GameStatus::Cleared; i++) {
            battle.Run(10);
            // Repeated in every round, because monsters may appear after the first ones have
            // fallen.
            if (GameEnvironment::Status() == GameStatus::Battle)
                GameSystemManager::Get<CreatureSubSystem>()->KillAllMonsters();
            LeaveKeepers();
        }
    }
    // Without a word.
    void LeaveKeepers() {
        // Only queues the input, which the next Run hands over in its first frame.
        if (GameEnvironment::IsInEventState())
            battle.Input(GameInputType::Purchase,
                         {.integer0 = static_cast<int32_t>(PurchaseAction::Finish), .integer2 = -1});
    }
    void EnterNextRoom() { level->EnterFloor(mode->FindNextLocation(level->room->location, nullptr), false); }

    // Returns true once the status is End, and false when the time is up, at 30 frames a second:
    // 300 seconds are 9000 rounds of one frame.
    bool PlayBy(const std::string& tree, int32_t seconds) {
        for (int32_t frame = 0; frame < seconds * 30; frame++) {
            if (GameEnvironment::Status() == GameStatus::End) return true;
            // Assembles the tree again whenever the hero has none or a different one, and leaves a
            // matching one alone so that it keeps its progress.
            if (Hero() && (!Hero()->behaviorTree || Hero()->behaviorTree->BehaviorName() != tree))
                Hero()->AssembleAI(tree);
            if (GameEnvironment::Status() == GameStatus::Cleared && !level->room->IsGateShowing())
                battle.Input(GameInputType::TryShowingGate, {});
            LeaveKeepers();
            battle.Run(1);
            // The log is read after the frame and emptied at the end of the round. Without that,
            // one OnEnterDoor would enter another room in every following round.
            if (battle.client->Count("OnEnterDoor") > 0) EnterNextRoom();
            ReadStory();
            battle.client->Clear();
        }
        return false;
    }

    // The player reads at once, and takes the first answer.
    void ReadStory() {
        constexpr std::pair<const char*, GameInputType> answers[] = {
            {"ShowNarrationUI", GameInputType::NarrationEnd},
            {"ShowDialogSentence", GameInputType::DialogSentenceEnd},
            {"ShowChoice", GameInputType::StoryChoice}};
        // These answers are used in the next frame, since Run has already taken the inputs of this
        // one.
        for (const auto& [shown, answer] : answers)
            if (battle.client->Count(shown) > 0) battle.Input(answer);
    }

    TestBattle battle;
    Ref<Mode> mode;
    Task<void> loading;
    Maybe<LevelSubSystem> level;
};

} // namespace battle
