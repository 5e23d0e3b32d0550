// Logs the player in at the publisher. When that fails, a tap tries again.
#pragma once

#include "base/OwnerScope.h"
#include "client/Names.h"
#include "client/services/LoadMessage.h"
#include "client/sdk/AccountModule.h"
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
    bool manualLoginCancel_ = false;  // the last attempt was answered, with a no
};

} // namespace client
