// The second stage, where every restart begins: shows the pre-loading view, asks for consent and starts the publisher's
// SDK.
#pragma once

#include "base/OwnerScope.h"
#include "client/Names.h"
#include "framework/stage/StageManager.h"

namespace client {

class LaunchStage final : public StageBase {
public:
    void OnEnter() override;
    void OnExit() override;

private:
    static constexpr int MaxInitSDKRetryCount = 3;

    Task<> ShowPreLoading();
    static Task<> WarnOfLosses();
    void OnCheckPrivacySuccess();
    void InitSDK();
    void OnSDKInitResult(bool isSuccess);
    static void InitThirdPartySDK();
    static void ChangeToNextStage();

    OwnerScope visit_;
    int initSDKRetryCount_ = 0;
    // The warnings are shown once per process, not after each restart.
    bool hasWarned_ = false;
    bool checkedPrivacy_ = false;
    bool isSDKReady_ = false;
};

} // namespace client
