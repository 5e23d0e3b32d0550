// A whole run of a level of the sample world, with its client: rooms load when players go through the gate, dialogs are
// answered, and computer players sit at the controls.
//
//   PlayedRun run(2);
//   EXPECT_TRUE(run.Play(600));       seconds of battle time: whether the run came to its end
//   run.run().Players[0]->...
#pragma once

#include "battle/ComputerPlayer.h"
#include "battle/Sample.h"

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

        DPTaskEventHandlerDouble tasks;
        std::optional<std::pair<RoomTopologyLocation, bool>> next; // the room that players go to
    };

public:
    explicit PlayedRun(int32_t levelID, int32_t playerCount = 1, int64_t seed = 7)
        : battle({GameSystems().begin(), GameSystems().end()}, playerCount) {
        battle.shows->loadScene = SampleScene;
        const LevelDefine& define = *ConfigData().GetLevelByID(levelID);
        LevelConstData& level = battle.run->LevelConstData;
        level.LevelID = levelID;
        level.ModeID = define.Modes[0];
        level.FightType = playerCount == 1 ? FightType::Single : FightType::Pve;
        RandomExtensions::SetSeed(seed);
        for (int32_t i = 0; i < playerCount; i++) {
            RGPlayer& player = *battle.run->Players[static_cast<size_t>(i)];
            player.ConstData.PlayerID = i + 1;
            player.ConstData.WorldLv = 1;
            player.InitHeros({SampleHero(1, HeroLevel), SampleHero(2, HeroLevel)});
            player.SwitchHero(1, true);
            for (const CardRelicDefine& card : ConfigData().CardRelic) player.OwnCards.push_back(card.ID);
            players.emplace_back(battle, i);
        }
        battle.run->LocateMyOwnPlayer(1);
        battle.run->BuildData();
        mode = RoguelikeGenerator::GenerateMode(level.ModeID, 0, seed);
        GameRisingEvent::AddHandler(client);
        loading = GameCoreFacade::LoadLevel(mode, nullptr, false);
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

    // Where it is, for failing tests.
    std::string Describe() const {
        const Ref<Room> room = GameSystemManager::Get<LevelSubSystem>()->room;
        return Format("after {0} frames in room {1} at {2}, status {3}", frames,
                      room && room->extRoomDef ? room->extRoomDef->ID : 0,
                      room ? room->location : RoomTopologyLocation(), GameEnvironment::Status());
    }

    static constexpr int32_t HeroLevel = 30;
    TestBattle battle;
    const Ref<Client> client = Make<Client>(battle.client);
    Ref<Mode> mode;
    Task<void> loading;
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
            } else if (call.operation == "OnPlayerResurgenceDialog") {
                const auto* player = call.Get<IPlayerCreatureInfo*>(0);
                battle.Input(GameInputType::Revive, {.playerIndex = player->Client()->PlayerIndex,
                                                     .integer2 = static_cast<int32_t>(ReviveCostType::Fodder)});
            } else if (call.operation == "OnPlayerRechallengeFinalBossDialog") {
                battle.Input(GameInputType::ConfirmRechallengeFinalBossRoom, {.integer0 = 1});
            } else if (call.operation == "OpenRiftInteractionUI") {
                battle.Input(GameInputType::ConfirmRiftInteraction, {.integer0 = call.Get<int32_t>(0)});
            }
        }
        if (const auto next = std::exchange(client->next, std::nullopt))
            GameCoreFacade::Level.EnterFloor(next->first, next->second);
    }
};

} // namespace battle
