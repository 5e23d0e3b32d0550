// The login: the account logs in, the player picks a server, the gateway connects, and the player's data is fetched.
#pragma once

#include "base/OwnerScope.h"
#include "client/Names.h"
#include "client/services/LoadMessage.h"
#include "framework/stage/StageManager.h"

#include <string>

namespace client {

class LoginStage final : public StageBase {
public:
    void OnEnter() override;
    void OnExit() override;

    // Whether the first level was interrupted and can be resumed.
    static bool CheckResumeFirstFight();

private:
    void ListenToProgress();
    static void RegisterPushMessage();
    Task<> LoginUser();
    static void KidAlert();
    void InitLoginSceneCamera();

    void OnPlayerLogin(const std::string& gameSessionID);
    Task<> ConnectGateway(std::string gameSessionID);
    Task<> WaitForGateway();
    void OnGatewayConnected();
    Task<> InitGameData();
    static void OtherReq();
    static void RecoverCamera();
    static void OnStartGame();
    static void ChangeToEntryStage();
    void MoveTo(config::ProgressStep step, int32_t progress);

    OwnerScope visit_;
    OwnerScope connecting_; // while the gateway hasn't answered
    LoadMessage message_;
    std::string steps_; // the connection's steps so far, for the log
    bool isAskingToRestart_ = false;
    bool hasCameraSize_ = false; // the login camera was fitted to the screen
};

} // namespace client
