#include "client/sdk/PlatformUtil.h"

#include "base/EngineLog.h"
#include "base/Exceptions.h"
#include "base/Json.h"
#include "base/Logger.h"
#include "base/NotBuilt.h"
#include "base/Text.h"
#include "client/app/BuildInfoUtility.h"
#include "client/app/Main.h"
#include "client/sdk/AssemblyChannel.h"
#include "framework/common/PathUtils.h"
#include "framework/event/EventDispatcher.h"
#include "framework/event/SDKEventDef.h"
#include "framework/mvc/UIID.h"
#include "framework/mvc/UIManager.h"
#include "platform/system/Device.h"

#include <charconv>

namespace client {

namespace {

constexpr std::string_view Tag = "平台管理";

// Login replies hold tokens: they never reach the log.
AccountInfo ReadAccount(const std::string& text) {
    const Json reply = text.empty() ? Json() : Json::Parse(text);
    const Json& player = reply["playerData"];
    AccountInfo account;
    account.UserID = reply.Has("userId") ? reply["userId"].AsString() : Device::Id();
    account.AuthCode = account.AccessToken = player["verifyCode"].AsString();
    return account;
}

void Without(std::string& text, std::string_view end) {
    if (!text.ends_with(end)) return;
    for (size_t at; (at = text.find(end)) != text.npos;) text.erase(at, end.size());
}

} // namespace

Value PlatformUtil::Call(std::string_view method, const std::vector<Value>& args) {
    if (!host_) host_ = std::make_unique<DesktopHost>();
    return host_->Call(method, args);
}

void PlatformUtil::Init() {
    if (Logger::Inst) Logger::Inst->LogT(Tag, "[Init]");
    Call("Init", {Value(Owner().Name()), Value(BuildInfoUtility::GetBuildInfo().Version())});
}

void PlatformUtil::ManualShowPrivacy() {
    UIManager::Instance().Show(UIID::PrivacyView);
}

void PlatformUtil::Receive(std::string_view reply, const std::string& text) {
    if (Logger::Inst) Logger::Inst->LogT(Tag, "[{0}]", reply);
    if (reply == "OnCheckPrivacySuccess")
        EventDispatcher::TriggerEvent(SDKEventDef::CheckPrivacySuccess);
    else if (reply == "OnInitSuccess" || reply == "OnInitFailed")
        EventDispatcher::TriggerEvent(SDKEventDef::InitSDKCallback, reply == "OnInitSuccess");
    else if (reply == "OnLoginSuccess")
        OnLogin(SDKLoginResult::Success, text);
    else if (reply == "OnLoginFailed")
        OnLogin(SDKLoginResult::Failed, text);
    else if (reply == "OnLoginCancel")
        OnLogin(SDKLoginResult::Cancel, text);
    else if (reply == "OnLogoutSuccess")
        EventDispatcher::TriggerEvent(SDKEventDef::SDKLogoutSuccess);
    else if (reply == "OnBindAccountSuccess")
        EventDispatcher::TriggerEvent(SDKEventDef::BindAccountSuccess);
    else if (reply == "OnExitReactSuccess")
        Main::Quit();
    else if (reply == "OnServiceMsgUnreadCountChanged")
        OnUnreadCount(text);
    else if (reply == "OnOpenAppFailed")
        EngineLog::Error("跳转其他App失败: " + text);
    else if (reply == "OnAddictionFailed" || reply == "OnReportUserGameInfoFailed" || reply == "OnExitReactFailed")
        EngineLog::Error(Format("[{0}] jsonStr:{1}", reply, text));
    else
        NotBuilt("PlatformUtil." + std::string(reply));
}

void PlatformUtil::OnLogin(SDKLoginResult result, const std::string& text) {
    if (result == SDKLoginResult::Success) {
        try {
            account_ = ReadAccount(text);
        } catch (const FormatException&) {
            EngineLog::Error("The platform's login reply can't be read.");
            result = SDKLoginResult::Failed;
        }
    }
    EventDispatcher::TriggerEvent(SDKEventDef::SDKLoginCallback, result, text);
}

void PlatformUtil::OnUnreadCount(const std::string& text) {
    int32_t count = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), count);
    if (text.empty() || error != std::errc() || end != text.data() + text.size()) {
        EngineLog::Error("解析字符串失败, countStr: " + text);
        return;
    }
    serviceMsgUnreadCount_ = count;
    EventDispatcher::TriggerEvent(SDKEventDef::ServiceMsgUnreadChanged);
}

std::string PlatformUtil::GetAssemblyChannelName() {
    std::string name;
    Call("GetChannelName").TryGet(name);
    if (!AssemblyChannel::HasChannel(name)) EngineLog::Error("未处理渠道, channelName: " + name);
    return name;
}

std::string PlatformUtil::GetChannelName() {
    return PathUtils::ReadStreamingAssetsText("channel_name.txt").value_or("");
}

protocol::LoginType PlatformUtil::GetLoginChannel() {
    return GetLoginChannel(BuildInfoUtility::GetAppInfoForServer().Channel);
}

protocol::LoginType PlatformUtil::GetLoginChannel(std::string channel) {
    using protocol::LoginType;
    Without(channel, "_dev");
    Without(channel, "_ios");
    if (Logger::Inst) Logger::Inst->LogT(Tag, "[GetLoginChannel] channel: {0}", channel);
    if (AssemblyChannel::HasChannel(channel)) return LoginType::NvOther;
    constexpr std::pair<std::string_view, LoginType> known[] = {
        {"default", LoginType::Default}, {"tamsel", LoginType::Nv},   {"toutiao", LoginType::Nv},
        {"tap", LoginType::Nv},          {"haoyou", LoginType::Nv},   {"gamecenter", LoginType::GameCenter},
        {"tamsel_tw", LoginType::NvTW},  {"west", LoginType::NvWest},
    };
    for (const auto& [name, type] : known)
        if (name == channel) return type;
    throw InvalidOperationException("未定义渠道: " + channel);
}

std::string_view PlatformUtil::GetSDKLanguageCode(SystemLanguage language) {
    switch (language) {
    case SystemLanguage::French: return "fr";
    case SystemLanguage::German: return "de";
    case SystemLanguage::Indonesian: return "id";
    case SystemLanguage::Italian: return "it";
    case SystemLanguage::Japanese: return "ja";
    case SystemLanguage::Korean: return "ko";
    case SystemLanguage::Portuguese: return "pt";
    case SystemLanguage::Spanish: return "es";
    case SystemLanguage::Thai: return "th";
    case SystemLanguage::Vietnamese: return "vi";
    case SystemLanguage::ChineseSimplified: return "zh_CN";
    case SystemLanguage::ChineseTraditional: return "zh_TW";
    default: return "en";
    }
}

} // namespace client
