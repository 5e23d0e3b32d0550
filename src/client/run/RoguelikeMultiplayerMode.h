// A multi-player run in lock-step. Inputs are sent to the battle server, which announces each logic frame with the
// inputs of all players, so every client computes the same.
//
// A client that was disconnected, or has joined its run again, gets the frames that it has missed and computes them
// before it goes on. Inputs that were lost with the connection are sent again. The clients send one another a hash of
// their battle's state, and one whose battle differs leaves the run.
#pragma once

#include "base/OwnerScope.h"
#include "battle/levels/RoomTopologyLocation.h"
#include "client/run/IRogueLikeGameMode.h"
#include "framework/common/UpdateRunner.h"
#include "protocol/Request.h"

#include <deque>
#include <map>
#include <unordered_map>

namespace client {

class RoguelikeMultiplayerMode final : public IRogueLikeGameMode, public IUpdatable {
public:
    ~RoguelikeMultiplayerMode() override { Release(); }

    void Setup() override;
    void Yield() override { isGameRunning_ = false; }
    void HandleInput(battle::GameInputType inputType, const battle::InputArguments& arguments) override;
    bool IsInputPending(battle::GameInputType inputType) const override;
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
    // How long the server has to return the player's "give up" before the run is left without it.
    static constexpr float SecondsToGiveUp = 3;
    // After a reconnect and all missed frames, or in a new room: until then, what the server has got has come back.
    static constexpr float SecondsToRepeat = 1;
    // A connection that is back at once needs no notice.
    static constexpr float SecondsToNotice = 0.5f;
    // While the next room waits for others.
    static constexpr float SecondsBetweenTips = 3;
    // A backlog, as after a reconnect, is worked off over several rendered frames.
    static constexpr int MostFramesAtOnce = 30;
    // An hour of frames. Frame numbers further ahead are ignored.
    static constexpr uint64_t MaxBacklog = 15 * 3600;
    static constexpr uint64_t FramesBetweenHashes = 15;
    // Until the hashes of all players have arrived.
    static constexpr uint64_t FramesToCompare = 5 * FramesBetweenHashes;
    // The clients of the others send their hashes once a second, unless they are away.
    static constexpr uint64_t FramesOfSilence = 20 * FramesBetweenHashes;

    uint64_t LastKnownFrame() const { return due_.empty() ? frameCount_ : due_.back().frame; }
    void OnConnected();
    Task<> TellOfOutage();
    Task<> TellOfWaiting();
    void CatchUp();
    void ApplyPause();
    void ReportReady();
    void RunFrame(const SyncFrameData& frame);
    void SendInputs();
    void ForgetInputsOfRoom();
    void RepeatLostMessages();
    void ForgetReturned(const Instruction& instruction);
    void SendHash();
    void CompareHash(const Instruction& other);
    void LeaveIfOutvoted(uint64_t frame);
    void TellLoneGhost();

    bool isGameRunning_ = false;
    bool isRegistered_ = false;
    battle::IRoomInfo* room_ = nullptr;
    battle::RoomTopologyLocation nextLocation_;
    bool isAtDoor_ = false;
    bool isDoorReported_ = false;
    bool isReadyReported_ = true;
    bool isLoading_ = false; // frames wait until the room is loaded
    bool hasDoneWaves_ = false;
    bool hasBossPerformance_ = false;
    uint64_t frameCount_ = 0;
    uint64_t totalFrameCount_ = 0;
    float heartbeatTimer_ = 0;
    float sendInputTimer_ = 0;
    float sendInputInterval_ = 0;
    float giveUpTimer_ = 0; // 0: not giving up
    float repeatTimer_ = 0; // 0: nothing to repeat
    OwnerScope outage_;     // ends when the server is back
    OwnerScope waiting_;    // ends when all players are ready
    OwnerScope listening_;
    bool isFirstFrame_ = true;    // of this connection
    bool isCatchingUp_ = true;    // the server repeats the frames since the last connection
    uint64_t announcedFrame_ = 0; // the latest frame on this connection, even if it was known before
    uint64_t lastPause_ = 0;
    std::deque<SyncFrameData> due_;
    std::deque<uint64_t> pausesDue_; // the frames after which the server has paused
    std::vector<protocol::BattleInput> inputBuffer_;
    std::vector<protocol::BattleInput> unreturned_; // sent, and not yet in any frame
    struct StateHash {
        int32_t own = 0;
        std::map<int32_t, bool> isSame; // as that of each other player who has sent one
    };
    std::unordered_map<uint64_t, StateHash> hashes_; // of the latest frames
    uint64_t lastCompany_ = 0; // the last frame with a hash of another player, or in which the player was told
};

} // namespace client
