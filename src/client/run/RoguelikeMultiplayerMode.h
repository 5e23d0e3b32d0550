// A run of several players. The battle server says when a frame runs, and with which inputs: all clients compute the
// same. What the player does is sent there, and comes back.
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
    // Whoever was away catches up over several rendered frames.
    static constexpr int MostFramesAtOnce = 30;
    // An hour: a server that is further ahead can't mean it.
    static constexpr uint64_t LongestLeap = 15 * 3600;

    void CatchUp();
    void RunFrame(const SyncFrameData& frame);

    bool isGameRunning_ = false;
    bool isRegistered_ = false;
    battle::IRoomInfo* room_ = nullptr;
    battle::RoomTopologyLocation nextLocation_;
    bool isAtDoor_ = false;
    bool isLoading_ = false;
    bool hasDoneWaves_ = false;
    bool hasBossPerformance_ = false;
    uint64_t frameCount_ = 0;
    uint64_t totalFrameCount_ = 0;
    float heartbeatTimer_ = 0;
    float sendInputTimer_ = 0;
    float sendInputInterval_ = 0;
    std::deque<SyncFrameData> due_;
    std::vector<protocol::BattleInput> inputBuffer_;
};

} // namespace client
