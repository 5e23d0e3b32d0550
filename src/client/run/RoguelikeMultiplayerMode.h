// A multi-player run in lock-step. Inputs are sent to the battle server, which announces each logic frame with the
// inputs of all players, so every client computes the same.
#pragma once

#include "battle/levels/RoomTopologyLocation.h"
#include "client/run/IRogueLikeGameMode.h"
#include "framework/common/UpdateRunner.h"
#include "protocol/Request.h"

#include <deque>

namespace client {

class RoguelikeMultiplayerMode final : public IRogueLikeGameMode, public IUpdatable {
public:
    ~RoguelikeMultiplayerMode() override { Release(); }

    void Setup(const GameSetupComplete& callback) override;
    void Yield() override { isGameRunning_ = false; }
    void HandleInput(battle::GameInputType inputType, const battle::InputArguments& arguments) override;
    void GameLoadingReady(bool hasBossPerformance, battle::IRoomInfo* room, bool hasDoneWaves) override;
    void AllPlayerReady() override;
    void SyncFrame(const SyncFrameData& frame) override;
    void RequestEnterDoor(battle::IRoomInfo* room, bool passed, bool hasDoneWaves,
                          const battle::RoomTopologyLocation& nextLocation) override;
    void FinishEnterDoor() override;
    void Release() override;
    bool IsTimeShowsSupported() const override { return false; }
    std::pair<uint64_t, uint64_t> GetFrame() const override { return {frameCount_, totalFrameCount_}; }

    void Update() override;

private:
    static constexpr float HEART_BEAT_INTERVAL = 5; // seconds
    // A backlog, as after a reconnect, is worked off over several rendered frames.
    static constexpr int MostFramesAtOnce = 30;
    // An hour of frames. Frame numbers further ahead are ignored.
    static constexpr uint64_t MaxBacklog = 15 * 3600;

    uint64_t LastKnownFrame() const { return due_.empty() ? frameCount_ : due_.back().frame; }
    void CatchUp();
    void ApplyPause();
    void RunFrame(const SyncFrameData& frame);

    bool isGameRunning_ = false;
    bool isRegistered_ = false;
    battle::IRoomInfo* room_ = nullptr;
    battle::RoomTopologyLocation nextLocation_;
    bool isAtDoor_ = false;
    bool isLoading_ = false; // frames wait until the room is loaded
    bool hasDoneWaves_ = false;
    bool hasBossPerformance_ = false;
    uint64_t frameCount_ = 0;
    uint64_t totalFrameCount_ = 0;
    float heartbeatTimer_ = 0;
    float sendInputTimer_ = 0;
    float sendInputInterval_ = 0;
    std::deque<SyncFrameData> due_;
    std::deque<uint64_t> pausesDue_; // the frames after which the server has paused
    std::vector<protocol::BattleInput> inputBuffer_;
};

} // namespace client
