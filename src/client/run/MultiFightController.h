// The client side of multi-player rooms: room requests to the game server, and frame sync with the battle server.
#pragma once

#include "base/OwnerScope.h"
#include "client/Names.h"
#include "framework/mvc/BaseController.h"
#include "network/BattleConnManager.h"
#include "protocol/Push.h"
#include "protocol/Request.h"

#include <array>
#include <cstdint>
#include <vector>

namespace client {

class MultiFightController final : public BaseController<MultiFightController> {
public:
    uint64_t RoomID = 0; // the room last created or joined

    // Returns the new room's id, or 0 on failure. The player has been told the reason then, as with all requests here.
    Task<uint64_t> RequestCreateMultiFight(int32_t levelID, protocol::FightType fightType);
    // Also returns to a run that goes on, if the player was in it from its beginning.
    Task<bool> RequestJoinMultiFight(uint64_t roomID);
    Task<> RequestMultiBattleQuitRoom();

    // The room of a run to which this player may return, also after a restart of the program; 0 if there is none.
    static uint64_t OpenRoom();
    // That room, or else the one that the player has joined last, whose creator's next room may have the same number. 0
    // if there is none.
    uint64_t LikelyRoom() const;
    // Called at a logout.
    void ForgetJoinedRoom() { joinedRoom_ = 0; }
    // Asks a player who logs in whether to return there. Returns true if the run goes on.
    Task<bool> OfferReturn();

    void RequestMultiBattleReady();
    void RequestSendBattleOperation(std::vector<protocol::BattleInput> inputs);
    void RequestHeartBeat() { requests_.Run(HeartBeat()); }
    void RequestMultiBattleStateChange(protocol::MultiFightState state) { requests_.Run(ChangeState(state)); }

    // The average round trip of the last ten heartbeats, in milliseconds.
    int32_t GetAveragePing() const;

    void OnSyncBattleFrame(const protocol::SyncBattleFrameS2C& push);

    // Ends the run once the server has ended it for all, but not while the player looks at its result. Called when all
    // frames before that have run.
    void EndFinishedRun();
    bool IsRunFinished() const { return isRunFinished_; }
    // Gives the run up because the players have been in one room for too long. They get its results.
    void EndForgottenRun() const;
    // This client's battle is no longer that of the others. Tells the player, who can then only leave. The others go
    // on.
    void LeaveLostRun();
    // Tells the player why the next room doesn't begin.
    void TellOfWaiting() const;
    // Tells a player who can't go on without the others that they are away. The player may wait or come back later.
    void OfferToLeaveAlone();
    // Called when the run ends.
    void WithdrawQuestion() { question_ = {}; }
    // Tells the player that the battle server is out of reach, and offers to leave the run.
    [[nodiscard]] Subscription ShowOutage() const;

private:
    void OnInitialize() override;
    void OnUninitialize() override;

    Task<> HeartBeat();
    Task<> ChangeState(protocol::MultiFightState state);
    void OnMultiBattleLoading(const protocol::MultiBattleLoadingS2C& push);
    void OnSyncMultiBattleReady();
    void OnSyncMultiBattleState(const protocol::SyncMultiBattleStateS2C& push);
    void OnConnectionRefused();
    void LeaveAfter(std::string text);

    bool hasLeftRoom_ = false; // while waiting in it
    uint64_t joinedRoom_ = 0;
    bool isRunFinished_ = false;
    bool isRunLost_ = false;
    Subscription question_; // about leaving the run
    std::array<double, 10> ping_{};
    size_t pingCount_ = 0;
    network::PingInfo pingInfo_;
    OwnerScope requests_;
};

} // namespace client
