// Lets a test play runs without their presentation. While it exists, a computer player is at the controls and answers
// the dialogs of stories and rifts.
//
//   HeadlessRuns runs([&] { game.Run(1.0 / 30); });
//   AdventureController::Instance().RequestStartFight(1);
//   runs.Play([] { return GameEnvironment::Status() == GameStatus::Battle; });
#pragma once

#include "battle/ComputerPlayer.h"
#include "battle/Sample.h"
#include "battle/rundata/RGDataManager.h"
#include "client/app/Stages.h"
#include "client/run/InputDispacher.h"
#include "client/run/RogueLikeGame.h"
#include "client/support/TestGame.h"
#include "client/ui/common/FGUIBase.h"
#include "framework/mvc/UIManager.h"

#include <functional>
#include <optional>

namespace client {

class HeadlessRuns {
public:
    // `step` advances the client by one rendered frame.
    explicit HeadlessRuns(std::function<void()> step) : step_(std::move(step)) {
        makeShowsBefore_ = std::exchange(RogueLikeGame::MakeShows, [this] {
            shows = Make<battle::HeadlessShows>();
            shows->loadScene = battle::SampleScene;
            shows->log->Start();
            return Ref<battle::IGameShows>(shows);
        });
    }
    ~HeadlessRuns() { RogueLikeGame::MakeShows = makeShowsBefore_; }
    HeadlessRuns(const HeadlessRuns&) = delete;

    // Until the condition holds, the battle stage is left, or a quarter of an hour has passed.
    void Play(const std::function<bool()>& until = [] { return false; }) {
        const auto own = battle::RGDataManager::Instance().MyOwnPlayer();
        battle::ComputerPlayer player(
            [](battle::GameInputType type, const battle::InputArguments& arguments) {
                InputDispacher::HandleInput(type, arguments, false);
            },
            own ? own->PlayerIndex : 0);
        if (attention) player.reflexes.emplace(*attention);
        for (int i = 0; i < 30 * 900 && IsInBattleStage() && !until(); i++) {
            if (battle::GameSystemManager::Initialized()) player.Act();
            step_();
            if (IsInBattleStage()) AnswerShows();
            if (const auto result = UIManager::Instance().GetUI<FGUIBase>(NamedView("BattleResultView")))
                result->ContentPanel()->FireClick();
        }
    }

    // Where the run is, for the message of a failing test.
    static std::string Describe() {
        if (!battle::GameSystemManager::Initialized()) return "no battle";
        const auto room = battle::GameCoreFacade::Level.GetCurrentRoomInfo();
        return Format("frame {0}, status {1}, at {2}", engine::GameTime::FrameCount(),
                      battle::GameEnvironment::Status(), room ? room->Location() : battle::RoomTopologyLocation());
    }

    Ref<battle::HeadlessShows> shows; // of the latest run
    std::optional<float> attention;   // the share of attacks that the player dodges; without it, none

private:
    void AnswerShows() {
        for (const battle::Call& call : std::vector(shows->log->Calls())) {
            if (call.operation == "ShowDialogSentence") InputDispacher::NextSentenceDialog();
            if (call.operation == "ShowNarrationUI") InputDispacher::NarrationEnd();
            if (call.operation == "ShowChoice") InputDispacher::StoryChoice(0);
            if (call.operation == "OpenRiftInteractionUI") InputDispacher::ConfirmRiftInteraction(call.Get<int32_t>(0));
        }
        shows->log->Clear();
    }

    std::function<void()> step_;
    std::function<Ref<battle::IGameShows>()> makeShowsBefore_;
};

} // namespace client
