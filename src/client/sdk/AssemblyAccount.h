// The account module of the edition that serves several distribution channels.
#pragma once

#include "base/OwnerScope.h"
#include "client/sdk/AndroidBaseAccount.h"

#include <optional>

namespace client {

struct AssemblyChannelUserInfo : UserInfo {
    bool IsAdult = false;
    int32_t PlayerDuration = 0; // as the platform counts it
    bool IsRealName = false;    // real-name verification is done
    std::string PayloadAdID;
    std::string PayloadChannel;
};

class AndroidAssemblyAccount final : public AndroidBaseAccount {
public:
    void Init(const std::string& gameObjName) override;
    // Consent counts only once the platform has replied; analytics start after it.
    void CheckPrivacy() override;
    void Quit() override;

    const AssemblyChannelUserInfo* UserInfo() const override { return userInfo_ ? &*userInfo_ : nullptr; }
    void CreateUserInfo(const std::string& jsonStr) override;
    // A login as another user restarts the client.
    void OnLoginCallback(SDKLoginResult result, const std::string& jsonStr) override;
    void OnLogoutSuccess() override;

    bool IsShowCustomerService() override;
    void OpenServiceChat() override;
    bool IsShowPrivacyEntry() override { return true; }

    // Reports the player's character to the channel. The state is one of AssembleChannelConst.
    void NotifyCreateRole();
    void ReportUserGameInfoData(int32_t roleEventState);

private:
    void HandleAddictionSuccess(const std::string& jsonStr) override;
    bool IsSwitchedAccount(const std::string& jsonStr) const;
    AssemblyChannelUserInfo& Record();
    // Reads a reply. On a failure it logs the member names and keeps the fields read so far.
    template <class F>
    void Read(std::string_view operation, const std::string& jsonStr, std::string_view ifEmpty, F read);

    std::optional<AssemblyChannelUserInfo> userInfo_;
    OwnerScope scope_;
};

} // namespace client
