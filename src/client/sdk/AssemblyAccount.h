// The account module of the edition that serves many distribution channels at once.
#pragma once

#include "base/OwnerScope.h"
#include "client/sdk/AccountModule.h"

#include <optional>

namespace base {
class Json;
}

namespace client {

struct AssemblyChannelUserInfo : UserInfo {
    bool IsAdult = false;
    int32_t PlayerDuration = 0; // as the platform counts it
    bool IsRealName = false;    // the player's name was checked
    std::string PayloadAdID;
    std::string PayloadChannel;
};

class AndroidAssemblyAccount final : public BaseAccountModule {
public:
    std::string ModuleName() const override;
    void Init(const std::string& gameObjName) override;
    // The player answers in his own time: consent is there with the platform's reply.
    void CheckPrivacy() override;
    void InitSDK() override;
    void Login() override;
    void Logout() override;
    void Quit() override;

    const AssemblyChannelUserInfo* UserInfo() const override { return userInfo_ ? &*userInfo_ : nullptr; }
    void CreateUserInfo(const std::string& jsonStr) override;
    // Who comes back as somebody else has to begin anew.
    void OnLoginCallback(SDKLoginResult result, const std::string& jsonStr) override;
    void OnLogoutSuccess() override;

    void JoinQQGroup() override;
    void OpenAppPage() override;
    bool IsShowCustomerService() override;
    void OpenServiceChat() override;
    bool IsShowPrivacyEntry() override { return true; }

    // What channels want to know of the player's character. The state is one of AssembleChannelConst.
    void NotifyCreateRole();
    void ReportUserGameInfoData(int32_t roleEventState);

private:
    void HandleAddictionSuccess(const std::string& jsonStr) override;
    bool IsSwitchedAccount(const std::string& jsonStr) const;
    AssemblyChannelUserInfo& Record();
    // Reads a reply. What can't be read is logged by its members' names; what was read before stays.
    template <class F>
    void Read(std::string_view operation, const std::string& jsonStr, std::string_view ifEmpty, F read);

    std::optional<AssemblyChannelUserInfo> userInfo_;
    OwnerScope scope_;
};

} // namespace client
