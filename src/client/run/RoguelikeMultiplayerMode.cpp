#include "client/run/RoguelikeMultiplayerMode.h"

#include "base/EngineLog.h"
#include "battle/levels/IRoomInfo.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/IGameShows.h"
#include "battle/shell/Shows.h"
#include "client/run/LocalClockMode.h"
#include "client/run/MultiFightController.h"
#include "client/run/RogueLikeGame.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/ui/common/LoadingView.h"
#include "client/ui/common/TransitionView.h"
#include "engine/shell/GameTime.h"
#include "platform/time/Time.h"

#include <algorithm>

namespace client {

using battle::GameCoreFacade;
using engine::GameTime;

void RoguelikeMultiplayerMode::Setup(const GameSetupComplete&) {
    if (!std::exchange(isRegistered_, true)) UpdateRunner::Instance().AddUpdate(this);
    frameCount_ = totalFrameCount_ = 0;
    isLoading_ = true;
    isAtDoor_ = false;
    heartbeatTimer_ = HEART_BEAT_INTERVAL;
    sendInputTimer_ = 0;
    sendInputInterval_ = 1.0f / static_cast<float>(std::max(1, ARPGBasicConfig::Instance().SyncInputFrame));
}

void RoguelikeMultiplayerMode::Release() {
    isGameRunning_ = false;
    due_.clear();
    pausesDue_.clear();
    if (std::exchange(isRegistered_, false)) UpdateRunner::Instance().RemoveUpdate(this);
}

void RoguelikeMultiplayerMode::HandleInput(battle::GameInputType inputType, const battle::InputArguments& a) {
    if (!isGameRunning_) return;
    inputBuffer_.push_back({.PlayerIndex = a.playerIndex,
                            .Integer0 = a.integer0,
                            .Integer1 = a.integer1,
                            .Integer2 = a.integer2,
                            .Vector0X = a.vector0.x,
                            .Vector0Y = a.vector0.y,
                            .Vector0Z = a.vector0.z,
                            .Vector1X = a.vector1.x,
                            .Vector1Y = a.vector1.y,
                            .Vector1Z = a.vector1.z,
                            .Type = static_cast<int32_t>(inputType)});
}

// --- rooms

void RoguelikeMultiplayerMode::GameLoadingReady(bool hasBossPerformance, battle::IRoomInfo* room, bool hasDoneWaves) {
    hasBossPerformance_ = hasBossPerformance;
    room_ = room;
    isLoading_ = false;
    hasDoneWaves_ = hasDoneWaves;
    MultiFightController::Instance().RequestMultiBattleReady();
}

void RoguelikeMultiplayerMode::AllPlayerReady() {
    if (isGameRunning_ || isLoading_ || isAtDoor_) return; // repeated after a reconnect
    if (!hasBossPerformance_ && room_) {
        ShowStoryBeforeRoom(room_, hasDoneWaves_);
        if (!room_->IsDroppedBP()) LoadingView::CloseImmediately();
        TransitionView::Close();
    }
    isGameRunning_ = true;
}

void RoguelikeMultiplayerMode::RequestEnterDoor(battle::IRoomInfo*, bool, bool hasDoneWaves,
                                                const battle::RoomTopologyLocation& nextLocation) {
    nextLocation_ = nextLocation;
    hasDoneWaves_ = hasDoneWaves;
    isGameRunning_ = false;
    isAtDoor_ = true;
    MultiFightController::Instance().RequestMultiBattleStateChange(protocol::MultiFightState::Pause);
}

void RoguelikeMultiplayerMode::FinishEnterDoor() {
    pausesDue_.push_back(LastKnownFrame());
    CatchUp();
}

// Runs after the last frame before the pause, so that every client leaves the room after the same frame.
void RoguelikeMultiplayerMode::ApplyPause() {
    if (!std::exchange(isAtDoor_, false)) {
        // Another client reported the same door late, and the server waits for all to be ready again.
        return MultiFightController::Instance().RequestMultiBattleReady();
    }
    isLoading_ = true;
    TransitionView::Show(false);
    RogueLikeGame::Instance().EnterFloor(nextLocation_, hasDoneWaves_);
}

// --- frames

void RoguelikeMultiplayerMode::SyncFrame(const SyncFrameData& frame) {
    if (!isRegistered_) return; // the run is being quit
    if (frame.frame > frameCount_ + MaxBacklog) {
        EngineLog::Error("A frame of the battle server is too far ahead, and is ignored.");
        return;
    }
    if (frame.frame <= LastKnownFrame()) return;
    due_.push_back(frame);
    CatchUp();
}

void RoguelikeMultiplayerMode::CatchUp() {
    for (int i = 0; i < MostFramesAtOnce && !isLoading_; i++) {
        if (!pausesDue_.empty() && frameCount_ >= pausesDue_.front()) {
            pausesDue_.pop_front();
            ApplyPause();
            continue;
        }
        if (due_.empty()) return;
        AllPlayerReady(); // the others may have begun while this client was loading
        const SyncFrameData next = due_.front();
        frameCount_++;
        totalFrameCount_++;
        if (frameCount_ >= next.frame) due_.pop_front();
        RunFrame(next);
    }
}

void RoguelikeMultiplayerMode::RunFrame(const SyncFrameData& frame) {
    RogueLikeGame::Instance().RunFrame([&] {
        for (const Instruction& instruction : frame.instructions) {
            const auto [inputType, arguments] = Util::GetInput(instruction);
            GameCoreFacade::HandleInput(inputType, arguments);
        }
        const auto [deltaTime, updatesAI] = GameTime::BeginTick(GameTime::LogicFrameInterval());
        GameCoreFacade::Tick(deltaTime, updatesAI);
        if (const auto shows = battle::Shows::GameShows()) shows->UpdateAll(GameTime::LogicFrameInterval());
    });
    GameTime::EndTick(); // also when the frame failed, or this client would fall out of step
}

void RoguelikeMultiplayerMode::Update() {
    CatchUp();
    const float delta = Time::Delta();
    heartbeatTimer_ -= delta;
    if (heartbeatTimer_ < 0) {
        heartbeatTimer_ = HEART_BEAT_INTERVAL;
        MultiFightController::Instance().RequestHeartBeat();
    }
    sendInputTimer_ += delta;
    if (sendInputTimer_ <= sendInputInterval_) return;
    sendInputTimer_ -= sendInputInterval_;
    if (!inputBuffer_.empty())
        MultiFightController::Instance().RequestSendBattleOperation(std::exchange(inputBuffer_, {}));
}

} // namespace client
