// The client's one way to the platform and the publisher's SDK.
//
//   PlatformUtil::Instance().CheckPrivacy();       answered by SDKEventDef::CheckPrivacySuccess, in a later frame
//   PlatformUtil::Instance().InitSDK();            SDKEventDef::InitSDKCallback
//   PlatformUtil::Instance().Login();              SDKEventDef::SDKLoginCallback
#pragma once

#include "client/sdk/PlatformHost.h"
#include "framework/common/MonoSingleton.h"
#include "framework/localization/SystemLanguage.h"
#include "protocol/Types.h"

namespace client {

enum class SDKLoginResult : int32_t { Success, Failed, Cancel, Switch };
BASE_ENUM(SDKLoginResult, Success, Failed, Cancel, Switch)

// Who logged in at the publisher.
struct AccountInfo {
    std::string UserID;
    std::string AccessToken;
    std::string AccountType;
    std::string LoginType;
    std::string AuthCode;
    int32_t Age = 0; // 0: unknown
};

class PlatformUtil final : public MonoSingleton<PlatformUtil> {
public:
    void SetHost(std::unique_ptr<PlatformHost> host) { host_ = std::move(host); }
    // The platform's answers, by the names under which it sends them.
    void Receive(std::string_view reply, const std::string& text);

    void Init();
    void HideSplash() { Call("hideSplash"); }
    void CheckPrivacy() { Call("CheckPrivacy", {Value(account_.Age)}); }
    void InitSDK() { Call("InitSDK"); }
    void Login() { Call("Login"); }
    void Logout() { Call("Logout"); }
    void Quit() { Call("ExitReact"); }
    void JoinQQGroup() { Call("JoinQQGroup"); }
    void OpenServiceChat() { Call("OpenServiceChat"); }
    void ShowUserCenter() { Call("ShowUserCenter"); }
    bool IsShowUserCenter() { return !Call("IsShowUserCenter").IsNull(); }
    static constexpr bool IsSupportQuitApp() { return true; }
    static void ManualShowPrivacy();

    const AccountInfo& Account() const { return account_; }
    // How the game's servers know this edition. Throws for a channel that nobody defined.
    static protocol::LoginType GetLoginChannel();
    static protocol::LoginType GetLoginChannel(std::string channel);
    std::string GetAssemblyChannelName();
    static std::string GetChannelName();

    void ChangeLanguage(SystemLanguage language) {
        Call("ChangeLanguage", {Value(std::string(GetSDKLanguageCode(language)))});
    }
    static std::string_view GetSDKLanguageCode(SystemLanguage language);
    void SendLocalNotification(int32_t id, const std::string& content, int64_t seconds) {
        Call("CreateLocalNotification", {Value(id), Value(content), Value(seconds * 1000)});
    }
    void StartUnreadMessageCountPolling() { Call("StartUnreadMessageCountPolling"); }
    // Of the chat with the customer service.
    int32_t ServiceMsgUnreadCount() const { return serviceMsgUnreadCount_; }

private:
    Value Call(std::string_view method, const std::vector<Value>& args = {});
    void OnLogin(SDKLoginResult result, const std::string& text);
    void OnUnreadCount(const std::string& text);

    std::unique_ptr<PlatformHost> host_;
    AccountInfo account_;
    int32_t serviceMsgUnreadCount_ = 0;
};

} // namespace client
