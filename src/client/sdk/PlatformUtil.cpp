/*
 * Carries the client's requests out to the platform and the platform's replies back in. Requests
 * leave through an account module chosen by class name, through the advert and purchase flows, or
 * straight through PlatformBridge. Replies arrive by name in Receive, which offers them to
 * adverts, purchases and account in that order; account replies then go on as module callbacks and
 * events. OnInitialize has to run before the account methods, because they use the module without
 * a null check.
 */
#include "client/sdk/PlatformUtil.h"

#include "base/EngineLog.h"
#include "base/Exceptions.h"
#include "base/Json.h"
#include "base/Logger.h"
#include "base/ParseNumber.h"
#include "base/Text.h"
#include "client/analytics/EventRecord.h"
#include "client/app/Restart.h"
#include "client/debug/LogTag.h"
#include "client/sdk/AssemblyChannel.h"
#include "client/sdk/LoginStageEventArgs.h"
#include "client/sdk/PlatformBridge.h"
#include "client/sdk/SDKEvents.h"
#include "client/sdk/SdkJson.h"
#include "client/sdk/SdkSettings.h"
#include "client/sdk/ads/RewardedAdFlow.h"
#include "client/sdk/desktop/DesktopHost.h"
#include "client/sdk/purchase/PurchaseFlow.h"
#include "client/sdk/views/PrivacyView.h"
#include "client/services/BuildInfoUtility.h"
#include "client/services/NamedSteps.h"
#include "framework/common/PathUtils.h"
#include "framework/event/EventDispatcher.h"
#include "network/PushMessageHandlers.h"
#include "platform/http/HttpClient.h"
#include "protocol/Push.h"

namespace client {

namespace {

void LogCall(std::string_view operation) {
    GAME_LOG_T(LogTag::PlatformUtil, "[{0}]", operation);
}

// The three arguments arrive as one JSON text.
void OnOpenAppFailed(const std::string& text) {
    // A text that isn't JSON parses to null and is then logged whole as the error message, so
    // "timeout" still shows up. The URL goes through WithoutCredentials before it reaches the log.
    const Json reply = SdkJson::ParseOrNull(text);
    EngineLog::Error(Format("跳转其他App失败, url: {0}, httpCode: {1}, errorMessage: {2}",
                            WithoutCredentials(reply["url"].AsString()), reply["httpCode"].AsInt(),
                            reply.IsObject() ? reply["errorMessage"].AsString() : text));
}

// The ending only decides whether to act; after that every occurrence goes: "a_dev_b_dev" becomes
// "a_b". `end` must not be empty, since find would match at 0 forever.
void RemoveIfEndsWith(std::string& text, std::string_view end) {
    if (!text.ends_with(end)) return;
    for (size_t at; (at = text.find(end)) != text.npos;) text.erase(at, end.size());
}

} // namespace

// Constructor and destructor are defined here because the header only forward-declares the two
// flows, and unique_ptr needs the complete types to delete them.
PlatformUtil::PlatformUtil() : ads_(std::make_unique<RewardedAdFlow>()), purchases_(std::make_unique<PurchaseFlow>()) {}
PlatformUtil::~PlatformUtil() = default;

// Creates the desktop host on first use, so a host set earlier is kept. SetHost destroys the old
// host, so don't hold this reference across it.
PlatformHost& PlatformUtil::Host() {
    if (!host_) host_ = std::make_unique<DesktopHost>();
    return *host_;
}

// The class name is read from the settings here, once; a test that wants another account module
// must change SdkSettings before this runs.
void PlatformUtil::OnInitialize() {
    accountModule_ = CreateAccountModule(SdkSettings::Instance().AccountModule);
}

// --- start-up and account

void PlatformUtil::HideSplash() {
    PlatformBridge::CallJava("hideSplash");
}

void PlatformUtil::Init() {
    GAME_LOG_T(LogTag::PlatformUtil, "[Init] Module: {0}", accountModule_->ModuleName());
    accountModule_->Init(Owner().Name());
}

void PlatformUtil::CheckPrivacy() {
    LogCall("CheckPrivacy");
    accountModule_->CheckPrivacy();
}

void PlatformUtil::InitSDK() {
    LogCall("InitSDK");
    accountModule_->InitSDK();
}

// The stage event goes out before the module starts, so listeners see the login begin before they
// can see its result from OnLogin.
void PlatformUtil::Login() {
    LogCall("Login");
    EventDispatcher::TriggerEvent(LoginStageEventArgs(LoginStageEventArgs::Stage::LoginStageSDKLogin));
    accountModule_->Login();
}

void PlatformUtil::Logout() {
    LogCall("Logout");
    accountModule_->Logout();
}

// Only asks the account module. The client itself quits when the platform replies
// OnExitReactSuccess.
void PlatformUtil::Quit() {
    LogCall("Quit");
    accountModule_->Quit();
}

void PlatformUtil::JoinQQGroup() {
    LogCall("JoinQQGroup");
    accountModule_->JoinQQGroup();
}

void PlatformUtil::OpenAppPage() {
    LogCall("OpenAppPage");
    accountModule_->OpenAppPage();
}

void PlatformUtil::OpenServiceChat() {
    LogCall("OpenServiceChat");
    accountModule_->OpenServiceChat();
}

// The user center bypasses the account module and calls the platform directly, whichever edition
// is configured.
void PlatformUtil::ShowUserCenter() {
    LogCall("ShowUserCenter");
    PlatformBridge::CallJava("ShowUserCenter");
}

bool PlatformUtil::IsShowUserCenter() {
    LogCall("IsShowUserCenter");
    bool isShown = false;
    PlatformBridge::CallJava("IsShowUserCenter").TryGet(isShown);
    return isShown;
}

// Returns a copy, and a default record while the module has no user, so the getters in the header
// need no null check.
UserInfo PlatformUtil::Account() const {
    const UserInfo* user = accountModule_->UserInfo();
    return user ? *user : UserInfo();
}

void PlatformUtil::ManualShowPrivacy() {
    PrivacyView::Show();
}

// The first receiver that returns true ends the search, so a name claimed by adverts or purchases
// never reaches the account. Adverts get the name alone, without the text.
void PlatformUtil::Receive(std::string_view reply, const std::string& text) {
    if (!ads_->Receive(reply) && !purchases_->Receive(reply, text) && !ReceiveAccountReply(reply, text))
        EngineLog::Error(Format("The platform sent the unknown reply {0}", reply));
}

bool PlatformUtil::ReceiveAccountReply(std::string_view reply, const std::string& text) {
    // These failures have no further handling. Only the member names of the text are logged, and
    // the return skips the plain log line below.
    if (reply == "OnAddictionFailed" || reply == "OnReportUserGameInfoFailed" || reply == "OnExitReactFailed") {
        EngineLog::Error(Format("[{0}] jsonStr:{1}", reply, SdkJson::MemberNames(text)));
        return true;
    }
    LogCall(reply);
    if (reply == "OnCheckPrivacySuccess")
        accountModule_->OnCheckPrivacySuccess(text);
    else if (reply == "OnInitSuccess" || reply == "OnInitFailed")
        accountModule_->OnInitSDKCallback(reply == "OnInitSuccess");
    else if (reply == "OnLoginSuccess")
        OnLogin(SDKLoginResult::Success, text);
    else if (reply == "OnLoginFailed")
        OnLogin(SDKLoginResult::Failed, text);
    else if (reply == "OnLoginCancel")
        OnLogin(SDKLoginResult::Cancel, text);
    else if (reply == "OnLogoutSuccess" || reply == "OnLogoutFailed")
        OnLogout(reply == "OnLogoutSuccess");
    else if (reply == "OnBindAccountSuccess")
        accountModule_->OnBindAccountSuccess(text);
    else if (reply == "OnAddictionSuccess")
        accountModule_->OnAddictionSuccess(text);
    else if (reply == "OnExitReactSuccess")
        QuitGame();
    else if (reply == "OnServiceMsgUnreadCountChanged")
        OnUnreadCount(text);
    else if (reply == "OnStoreUpdateCancelled")
        Quit();
    else if (reply == "OnOpenAppFailed")
        OnOpenAppFailed(text);
    else // these two are only logged
        return reply == "OnReportUserGameInfoSuccess" || reply == "OnPushInitSuccess";
    // Every branch that handled the reply ends here; true keeps Receive from reporting the name as
    // unknown.
    return true;
}

// The module handles the result first, so listeners of the stage event run after it. The texts are
// indexed by the enum's value and must stay in the order of SDKLoginResult.
void PlatformUtil::OnLogin(SDKLoginResult result, const std::string& text) {
    accountModule_->OnLoginCallback(result, text);
    constexpr const char* Names[] = {"success", "failed", "cancel"};
    EventDispatcher::TriggerEvent(
        LoginStageEventArgs(LoginStageEventArgs::Stage::LoginStageSDKLoginResult, Names[static_cast<size_t>(result)]));
}

// Here the event comes before the module's callback, the reverse of OnLogin. A failed logout
// raises only the event.
void PlatformUtil::OnLogout(bool isSuccess) {
    EventDispatcher::TriggerEvent(
        LoginStageEventArgs(LoginStageEventArgs::Stage::LoginStageSDKLogoutResult, isSuccess));
    if (isSuccess) accountModule_->OnLogoutSuccess();
}

// A text that isn't an int32_t leaves the old count in place and raises no event. The count is
// stored before the event, because the event carries no value and listeners have to read it.
void PlatformUtil::OnUnreadCount(const std::string& text) {
    const auto count = base::ParseNumber<int32_t>(text);
    if (!count) return EngineLog::Error("解析字符串失败, countStr: " + text);
    serviceMsgUnreadCount_ = *count;
    EventDispatcher::TriggerEvent(SDKEventDef::ServiceMsgUnreadChanged);
}

// Asks the running platform, unlike GetChannelName, which reads a packaged file. A channel unknown
// to AssemblyChannel is logged but still returned.
std::string PlatformUtil::GetAssemblyChannelName() {
    std::string name;
    PlatformBridge::CallJava("GetChannelName").TryGet(name);
    if (!AssemblyChannel::HasChannel(name)) EngineLog::Error("未处理渠道, channelName: " + name);
    return name;
}

std::string PlatformUtil::GetChannelName() {
    return PathUtils::ReadStreamingAssetsText("channel_name.txt").value_or("");
}

protocol::LoginType PlatformUtil::GetLoginChannel() {
    return GetLoginChannel(BuildInfoUtility::GetAppInfoForServer().Channel);
}

// "tap_ios_dev" loses "_dev", then "_ios", and gives Nv as "tap". The order matters: "tap_dev_ios"
// loses only "_ios" and is looked up as "tap_dev". AssemblyChannel is asked before the table, so a
// name found in both gives NvOther.
protocol::LoginType PlatformUtil::GetLoginChannel(std::string channel) {
    using protocol::LoginType;
    RemoveIfEndsWith(channel, "_dev");
    RemoveIfEndsWith(channel, "_ios");
    GAME_LOG_T(LogTag::PlatformUtil, "[GetLoginChannel] channel: {0}", channel);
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

// A language without a case of its own falls back to English. The views point at literals and stay
// valid.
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

void PlatformUtil::ChangeLanguage(SystemLanguage language) {
    PlatformBridge::CallJava("ChangeLanguage", {Value(std::string(GetSDKLanguageCode(language)))});
}

// The platform gets thousandths of the given seconds: 90 is sent as 90000. The product is computed
// in 64 bits.
void PlatformUtil::SendLocalNotification(int32_t id, const std::string& content, int64_t seconds) {
    PlatformBridge::CallJava("CreateLocalNotification", {Value(id), Value(content), Value(seconds * 1000)});
}

void PlatformUtil::StartUnreadMessageCountPolling() {
    PlatformBridge::CallJava("StartUnreadMessageCountPolling");
}

// --- adverts and purchases

PUSH_STEP(PlatformUtil, OnReceivedOrderShipNotify, OrderShipNotify)

void PlatformUtil::InitAdsModule() {
    ads_->InitAdsModule();
}

void PlatformUtil::ShowRewardedVideo(Action reward, int32_t slotIdx) {
    ads_->ShowRewardedVideo(std::move(reward), slotIdx);
}

void PlatformUtil::InitPurchaseModule() {
    purchases_->InitPurchaseModule();
}

void PlatformUtil::PurchaseByMoney(int32_t commodityID, PurchaseFlow::Callback onShipped) {
    purchases_->PurchaseByMoney(commodityID, std::move(onShipped));
}

// The store module may not exist yet; the price is then empty, as it is for OrderId.
std::string PlatformUtil::GetDisplayPrice(std::string_view sku) const {
    const auto store = purchases_->Module();
    return store ? store->GetDisplayPrice(std::string(sku)) : "";
}

const CultureInfo* PlatformUtil::GetPriceCultureInfo(std::string_view sku) const {
    const auto store = purchases_->Module();
    return store ? &store->GetPriceCultureInfo(std::string(sku)) : nullptr;
}

// Without a store module nothing is asked and `onAnswered` is dropped, so callers can't count on
// it running.
void PlatformUtil::QuerySkuDetails(Action onAnswered) {
    if (const auto store = purchases_->Module()) store->QuerySkuDetails(std::move(onAnswered));
}

// Both the module and its current order may be absent; either case gives an empty id.
std::string PlatformUtil::OrderId() const {
    const auto store = purchases_->Module();
    return store && store->Orders.CurrentOrderState ? store->Orders.CurrentOrderState->OrderID : "";
}

void PlatformUtil::OnReceivedOrderShipNotify(const protocol::OrderShipNotifyS2C& shipment) {
    purchases_->OnReceivedOrderShipNotify(shipment);
}

// Only the two flows are ended. The host, the account module and the unread count stay as they
// are.
void PlatformUtil::EndSession() {
    ads_->EndSession();
    purchases_->EndSession();
}

} // namespace client
