/*
 * Runs login, consent and user data through the platform, and tells the channel about the player's
 * character. Login and addiction replies both pass through Read, which fills the one record in
 * userInfo_ in place. A login is first compared with that record: another user leads to a restart
 * instead of the usual login path. Character reports take their data from the player and character
 * controllers at the moment they are sent, so the player must still be known then.
 */
#include "client/sdk/AssemblyAccount.h"

#include "base/EngineLog.h"
#include "base/Json.h"
#include "base/Logger.h"
#include "base/Text.h"
#include "client/app/Restart.h"
#include "client/debug/LogTag.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/progress/character/CharacterEvents.h"
#include "client/sdk/AssemblyChannel.h"
#include "client/sdk/PlatformBridge.h"
#include "client/sdk/PlatformUtil.h"
#include "client/sdk/SdkConst.h"
#include "client/sdk/SdkJson.h"
#include "client/sdk/views/CustomerServiceView.h"
#include "client/services/BuildInfoUtility.h"
#include "client/services/BuiltInTexts.h"
#include "client/session/PlayerController.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/utility/Utility.h"
#include "framework/event/EventDispatcher.h"

namespace client {

namespace {

std::string ChannelName() {
    return BuildInfoUtility::GetBuildInfo().ConfigInfo.GetChannelName();
}

// A missing duration keeps the old value without a log line, and one of the wrong type is logged
// and also keeps it. Neither case throws, so the caller goes on to read the members that follow.
void ReadDuration(const Json& player, int32_t& duration) {
    const Json& value = player["playerDuration"];
    if (value.IsNull()) return;
    if (value.IsNumber())
        duration = SdkJson::ToInt32(value.AsDouble());
    else
        EngineLog::Error("转换失败, target:" + std::string(value.IsString() ? "string"
                                                           : value.IsBool() ? "bool"
                                                                            : "object"));
}

// The player, as reported to the platform.
struct Role {
    // These initialisers run whenever a Role is constructed, so each report takes a fresh snapshot
    // of the controllers. Construct it right before sending; a stored Role would go stale.
    int64_t id = PlayerController::Instance().PlayerID;
    std::string name = CharacterController::Instance().Name();
    int32_t level = CharacterController::Instance().CharacterLv();
    int32_t server = PlayerController::Instance().ServerID;
    std::string serverName = PlayerController::Instance().ServerName;
};

} // namespace

void AndroidAssemblyAccount::Init(const std::string& gameObjName) {
    AndroidBaseAccount::Init(gameObjName);
    // Ending the scope first drops the listener of an earlier Init, so that a repeated Init
    // doesn't report each upgrade twice.
    scope_.End();
    // The event's four numbers are ignored, because the report reads the level from
    // CharacterController itself.
    scope_.Add(EventDispatcher::Listen(EventDef::CharacterUpgrade, Bind(this, [this](int, int, int, int) {
                                           ReportUserGameInfoData(AssembleChannelConst::PlayerUpgrade);
                                       })));
}

void AndroidAssemblyAccount::CheckPrivacy() {
    // Before any record exists, Record() creates one and the age sent is 0, which means unknown.
    PlatformBridge::CallJava("CheckPrivacy", {Value(Record().Age)});
}

// The platform takes over the question whether to quit; DesktopHost, for instance, answers this
// call with OnExitReactSuccess.
void AndroidAssemblyAccount::Quit() {
    PlatformBridge::CallJava("ExitReact");
}

// Callers get a record in any case. Creating one has a side effect: UserInfo() is no longer null
// although nobody has logged in, so code that needs a known user must test UserID too, as
// IsSwitchedAccount does.
AssemblyChannelUserInfo& AndroidAssemblyAccount::Record() {
    return userInfo_ ? *userInfo_ : userInfo_.emplace();
}

template <class F>
void AndroidAssemblyAccount::Read(std::string_view operation, const std::string& jsonStr, std::string_view ifEmpty,
                                  F read) {
    // An empty reply leaves before Record() is called, so it neither creates a record nor changes
    // one.
    if (jsonStr.empty()) {
        EngineLog::Error(Format("{0}, {1}, {2}", ModuleName(), ChannelName(), ifEmpty));
        return;
    }
    try {
        read(Json::Parse(jsonStr), Record());
    } catch (const FormatException& error) {
        // Only the member names are logged, since the values can include tokens.
        EngineLog::Error(Format("[{0}:{1}] {2}, jsonStr: {3}", ModuleName(), operation, std::string(error.what()),
                                SdkJson::MemberNames(jsonStr)));
    }
}

void AndroidAssemblyAccount::CreateUserInfo(const std::string& jsonStr) {
    // The lambda writes over the existing record, so members that the reply lacks may keep the
    // values of an earlier reply. UserID is read first: a failure further down still leaves the
    // user identified.
    Read("CreateUserInfo", jsonStr, "登录成功但jsonStr数据为空", [](const Json& reply, AssemblyChannelUserInfo& user) {
        user.UserID = SdkJson::NeededText(reply, "userId");
        const Json& player = SdkJson::NeededObject(reply, "playerData");
        // One code serves as both token and authentication code. Without "verifyCode" both fields
        // stay as they were.
        if (player.Has("verifyCode")) user.AuthCode = user.AccessToken = SdkJson::NeededText(player, "verifyCode");
        user.IsAdult = player["isAdult"].AsBool();
        ReadDuration(player, user.PlayerDuration);
        // This leaves only the lambda. The payload is optional and therefore read last; a member
        // that has to be read in each reply belongs above this line.
        if (!reply["payload"].IsObject()) return;
        user.PayloadAdID = reply["payload"]["adId"].AsString();
        user.PayloadChannel = reply["payload"]["channel"].AsString();
    });
}

// Refreshes the age and duration data of the current user without touching UserID or the tokens.
// IsRealName is set here and not at login.
void AndroidAssemblyAccount::HandleAddictionSuccess(const std::string& jsonStr) {
    Read("HandleAddictionSuccess", jsonStr, "触发防沉迷回调但jsonStr数据为空",
         [](const Json& reply, AssemblyChannelUserInfo& user) {
             const Json& player = SdkJson::NeededObject(reply, "playerData");
             user.IsAdult = player["isAdult"].AsBool();
             ReadDuration(player, user.PlayerDuration);
             user.IsRealName = player["isRealName"].AsBool();
         });
}

// Without a known user there is nothing to switch from, so a first login yields false. With "1001"
// on record, a reply for "1002" yields true and another reply for "1001" yields false. The record
// itself isn't changed.
bool AndroidAssemblyAccount::IsSwitchedAccount(const std::string& jsonStr) const {
    if (!userInfo_ || userInfo_->UserID.empty()) return false;
    std::string user;
    try {
        user = Json::Parse(jsonStr)["userId"].AsString();
    } catch (const FormatException&) { // CreateUserInfo reports it
        return false;
    }
    const bool isSwitched = user != userInfo_->UserID;
    // Both ids are logged in the form that UserUtility::PublicId gives them.
    GAME_LOG_T(LogTag::PlatformUtil, "[{0}:IsSwitchedAccount] 检测是否切换账号：{1} ({2} -> {3})", ModuleName(),
               isSwitched, UserUtility::PublicId(userInfo_->UserID), UserUtility::PublicId(user));
    return isSwitched;
}

void AndroidAssemblyAccount::OnLoginCallback(SDKLoginResult result, const std::string& jsonStr) {
    // The comparison has to come before the reply can reach CreateUserInfo, which overwrites the
    // stored UserID. Failed and cancelled logins skip it and take the base's path directly.
    if (result != SDKLoginResult::Success || !IsSwitchedAccount(jsonStr))
        return BaseAccountModule::OnLoginCallback(result, jsonStr);
    // The new user's reply goes no further than this: the record keeps the old user until the
    // player confirms.
    MessageBoxView::DirectShowWnd({.title = TextOf(BuiltInText::Note),
                                   .content = TextOf(BuiltInText::AccountSwitched),
                                   .onYes = Bind(this,
                                                 [this] {
                                                     Restart();
                                                     // Without the reset, the login after the restart
                                                     // would be compared with the old user and bring up
                                                     // this message again.
                                                     userInfo_.reset();
                                                 }),
                                   .yesTitle = TextOf(BuiltInText::Confirm),
                                   .noTitle = ""});
}

void AndroidAssemblyAccount::OnLogoutSuccess() {
    Log("OnLogoutSuccess");
    ReportUserGameInfoData(AssembleChannelConst::Logout); // first, while the player is still known
    PlayerController::Instance().ReqLogout();
}

bool AndroidAssemblyAccount::IsShowCustomerService() {
    // This asks for the channel that PlatformUtil reports at run time, not for ChannelName(),
    // which comes from the build info.
    return PlatformUtil::Instance().GetAssemblyChannelName() == AssemblyChannel::Oppo;
}

void AndroidAssemblyAccount::OpenServiceChat() {
    CustomerServiceView::Show();
}

void AndroidAssemblyAccount::NotifyCreateRole() {
    const Role role;
    PlatformBridge::CallJava("CallExtensionFunc",
                             {Value(AssembleChannelConst::FuncNotifyRole),
                              SdkJson::Argument({{std::string(AssembleKeys::RoleId), role.id},
                                                 {std::string(AssembleKeys::RoleName), role.name}})});
}

void AndroidAssemblyAccount::ReportUserGameInfoData(int32_t roleEventState) {
    const Role role;
    // The server id is sent as text, so server 12 becomes "12", while the role id and level stay
    // numbers. Chapter, combat value and points are constants here and say nothing about the
    // player.
    PlatformBridge::CallJava("CallExtensionFunc",
                             {Value(AssembleChannelConst::FuncReportUserGameInfoData),
                              SdkJson::Argument({{std::string(AssembleKeys::RoleEventState), roleEventState},
                                                 {std::string(AssembleKeys::RoleId), role.id},
                                                 {std::string(AssembleKeys::RoleName), role.name},
                                                 {std::string(AssembleKeys::RoleLevel), role.level},
                                                 {std::string(AssembleKeys::ServerId), std::to_string(role.server)},
                                                 {std::string(AssembleKeys::ServerName), role.serverName},
                                                 {std::string(AssembleKeys::Chapter), "None"},
                                                 {std::string(AssembleKeys::CombatValue), 0.0},
                                                 {std::string(AssembleKeys::PointValue), 0.0}})});
}

} // namespace client
