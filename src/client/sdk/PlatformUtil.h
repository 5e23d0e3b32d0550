// The client's one way to the platform and the publisher's SDK.
//
//   PlatformUtil::Instance().CheckPrivacy();       answered by SDKEventDef::CheckPrivacySuccess, in a later frame
//   PlatformUtil::Instance().InitSDK();            SDKEventDef::InitSDKCallback
//   PlatformUtil::Instance().Login();              SDKEventDef::SDKLoginCallback
#pragma once

#include "base/Exceptions.h"
#include "client/sdk/AccountModule.h"
#include "client/sdk/PlatformHost.h"
#include "framework/common/MonoSingleton.h"
#include "framework/localization/SystemLanguage.h"
#include "protocol/Types.h"

namespace client {

class PlatformUtil final : public MonoSingleton<PlatformUtil> {
public:
    void SetHost(std::unique_ptr<PlatformHost> host) { host_ = std::move(host); }
    // A function of the platform; what it answers at once.
    Value Call(std::string_view method, const std::vector<Value>& args = {});
    // The platform's later answers, by the names under which it sends them.
    void Receive(std::string_view reply, const std::string& text);

    void Init();
    void HideSplash() { Call("hideSplash"); }
    void CheckPrivacy();
    void InitSDK();
    void Login();
    void Logout();
    void Quit();
    void JoinQQGroup();
    void OpenAppPage();
    void OpenServiceChat();
    void ShowUserCenter();
    bool IsShowUserCenter();
    static constexpr bool IsSupportQuitApp() { return true; }
    static void ManualShowPrivacy();
    bool IsShowPrivacyEntry() const { return accountModule_->IsShowPrivacyEntry(); }
    bool IsShowCustomerService() const { return accountModule_->IsShowCustomerService(); }

    // Of who is logged in at the publisher; empty and 0 before that.
    std::string GetUserID() const { return Account().UserID; }
    std::string GetAccountType() const { return Account().AccountType; }
    std::string GetLoginType() const { return Account().LoginType; }
    std::string GetAuthCode() const { return Account().AuthCode; }
    std::string GetAccessToken() const { return Account().AccessToken; }
    int32_t GetAge() const { return Account().Age; } // 0: unknown
    // None when another edition's module is in use.
    template <std::derived_from<BaseAccountModule> T>
    Maybe<T> TryGetAccountModule() const {
        return dynamic_cast<T*>(accountModule_.Get());
    }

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
    void OnInitialize() override;
    UserInfo Account() const;
    void OnLogin(SDKLoginResult result, const std::string& text);
    void OnLogout(bool isSuccess);
    void OnUnreadCount(const std::string& text);

    std::unique_ptr<PlatformHost> host_;
    Ref<BaseAccountModule> accountModule_;
    int32_t serviceMsgUnreadCount_ = 0;
};

} // namespace client
