// Logs the player in with the publisher. After a failure, a tap retries.
#pragma once

#include "base/OwnerScope.h"
#include "client/Names.h"
#include "client/sdk/AccountModule.h"
#include "client/services/LoadMessage.h"
#include "framework/stage/StageManager.h"

namespace client {

class SDKLoginStage final : public StageBase {
public:
    void OnEnter() override;
    void OnExit() override;

private:
    void LoginSDK();
    void OnSDKLoginResult(SDKLoginResult result, const std::string& json);
    void OnClickPreLoadingView();
    void OnPreLoadingViewEscapeButtonDown();
    void OnApplicationPause(bool isPaused);

    OwnerScope visit_;
    LoadMessage message_;
    bool enableClickCallSDK_ = false; // a tap tries again, and the back key ends the game
    bool manualLoginCancel_ = false;  // the last attempt was refused
};

} // namespace client
