// A battle for tests: in its own context, without a client, stepped manually.
//
//   TestBattle battle({GameSystem<BuffSubSystem>(300)});       with the required subsystems
//   battle.Input(GameInputType::StoryChoice, {.integer0 = 2});
//   battle.Run(30);                                            logic frames
//   EXPECT_EQ(battle.client->Count("OnShowGate"), 1);          calls and events for the client
//   EXPECT_EQ(battle.ActionLog(), "...");
//
// Its context is current until it is destroyed. With several battles, use a Context::Scope of each one's `context`.
#pragma once

#include "base/Context.h"
#include "battle/rundata/RGData.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "battle/shell/GameInput.h"
#include "battle/shell/GameSystemBase.h"
#include "battle/shell/Headless.h"
#include "engine/shell/GameEnvironment.h"
#include "engine/shell/GameTime.h"

#include <functional>
#include <string>
#include <utility>
#include <vector>

namespace battle {

class TestBattle {
public:
    explicit TestBattle(std::vector<GameSystemEntry> systems = {}, int32_t playerCount = 1)
        : TestBattle(
              std::move(systems), [=] { return RunFor(playerCount); }, 1) {}
    // `initSeq` is the first id of the battle.
    TestBattle(std::vector<GameSystemEntry> systems, const std::function<Ref<RGData>()>& makeRun, int32_t initSeq)
        : run(makeRun()) {
        GameCoreProcessRecorder::EnableLog();
        client->Start();
        GameCoreFacade::Launch(run, GameMode::Game, shows, HeadlessEvents(client), initSeq, systems);
        GameTime::SetFPS(30, 60);
    }
    ~TestBattle() {
        const Context::Scope inside(context);
        if (GameSystemManager::Initialized()) GameCoreFacade::Quit();
    }

    void Input(GameInputType inputType, const InputArguments& arguments = {}) {
        inputs_.emplace_back(inputType, arguments);
    }
    // The inputs for the next frame.
    const std::vector<std::pair<GameInputType, InputArguments>>& Inputs() const { return inputs_; }

    // The inputs are used in the first frame.
    void Run(int32_t frames) {
        const Context::Scope inside(context);
        for (int32_t i = 0; i < frames; i++) {
            const auto [deltaTime, updatesAI] = GameTime::BeginTick(GameTime::LogicFrameInterval());
            for (const auto& [inputType, arguments] : std::exchange(inputs_, {}))
                GameCoreFacade::HandleInput(inputType, arguments);
            GameCoreFacade::Tick(deltaTime, updatesAI);
            GameTime::EndTick();
        }
    }

    // Returns the complete log, one line per action.
    std::string ActionLog() {
        const Context::Scope inside(context);
        return GameCoreProcessRecorder::BuildLog();
    }

    Context context;

private:
    static Ref<RGData> RunFor(int32_t playerCount) {
        const Ref<RGData> data = Make<RGData>();
        for (int32_t i = 0; i < playerCount; i++) {
            data->Players.push_back(Make<RGPlayer>());
            data->Players.back()->PlayerIndex = i;
        }
        return data;
    }

    const Context::Scope scope_{context};
    std::vector<std::pair<GameInputType, InputArguments>> inputs_;

public:
    const Ref<HeadlessShows> shows = Make<HeadlessShows>();
    const Ref<CallLog> client = shows->log;
    const Ref<RGData> run;
};

} // namespace battle
