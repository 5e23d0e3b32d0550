#include "client/sdk/AssemblyAccount.h"

#include "base/EngineLog.h"
#include "base/Json.h"
#include "base/Logger.h"
#include "base/Text.h"
#include "client/app/Restart.h"
#include "client/debug/LogTag.h"
#include "client/features/character/CharacterController.h"
#include "client/sdk/AssemblyChannel.h"
#include "client/sdk/PlatformUtil.h"
#include "client/sdk/SdkConst.h"
#include "client/services/BuildInfoUtility.h"
#include "client/services/BuiltInTexts.h"
#include "client/session/PlayerController.h"
#include "client/ui/common/MessageBoxView.h"
#include "framework/event/EventDef.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/UIID.h"
#include "framework/mvc/UIManager.h"

namespace client {

namespace {

Value Ask(std::string_view method, const std::vector<Value>& args = {}) {
    return PlatformUtil::Instance().Call(method, args);
}

std::string ChannelName() {
    return BuildInfoUtility::GetBuildInfo().ConfigInfo.GetChannelName();
}

const Json& Needed(const Json& reply, std::string_view member) {
    if (!reply[member].IsObject()) throw FormatException(std::string(member) + " is missing");
    return reply[member];
}

std::string TextIn(const Json& reply, std::string_view member) {
    if (!reply[member].IsString()) throw FormatException(std::string(member) + " is no text");
    return reply[member].AsString();
}

void ReadDuration(const Json& player, int32_t& duration) {
    const Json& value = player["playerDuration"];
    if (value.IsNull()) return;
    if (value.IsNumber())
        duration = static_cast<int32_t>(value.AsDouble());
    else
        EngineLog::Error("转换失败, target:" + std::string(value.IsString() ? "string"
                                                           : value.IsBool() ? "bool"
                                                                            : "object"));
}

// Replies hold tokens, so only the names of what is in them are told.
std::string MembersOf(const std::string& jsonStr) {
    try {
        const Json reply = Json::Parse(jsonStr);
        std::string names;
        for (const auto& [name, value] : reply.AsObject()) names += name + " ";
        return names;
    } catch (const FormatException&) {
        return "no JSON";
    }
}

std::string TextOfObject(std::initializer_list<std::pair<std::string_view, Json>> members) {
    Json object;
    for (const auto& [name, value] : members) object.Set(name, value);
    return object.Write();
}

// The player, as the platform's services are told of him.
struct Role {
    int64_t id = PlayerController::Instance().PlayerID;
    std::string name = CharacterController::Instance().Name();
    int32_t level = CharacterController::Instance().CharacterLv();
    int32_t server = PlayerController::Instance().ServerID;
    std::string serverName = PlayerController::Instance().ServerName;
};

} // namespace

std::string AndroidAssemblyAccount::ModuleName() const {
    return BaseAccountModule::ModuleName() + "_" + ChannelName();
}

void AndroidAssemblyAccount::Init(const std::string& gameObjName) {
    Ask("Init", {Value(gameObjName), Value(BuildInfoUtility::GetBuildInfo().Version())});
    scope_.End();
    scope_.Add(EventDispatcher::Listen(EventDef::CharacterUpgrade, Bind(this, [this](int, int, int, int) {
                                           ReportUserGameInfoData(AssembleChannelConst::PlayerUpgrade);
                                       })));
}

void AndroidAssemblyAccount::CheckPrivacy() {
    Ask("CheckPrivacy", {Value(Record().Age)});
}
void AndroidAssemblyAccount::InitSDK() {
    Ask("InitSDK");
}
void AndroidAssemblyAccount::Login() {
    Ask("Login");
}
void AndroidAssemblyAccount::Logout() {
    Ask("Logout");
}
void AndroidAssemblyAccount::Quit() {
    Ask("ExitReact");
}
void AndroidAssemblyAccount::JoinQQGroup() {
    Ask("JoinQQGroup");
}

AssemblyChannelUserInfo& AndroidAssemblyAccount::Record() {
    return userInfo_ ? *userInfo_ : userInfo_.emplace();
}

template <class F>
void AndroidAssemblyAccount::Read(std::string_view operation, const std::string& jsonStr, std::string_view ifEmpty,
                                  F read) {
    if (jsonStr.empty()) {
        EngineLog::Error(Format("{0}, {1}, {2}", ModuleName(), ChannelName(), ifEmpty));
        return;
    }
    try {
        read(Json::Parse(jsonStr), Record());
    } catch (const FormatException& error) {
        EngineLog::Error(Format("[{0}:{1}] {2}, jsonStr: {3}", ModuleName(), operation, std::string(error.what()),
                                MembersOf(jsonStr)));
    }
}

void AndroidAssemblyAccount::CreateUserInfo(const std::string& jsonStr) {
    Read("CreateUserInfo", jsonStr, "登录成功但jsonStr数据为空", [](const Json& reply, AssemblyChannelUserInfo& user) {
        user.UserID = TextIn(reply, "userId");
        const Json& player = Needed(reply, "playerData");
        if (player.Has("verifyCode")) user.AuthCode = user.AccessToken = TextIn(player, "verifyCode");
        user.IsAdult = player["isAdult"].AsBool();
        ReadDuration(player, user.PlayerDuration);
        if (!reply["payload"].IsObject()) return;
        user.PayloadAdID = reply["payload"]["adId"].AsString();
        user.PayloadChannel = reply["payload"]["channel"].AsString();
    });
}

void AndroidAssemblyAccount::HandleAddictionSuccess(const std::string& jsonStr) {
    Read("HandleAddictionSuccess", jsonStr, "触发防沉迷回调但jsonStr数据为空",
         [](const Json& reply, AssemblyChannelUserInfo& user) {
             const Json& player = Needed(reply, "playerData");
             user.IsAdult = player["isAdult"].AsBool();
             ReadDuration(player, user.PlayerDuration);
             user.IsRealName = player["isRealName"].AsBool();
         });
}

bool AndroidAssemblyAccount::IsSwitchedAccount(const std::string& jsonStr) const {
    if (!userInfo_ || userInfo_->UserID.empty()) return false;
    std::string user;
    try {
        user = Json::Parse(jsonStr)["userId"].AsString();
    } catch (const FormatException&) { // no login at all: that is told later
        return false;
    }
    const bool isSwitched = user != userInfo_->UserID;
    GAME_LOG_T(LogTag::PlatformUtil, "[{0}:IsSwitchedAccount] 检测是否切换账号：{1} ({2} -> {3})", ModuleName(),
               isSwitched, userInfo_->UserID, user);
    return isSwitched;
}

void AndroidAssemblyAccount::OnLoginCallback(SDKLoginResult result, const std::string& jsonStr) {
    if (result != SDKLoginResult::Success || !IsSwitchedAccount(jsonStr))
        return BaseAccountModule::OnLoginCallback(result, jsonStr);
    MessageBoxView::DirectShowWnd({.title = TextOf(BuiltInText::Note),
                                   .content = TextOf(BuiltInText::AccountSwitched),
                                   .onYes = Bind(this,
                                                 [this] {
                                                     Restart();
                                                     userInfo_.reset();
                                                 }),
                                   .yesTitle = TextOf(BuiltInText::Confirm),
                                   .noTitle = ""});
}

void AndroidAssemblyAccount::OnLogoutSuccess() {
    Log("OnLogoutSuccess");
    ReportUserGameInfoData(AssembleChannelConst::Logout); // while it is known who leaves
    PlayerController::Instance().ReqLogout();
}

void AndroidAssemblyAccount::OpenAppPage() {
    const Role role;
    Ask("OpenAppPage", {Value("wechat_qs_custom"), Value(TextOfObject({{"server_id", role.server},
                                                                       {"server_name", role.serverName},
                                                                       {"role_id", role.id},
                                                                       {"role_name", role.name}}))});
}

bool AndroidAssemblyAccount::IsShowCustomerService() {
    return PlatformUtil::Instance().GetAssemblyChannelName() == AssemblyChannel::Oppo;
}

void AndroidAssemblyAccount::OpenServiceChat() {
    UIManager::Instance().Show(UIID::CustomerServiceView);
}

void AndroidAssemblyAccount::NotifyCreateRole() {
    const Role role;
    Ask("CallExtensionFunc",
        {Value(AssembleChannelConst::FuncNotifyRole),
         Value(TextOfObject({{AssembleKeys::RoleId, role.id}, {AssembleKeys::RoleName, role.name}}))});
}

void AndroidAssemblyAccount::ReportUserGameInfoData(int32_t roleEventState) {
    const Role role;
    Ask("CallExtensionFunc", {Value(AssembleChannelConst::FuncReportUserGameInfoData),
                              Value(TextOfObject({{AssembleKeys::RoleEventState, roleEventState},
                                                  {AssembleKeys::RoleId, role.id},
                                                  {AssembleKeys::RoleName, role.name},
                                                  {AssembleKeys::RoleLevel, role.level},
                                                  {AssembleKeys::ServerId, std::to_string(role.server)},
                                                  {AssembleKeys::ServerName, role.serverName},
                                                  {AssembleKeys::Chapter, "None"},
                                                  {AssembleKeys::CombatValue, 0.0},
                                                  {AssembleKeys::PointValue, 0.0}}))});
}

} // namespace client
