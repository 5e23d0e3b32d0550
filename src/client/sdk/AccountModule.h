// The account side of the publisher's SDK: consent, login, and who is logged in. PlatformUtil owns one module, hands it
// the platform's replies, and tells the rest of the client what came of them (SDKEventDef).
#pragma once

#include "base/Enum.h"
#include "base/Object.h"
#include "client/Names.h"

#include <cstdint>
#include <string>

namespace client {

enum class SDKLoginResult : int32_t { Success, Failed, Cancel, Switch };
BASE_ENUM(SDKLoginResult, Success, Failed, Cancel, Switch)

// Who logged in at the publisher.
struct UserInfo {
    std::string UserID;
    std::string AccessToken;
    double AccessTokenExpire = 0;
    std::string AccountType; // "Guest": not bound to anything yet
    std::string LoginType;
    std::string AuthCode;
    int32_t Age = 0; // 0: unknown
};

// Replies are texts of JSON. They hold tokens, so no log line repeats one.
class BaseAccountModule : public Object {
public:
    virtual std::string ModuleName() const;
    virtual void Init(const std::string& gameObjName) = 0;
    virtual void CheckPrivacy() = 0;
    virtual void InitSDK() = 0;
    virtual void Login() = 0;
    virtual void Logout() = 0;
    // Ends the program, once the player has said yes.
    virtual void Quit();

    // None before the first login.
    virtual const client::UserInfo* UserInfo() const = 0;
    virtual void CreateUserInfo(const std::string& jsonStr) = 0;

    virtual void OnCheckPrivacySuccess(const std::string& jsonStr);
    virtual void OnInitSDKCallback(bool isSuccess);
    virtual void OnLoginCallback(SDKLoginResult result, const std::string& jsonStr);
    virtual void OnLogoutSuccess();
    void OnBindAccountSuccess(const std::string& jsonStr);
    void OnAddictionSuccess(const std::string& jsonStr) { HandleAddictionSuccess(jsonStr); }

    virtual void JoinQQGroup() {}
    virtual void OpenAppPage() {}
    virtual bool IsShowCustomerService() { return true; }
    virtual void OpenServiceChat();
    virtual bool IsShowPrivacyEntry() { return false; }

protected:
    virtual void HandleBindAccountSuccessInfo(const std::string& /*jsonStr*/) {}
    virtual void HandleAddictionSuccess(const std::string& /*jsonStr*/) {}
    void Log(std::string_view operation) const;
};

} // namespace client
