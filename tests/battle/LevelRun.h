// A run of a level in the sample world, with a client that loads the next room when the players enter the gate. Derived
// classes provide the inputs: PlayedRun has players, ReplayedRun uses a recording.
#pragma once

#include "battle/Sample.h"
#include "battle/TestBattle.h"

#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/RoguelikeGenerator.h"
#include "battle/rundata/GameArchive.h"
#include "battle/shell/Doubles.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameEvents.h"
#include "battle/shell/GameRisingEvent.h"
#include "battle/shell/GameSystems.h"
#include "battle/shell/RandomExtensions.h"
#include "config/enums/PlayMode.h"
#include "config/records/CardRelicDefine.h"
#include "config/records/LevelDefine.h"

#include <functional>
#include <optional>

namespace battle {

class LevelRun {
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
        // A level is also won when the keepers of its last room have finished.
        void OnRogueEvent(int32_t eventIndex, RogueEventStage stage, const Table* args) override {
            GameEventHandlerDouble::OnRogueEvent(eventIndex, stage, args);
            if (stage == RogueEventStage::EventFinished && GameEnvironment::Status() == GameStatus::Cleared &&
                GameSystemManager::Get<LevelSubSystem>()->IsPassableFloor())
                passed = true;
        }

        DPTaskEventHandlerDouble tasks;
        std::optional<std::pair<RoomTopologyLocation, bool>> next; // the next room to load
        std::vector<int32_t> fallen;                               // players who were asked about a revival
        bool passed = false;                                       // the level was won
    };

public:
    struct Options {
        int32_t playerCount = 1;
        battle::FightType fightType = FightType::Single;
        int64_t seed = 7;
        int32_t heroLevel = 30;
        int32_t strength = 1; // factor for the heroes' life and attack
        int32_t infiniteModeID = 0;
        int32_t firstRoomID = 0;              // replaces the level's first room
        std::vector<int32_t> heroes = {1, 2}; // for each player; the first one fights
        std::string layout = {};              // JSON of a mode; replaces the layout generated from the seed
        // These aren't part of recordings.
        int32_t localPlayer = 0;
        int32_t modeID = 0; // 0: the level's first one
        std::vector<ChallengeProto> challenges = {};
        std::function<void(RGPlayer&)> prepare = {};

        BASE_RECORD(Options, playerCount, fightType, seed, heroLevel, strength, infiniteModeID, firstRoomID, heroes,
                    layout)
    };

    LevelRun(int32_t levelID, const Options& options)
        : battle({GameSystems().begin(), GameSystems().end()}, options.playerCount) {
        Prepare(levelID, options);
        mode = options.layout.empty() ? MakeMode(options.seed) : Mode::FromJson(options.layout);
        if (options.firstRoomID != 0) mode->FloorList[0]->RoomList[0]->RoomID = options.firstRoomID;
        layout = ToJson(*mode);
        Load(nullptr);
    }
    // Resumes a snapshot.
    LevelRun(const Ref<BreakPoint>& snapshot, const std::string& runLayout)
        : battle(
              {GameSystems().begin(), GameSystems().end()}, [&] { return GameArchive::GeneratePlayer(*snapshot); },
              snapshot->Basic.Sequence),
          mode(Mode::FromJson(runLayout)),
          layout(runLayout) {
        Load(snapshot);
    }
    virtual ~LevelRun() = default;

    virtual void Step() = 0; // runs one logic frame

    bool IsOver() {
        const Context::Scope inside(battle.context);
        return GameEnvironment::Status() == GameStatus::End || client->passed;
    }
    // Plays this many seconds of battle time. Returns true if the run has ended.
    bool Play(int32_t seconds) {
        for (int32_t i = 0; i < seconds * 30 && !IsOver(); i++) Step();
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
    // Finishes the current events without trading.
    void LeaveKeepers() {
        for (int32_t i = 0; GameEnvironment::IsInEventState() && i < battle.run->PlayerCount(); i++)
            battle.Input(GameInputType::Purchase,
                         {.playerIndex = i, .integer0 = static_cast<int32_t>(PurchaseAction::Finish), .integer2 = -1});
    }
    // Call after the players have entered the gate.
    void EnterNextRoom() {
        const Context::Scope inside(battle.context);
        if (const auto next = std::exchange(client->next, std::nullopt))
            GameCoreFacade::Level.EnterFloor(next->first, next->second);
    }

    // Describes the position in the run, for failing tests.
    std::string Describe() {
        const Context::Scope inside(battle.context);
        const Ref<Room> room = level->room;
        return Format("after {0} frames in room {1} at {2}, status {3}", frames,
                      room && room->extRoomDef ? room->extRoomDef->ID : 0,
                      room ? room->location : RoomTopologyLocation(), GameEnvironment::Status());
    }

    TestBattle battle;
    const Ref<Client> client = Make<Client>(battle.client);
    Ref<Mode> mode;
    std::string layout; // the initial layout as JSON
    Task<void> loading;
    Maybe<LevelSubSystem> level;
    int32_t frames = 0;
    std::function<void()> onInputs; // called when the inputs of the next frame are in battle.Inputs()

protected:
    void Tick() {
        const Context::Scope inside(battle.context);
        if (loading.IsDone()) loading.Result(); // rethrows a loading error
        if (onInputs) onInputs();
        battle.Run(1);
        frames++;
        // Creature AI runs in every other frame. Always load rooms in such a frame, so that runs stay comparable if
        // they need a different number of frames to get there.
        if (GameTime::FrameCount() % GameTime::AIUpdateInterval == 0) EnterNextRoom();
    }

private:
    void Prepare(int32_t levelID, const Options& options) {
        const LevelDefine& define = *ConfigData().GetLevelByID(levelID);
        LevelConstData& data = battle.run->LevelConstData;
        data.LevelID = levelID;
        data.ModeID = options.modeID != 0 ? options.modeID : define.Modes[0];
        data.InfiniteModeID = options.infiniteModeID;
        data.CatchMonsterRegionID = define.PlayMode == PlayMode::Catch ? 1 : 0;
        data.FightType = options.fightType;
        for (int32_t i = 0; i < define.ContainChallengeID.Count(); i++)
            battle.run->Challenges.push_back({define.ContainChallengeID[i], define.ContainChallengeLevel.Get(i)});
        for (const ChallengeProto& challenge : options.challenges) battle.run->Challenges.push_back(challenge);
        for (const Ref<RGPlayer>& player : battle.run->Players) {
            player->ConstData.PlayerID = player->PlayerIndex + 1;
            player->ConstData.WorldLv = 1;
            std::vector<Ref<HeroProto>> heroes;
            for (const int32_t heroID : options.heroes) heroes.push_back(SampleHero(heroID, options.heroLevel));
            for (size_t i = 0; define.PlayMode == PlayMode::Trophy && i < heroes.size(); i++)
                heroes[i]->TrophyHeroType = static_cast<TrophyHeroType>(i + 1); // A, B and C
            player->InitHeros(heroes);
            player->SwitchHero(options.heroes[0], true);
            for (const CardRelicDefine& card : ConfigData().CardRelic) player->OwnCards.push_back(card.ID);
            for (const LevelDefine& level : ConfigData().Level) player->UnlockedMainlineLevelID.push_back(level.ID);
            for (const Attribute attribute : {Attribute::MaxHP, Attribute::Attack})
                player->CommonExternalPropertyAdditions.push_back(
                    {attribute, BuffPropertyFormulaPos::AdditionRate, options.strength - 1});
            if (options.prepare) options.prepare(*player);
        }
        battle.run->LocateMyOwnPlayer(options.localPlayer + 1);
    }
    // Runs before the battle, so it isn't part of its log.
    Ref<Mode> MakeMode(int64_t seed) {
        const GameCoreProcessRecorder::Pause silence;
        return RoguelikeGenerator::GenerateMode(battle.run->LevelConstData.ModeID, 0, seed);
    }
    void Load(const Ref<BreakPoint>& snapshot) {
        battle.shows->loadScene = SampleScene;
        GameRisingEvent::AddHandler(client);
        level = GameSystemManager::Get<LevelSubSystem>();
        loading = GameCoreFacade::LoadLevel(mode, snapshot, false);
    }
};

} // namespace battle
