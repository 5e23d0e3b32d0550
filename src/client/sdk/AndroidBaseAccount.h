// What the account modules have in common whose SDK is called through the platform bridge.
#pragma once

#include "client/sdk/AccountModule.h"

namespace client {

class AndroidBaseAccount : public BaseAccountModule {
public:
    std::string ModuleName() const override;
    void Init(const std::string& gameObjName) override;
    void CheckPrivacy() override { OnCheckPrivacySuccess({}); }
    void InitSDK() override;
    void Login() override;
    void Logout() override;
    void JoinQQGroup() override;
    void OpenAppPage() override;
};

} // namespace client
