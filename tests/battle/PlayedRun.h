// A whole run of a level of the sample world, with its client: rooms load when players go through the gate, dialogs are
// answered, and computer players sit at the controls.
//
//   PlayedRun run(2);
//   EXPECT_TRUE(run.Play(600)) << run.Describe();       seconds of battle time: whether the run came to its end
//   EXPECT_TRUE(run.PlayBy("AutoBow", 600));            or a tree plays, in place of the players
//   run.ClearRoom();                                    or everybody falls at once
#pragma once

#include "battle/ComputerPlayer.h"
#include "battle/Sample.h"

#include "battle/ai/CreatureBehaviorTree.h"
#include "battle/levels/RoguelikeGenerator.h"
#include "battle/shell/Doubles.h"
#include "battle/shell/GameEvents.h"
#include "battle/shell/GameRisingEvent.h"
#include "battle/shell/GameSystems.h"
#include "battle/shell/RandomExtensions.h"
#include "config/records/CardRelicDefine.h"
#include "config/records/LevelDefine.h"

namespace battle {

class PlayedRun {
    struct Client final : GameEventHandlerDouble {
        explicit Client(const Ref<CallLog>& log) : GameEventHandlerDouble(log), tasks(log) {}
        IDPTaskEventHandler* DPTaskEvent() override { return &tasks; }
        void OnEnterDoor(IRoomInfo*, bool, bool hasDoneWaves, const RoomTopologyLocation& nextLocation) override {
            next = {nextLocation, hasDoneWaves};
        }
        void OnPlayerResurgenceDialog(IPlayerCreatureInfo* player, const GameplayLifeDefine*, bool) override {
            fallen.push_back(player->Client()->PlayerIndex);
        }
        void OnRoomCleaned(IRoomInfo*, bool hasPassed, RoomClearEvent, int32_t) override { passed = hasPassed; }

        DPTaskEventHandlerDouble tasks;
        std::optional<std::pair<RoomTopologyLocation, bool>> next; // the room that players go to
        std::vector<int32_t> fallen;                               // players who are asked if they want to revive
        bool passed = false;                                       // the level is won
    };

public:
    struct Options {
        int32_t playerCount = 1;
        battle::FightType fightType = FightType::Single;
        int64_t seed = 7;
        int32_t heroLevel = 30;
        int32_t infiniteModeID = 0;
        int32_t catchMonsterRegionID = 0;
        int32_t firstRoomID = 0;              // in place of the level's own
        std::vector<int32_t> heroes = {1, 2}; // of each player; the first one fights
        std::function<void(RGPlayer&)> prepare = {};
    };

    explicit PlayedRun(int32_t levelID) : PlayedRun(levelID, Options()) {}
    PlayedRun(int32_t levelID, Options options)
        : battle({GameSystems().begin(), GameSystems().end()}, options.playerCount) {
        battle.shows->loadScene = SampleScene;
        const LevelDefine& define = *ConfigData().GetLevelByID(levelID);
        LevelConstData& data = battle.run->LevelConstData;
        data.LevelID = levelID;
        data.ModeID = define.Modes[0];
        data.InfiniteModeID = options.infiniteModeID;
        data.CatchMonsterRegionID = options.catchMonsterRegionID;
        data.FightType = options.fightType;
        RandomExtensions::SetSeed(options.seed);
        for (int32_t i = 0; i < options.playerCount; i++) {
            RGPlayer& player = *battle.run->Players[static_cast<size_t>(i)];
            player.ConstData.PlayerID = i + 1;
            player.ConstData.WorldLv = 1;
            std::vector<Ref<HeroProto>> heroes;
            for (const int32_t heroID : options.heroes) heroes.push_back(SampleHero(heroID, options.heroLevel));
            player.InitHeros(heroes);
            player.SwitchHero(options.heroes[0], true);
            for (const CardRelicDefine& card : ConfigData().CardRelic) player.OwnCards.push_back(card.ID);
            for (const LevelDefine& level : ConfigData().Level) player.UnlockedMainlineLevelID.push_back(level.ID);
            if (options.prepare) options.prepare(player);
        }
        battle.run->LocateMyOwnPlayer(1);
        battle.run->BuildData();
        // Which may add team mates.
        for (int32_t i = 0; i < battle.run->PlayerCount(); i++) players.emplace_back(battle, i);
        mode = RoguelikeGenerator::GenerateMode(data.ModeID, 0, options.seed);
        GameRisingEvent::AddHandler(client);
        if (options.firstRoomID != 0) mode->FloorList[0]->RoomList[0]->RoomID = options.firstRoomID;
        loading = GameCoreFacade::LoadLevel(mode, nullptr, false);
        level = GameSystemManager::Get<LevelSubSystem>();
    }

    bool IsOver() const { return GameEnvironment::Status() == GameStatus::End; }

    void Step() {
        const Context::Scope inside(battle.context);
        if (loading.IsDone()) loading.Result(); // throws what it failed with
        for (ComputerPlayer& player : players) player.Act();
        battle.Run(1);
        frames++;
        AnswerCalls();
    }

    bool Play(int32_t seconds) {
        for (int32_t i = 0; i < seconds * 30 && !IsOver(); i++) Step();
        return IsOver();
    }
    bool PlayBy(const std::string& tree, int32_t seconds) {
        players.clear();
        for (int32_t i = 0; i < seconds * 30 && !IsOver(); i++) {
            const auto hero = Hero();
            if (hero && (!hero->behaviorTree || hero->behaviorTree->BehaviorName() != tree)) hero->AssembleAI(tree);
            LeaveKeepers();
            Step();
        }
        return IsOver();
    }

    Maybe<PlayerCreature> Hero() const { return GameSystemManager::Get<CreatureSubSystem>()->MyOwnPlayer(); }

    void ClearRoom() {
        for (int i = 0; i < 200 && GameEnvironment::Status() < GameStatus::Cleared; i++) {
            battle.Run(10);
            if (GameEnvironment::Status() == GameStatus::Battle)
                GameSystemManager::Get<CreatureSubSystem>()->KillAllMonsters();
            LeaveKeepers();
        }
    }
    // Without a word.
    void LeaveKeepers() {
        if (GameEnvironment::IsInEventState())
            battle.Input(GameInputType::Purchase,
                         {.integer0 = static_cast<int32_t>(PurchaseAction::Finish), .integer2 = -1});
    }
    // Once the players have gone through the gate.
    void EnterNextRoom() {
        if (const auto next = std::exchange(client->next, std::nullopt))
            GameCoreFacade::Level.EnterFloor(next->first, next->second);
    }

    // Where it is, for failing tests.
    std::string Describe() const {
        const Ref<Room> room = level->room;
        return Format("after {0} frames in room {1} at {2}, status {3}", frames,
                      room && room->extRoomDef ? room->extRoomDef->ID : 0,
                      room ? room->location : RoomTopologyLocation(), GameEnvironment::Status());
    }

    TestBattle battle;
    const Ref<Client> client = Make<Client>(battle.client);
    Ref<Mode> mode;
    Task<void> loading;
    Maybe<LevelSubSystem> level;
    std::vector<ComputerPlayer> players;
    int32_t frames = 0;

private:
    // What a client does when it is told of something.
    void AnswerCalls() {
        const std::vector<Call> calls = battle.client->Calls();
        battle.client->Clear();
        for (const Call& call : calls) {
            if (call.operation == "OnRequestShowingGate") {
                battle.Input(GameInputType::TryShowingGate);
            } else if (call.operation == "ShowDialogSentence") {
                battle.Input(GameInputType::DialogSentenceEnd);
            } else if (call.operation == "ShowNarrationUI") {
                battle.Input(GameInputType::NarrationEnd);
            } else if (call.operation == "ShowChoice") {
                battle.Input(GameInputType::StoryChoice);
            } else if (call.operation == "OnPlayerRechallengeFinalBossDialog") {
                battle.Input(GameInputType::ConfirmRechallengeFinalBossRoom, {.integer0 = 1});
            } else if (call.operation == "OpenRiftInteractionUI") {
                battle.Input(GameInputType::ConfirmRiftInteraction, {.integer0 = call.Get<int32_t>(0)});
            }
        }
        for (const int32_t player : std::exchange(client->fallen, {}))
            battle.Input(GameInputType::Revive,
                         {.playerIndex = player, .integer2 = static_cast<int32_t>(ReviveCostType::Fodder)});
        EnterNextRoom();
    }
};

} // namespace battle
