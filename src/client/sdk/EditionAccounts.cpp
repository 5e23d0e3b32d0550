// The account modules of the other editions, and the factory of all.
#include "base/EngineLog.h"
#include "base/Logger.h"
#include "base/Text.h"
#include "client/sdk/AssemblyAccount.h"
#include "client/sdk/PlatformBridge.h"
#include "client/sdk/PlatformUtil.h"
#include "client/sdk/SdkConst.h"
#include "client/sdk/SdkJson.h"
#include "client/services/BuildInfoUtility.h"
#include "client/services/LocalizationHelper.h"
#include "client/session/PlayerController.h"
#include "client/ui/common/ApplicationUtil.h"
#include "client/utility/Utility.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "framework/common/PlayerCode.h"

#include <optional>

namespace client {

namespace {

// This is separate from ReadDomesticUser because a binding reply renews just these three fields.
void ReadDomesticToken(const Json& reply, UserInfo& user) {
    user.AccessToken = SdkJson::NeededText(reply, "access_token");
    user.AccessTokenExpire = SdkJson::NeededNumber(reply, "token_expire");
    user.AccountType = SdkJson::NeededText(reply, "type");
}

// Age and UserID are read before the token part, so a reply with a faulty token part still tells
// who the user is.
void ReadDomesticUser(const Json& reply, UserInfo& user) {
    user.Age = SdkJson::ToInt32(SdkJson::NeededNumber(reply, "age"));
    user.UserID = SdkJson::NeededText(reply, "user_id");
    ReadDomesticToken(reply, user);
}

// The token doubles as the user id, so both fields hold the same text. The expiry time is read
// without the Needed check that the other members go through.
void ReadAbroadUser(const Json& reply, UserInfo& user) {
    user.UserID = user.AccessToken = SdkJson::NeededText(reply, "token");
    user.AccessTokenExpire = reply["expire_time"].AsDouble();
    user.AccountType = SdkJson::NeededText(reply, "type");
    user.LoginType = SdkJson::NeededText(reply, "login_type");
    user.AuthCode = SdkJson::NeededText(reply, "auth_code");
}

void OpenAbroadContactPage() {
    std::string address(std::string_view(config::Global::Define()->AbroadContactURL));
    // A player id of 0 means there is no player yet, and the address stays as configured.
    // Otherwise the id is appended with "&", which requires that the configured address already
    // has a query part.
    if (const int64_t player = PlayerController::Instance().PlayerID) address += "&role_id=" + LongToBase32(player);
    ApplicationUtil::OpenURL(address);
}

// The language is looked up at each call, so InitSDK sends the one in use at that moment.
std::string_view SdkLanguage() {
    return PlatformUtil::GetSDKLanguageCode(LocalizationHelper::GetLanguage());
}

// Holds a user record that every login replaces.
template <class Base>
class WithUserRecord : public Base {
public:
    // The pointer leads into user_ itself. A later login replaces the record behind it, so callers
    // should copy what they want to keep.
    const client::UserInfo* UserInfo() const override { return user_ ? &*user_ : nullptr; }

protected:
    using Reader = void (*)(const Json& reply, client::UserInfo& user);

    // Fills the given record from a reply and logs failures instead of passing them on. An empty
    // text leaves the record as it was. A reader that stops halfway keeps what it has read: a
    // domestic reply without "type" still yields age, user id, token and expiry. Replacing or
    // updating the record is the caller's choice, made by what it passes as user.
    void ReadInto(client::UserInfo& user, const std::string& jsonStr, std::string_view errorIfEmpty, Reader read) {
        if (jsonStr.empty()) return EngineLog::Error(Format("[{0}] {1}", this->ModuleName(), errorIfEmpty));
        try {
            read(Json::Parse(jsonStr), user);
        } catch (const FormatException& error) {
            // The reply may hold tokens, so the log gets its member names and not its text.
            EngineLog::Error(Format("[{0}] {1}, jsonStr: {2}", this->ModuleName(), std::string(error.what()),
                                    SdkJson::MemberNames(jsonStr)));
        }
    }

    // Empty until the first CreateUserInfo, which is what makes UserInfo() return null.
    std::optional<client::UserInfo> user_;
};

class AndroidNVAccount final : public WithUserRecord<AndroidBaseAccount> {
    // Consent has to come from the platform here; the base class would grant it at once.
    void CheckPrivacy() override { PlatformBridge::CallJava("CheckPrivacy"); }
    void CreateUserInfo(const std::string& jsonStr) override {
        // The new record is in place before the reply is read. After an empty or broken reply the
        // fields of the previous user are therefore gone, not mixed with the new ones.
        ReadInto(user_.emplace(), jsonStr, "SDK登录成功但jsonStr数据为空", ReadDomesticUser);
    }
    void HandleBindAccountSuccessInfo(const std::string& jsonStr) override {
        // This updates the record in place, so UserID and Age survive the binding. Without a login
        // there is nothing to update and the reply is dropped.
        if (user_) ReadInto(*user_, jsonStr, "The binding reply is empty", ReadDomesticToken);
    }
};

class AndroidNVTWAccount final : public WithUserRecord<AndroidBaseAccount> {
    void InitSDK() override {
        // These options are nested as "loginParams" in the argument below. Each kind of login has
        // a switch and an index; the guest switch is a number, the others are booleans.
        const Json::Object logins{
            {"login_norvel", true},      {"login_norvel_index", 3},      {"login_facebook", false},
            {"login_facebook_index", 1}, {"login_twitter", false},       {"login_twitter_index", 4},
            {"login_google", false},     {"login_google_index", 2},      {"login_google_game", true},
            {"login_phone", false},      {"login_google_game_index", 4}, {"login_phone_index", 5},
            {"login_guest", 0},          {"login_guest_index", 6}};
        // Only the language is determined at run time; the other options are fixed for this
        // module.
        PlatformBridge::CallJava("InitSDK", {SdkJson::Argument({{"quick_login_type", "google_game"},
                                                                {"isShowPrivacy", true},
                                                                {"iap_pay_type", "google"},
                                                                {"app_publish_area", 0},
                                                                {"publish_platform", "googleplay"},
                                                                {"google_sku_type", "inapp,subs"},
                                                                {"isCheckAuditStatus", true},
                                                                {"isHiddenLoginBackBtn", false},
                                                                {"language", SdkLanguage()},
                                                                {"loginParams", logins}})});
    }
    void CreateUserInfo(const std::string& jsonStr) override {
        ReadInto(user_.emplace(), jsonStr, "SDK登录成功但返回结果为空", ReadAbroadUser);
    }
    void OpenServiceChat() override { OpenAbroadContactPage(); }
};

// No SDK: the device is the user.
class DefaultAccount : public WithUserRecord<BaseAccountModule> {
    void Init(const std::string&) override {}
    void CheckPrivacy() override { OnCheckPrivacySuccess({}); }
    // This module answers itself, and the callback runs before InitSDK returns. Code that calls
    // these methods must be ready for the result inside the call.
    void InitSDK() override { OnInitSDKCallback(true); }
    // The reply can be empty because CreateUserInfo below doesn't look at it.
    void Login() override { OnLoginCallback(SDKLoginResult::Success, {}); }
    void Logout() override { OnLogoutSuccess(); }
    // The assignment replaces the whole record, so all fields but UserID return to their defaults,
    // such as an age of 0.
    void CreateUserInfo(const std::string&) override { user_ = {.UserID = UserUtility::GetDefaultUserId()}; }
    bool IsShowCustomerService() override { return false; }
};

// The platform answers the authentication with the usual login replies.
class IOSGameCenterAccount final : public DefaultAccount {
    // Only the login goes to the platform; consent, initialisation and logout are still answered
    // by DefaultAccount. The user id also remains the default one, because CreateUserInfo is
    // inherited.
    void Login() override {
        GAME_LOG("iPhone默认GameCenter登录");
        PlatformBridge::CallJava("AuthenticateLocalUser");
    }
    void OnLoginCallback(SDKLoginResult result, const std::string& message) override {
        const bool isSuccess = result == SDKLoginResult::Success;
        GAME_LOG(isSuccess ? "GameCenter授权成功, msg: {0}" : "GameCenter授权失败, msg: {0}",
                 SdkJson::MemberNames(message));
        DefaultAccount::OnLoginCallback(result, message);
    }
    bool IsShowCustomerService() override { return true; }
};

// Its replies wrap their content in the JSON text "extra".
class IosAccount : public WithUserRecord<BaseAccountModule> {
protected:
    // The name is only stored here and goes out with InitPlatform, so Init must come before
    // InitSDK.
    void Init(const std::string& gameObjName) override { gameObjName_ = gameObjName; }
    void CheckPrivacy() override { OnCheckPrivacySuccess({}); }
    void Login() override { PlatformBridge::CallJava("IOS_PlatformLogin"); }
    void Logout() override { PlatformBridge::CallJava("IOS_PlatformLogout"); }

    // The parameters are taken by value, so that the version can be added for each edition in one
    // place and the whole then moved into the argument.
    void InitPlatform(Json::Object parameters) {
        parameters.emplace_back("game_version", BuildInfoUtility::GetBuildInfo().Version());
        PlatformBridge::CallJava("IOS_PlatformInit", {Value(gameObjName_), SdkJson::Argument(std::move(parameters))});
    }
    void ReadUser(const std::string& jsonStr, Reader read) {
        Log("创建用户信息数据");
        const Json reply = SdkJson::ParseOrNull(jsonStr);
        // The content is parsed twice: the outer reply yields the text in "extra", and ReadInto
        // parses that text as JSON of its own. The member names that it logs on a failure are thus
        // those of the inner text.
        ReadInto(user_.emplace(), reply["extra"].AsString(), "iOS获取用户信息成功但json数据为空", read);
    }

private:
    std::string gameObjName_;
};

class IosNvAbroadAccount final : public IosAccount {
    void InitSDK() override {
        InitPlatform({{"auto_login_after_init", false},
                      {"app_publish_area", 0},
                      {"login_guest", 0},
                      {"login_facebook", false},
                      {"login_gamecenter", true},
                      {"login_twitter", false},
                      {"login_google", true},
                      {"quick_login_type", "gamecenter"},
                      {"language", SdkLanguage()},
                      {"login_phone", false}});
    }
    // The inner reply has the same members as on Android, so both platforms share the reader; a
    // change to it affects both.
    void CreateUserInfo(const std::string& jsonStr) override { ReadUser(jsonStr, ReadAbroadUser); }
    void OpenServiceChat() override { OpenAbroadContactPage(); }
};

class IosNVAccount final : public IosAccount {
    // Functions are chosen by number rather than by method name. Without an argument an empty
    // Value is still sent, so the platform gets two arguments in each call.
    static void CallFunc(int32_t function, Value argument = {}) {
        PlatformBridge::CallJava("IOS_PlatformCallFunc", {Value(function), std::move(argument)});
    }
    void InitSDK() override { InitPlatform({{"login_after_init", false}}); }
    void CreateUserInfo(const std::string& jsonStr) override { ReadUser(jsonStr, ReadDomesticUser); }
    void JoinQQGroup() override { CallFunc(APIConst::FuncJoinQQGroup); }
    void OpenServiceChat() override { CallFunc(APIConst::FuncCustomerService); }
    void OpenAppPage() override {
        // The key travels inside the role object, as one argument. AndroidBaseAccount passes the
        // key and the role as two.
        Json::Object page = AppPageRole();
        page.emplace_back("key", AppPageKey);
        CallFunc(PlatformAPIConst::FuncOpenEnterpriseWeChat, SdkJson::Argument(std::move(page)));
    }
};

} // namespace

// Each call makes a new module. The names must match exactly, including case, and a new module
// class needs its own line here. The shared base classes AndroidBaseAccount and IosAccount can't
// be requested.
Ref<BaseAccountModule> CreateAccountModule(std::string_view name) {
    if (name == "AndroidAssemblyAccount") return Make<AndroidAssemblyAccount>();
    if (name == "AndroidNVAccount") return Make<AndroidNVAccount>();
    if (name == "AndroidNVTWAccount") return Make<AndroidNVTWAccount>();
    if (name == "DefaultAccount") return Make<DefaultAccount>();
    if (name == "IOSGameCenterAccount") return Make<IOSGameCenterAccount>();
    if (name == "IosNvAbroadAccount") return Make<IosNvAbroadAccount>();
    if (name == "IosNVAccount") return Make<IosNVAccount>();
    throw ArgumentException("Unknown account module: " + std::string(name));
}

} // namespace client
