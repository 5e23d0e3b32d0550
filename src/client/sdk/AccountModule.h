// The account side of the publisher's SDK: consent, login and the user record. PlatformUtil owns one module and passes
// it the platform's replies; the module raises the events of SDKEventDef.
#pragma once

#include "base/Enum.h"
#include "base/Json.h"
#include "base/Object.h"
#include "client/Names.h"

#include <cstdint>
#include <string>

namespace client {

enum class SDKLoginResult : int32_t { Success, Failed, Cancel, Switch };
BASE_ENUM(SDKLoginResult, Success, Failed, Cancel, Switch)

// The publisher's user record.
struct UserInfo {
    std::string UserID;
    std::string AccessToken;
    double AccessTokenExpire = 0;
    std::string AccountType; // "Guest": not bound to a platform account
    std::string LoginType;
    std::string AuthCode;
    int32_t Age = 0; // 0: unknown
};

// Replies are JSON texts that hold tokens; never log them.
class BaseAccountModule : public Object {
public:
    virtual std::string ModuleName() const;
    virtual void Init(const std::string& gameObjName) = 0;
    virtual void CheckPrivacy() = 0;
    virtual void InitSDK() = 0;
    virtual void Login() = 0;
    virtual void Logout() = 0;
    // Asks the player, then quits.
    virtual void Quit();

    // Null before the first login.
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
    static constexpr const char* AppPageKey = "wechat_qs_custom";
    // The player and the server, as the community page expects them.
    static Json::Object AppPageRole();

    virtual void HandleBindAccountSuccessInfo(const std::string& /*jsonStr*/) {}
    virtual void HandleAddictionSuccess(const std::string& /*jsonStr*/) {}
    void Log(std::string_view operation) const;
};

// Throws ArgumentException for an unknown class name.
Ref<BaseAccountModule> CreateAccountModule(std::string_view name);

} // namespace client
