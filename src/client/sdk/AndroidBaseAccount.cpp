/*
 * Passes account operations to the platform under matching method names through PlatformBridge and
 * ignores what the calls return. Outcomes arrive later as platform replies, which end in the
 * module's callbacks.
 */
#include "client/sdk/AndroidBaseAccount.h"

#include "client/sdk/PlatformBridge.h"
#include "client/sdk/SdkJson.h"
#include "client/services/BuildInfoUtility.h"

namespace client {

// The channel comes from the build info at each call, so log lines that carry this name also tell
// which channel's build wrote them.
std::string AndroidBaseAccount::ModuleName() const {
    return BaseAccountModule::ModuleName() + "_" + BuildInfoUtility::GetBuildInfo().ConfigInfo.GetChannelName();
}

void AndroidBaseAccount::Init(const std::string& gameObjName) {
    PlatformBridge::CallJava("Init", {Value(gameObjName), Value(BuildInfoUtility::GetBuildInfo().Version())});
}

void AndroidBaseAccount::InitSDK() {
    PlatformBridge::CallJava("InitSDK");
}

void AndroidBaseAccount::Login() {
    PlatformBridge::CallJava("Login");
}

void AndroidBaseAccount::Logout() {
    PlatformBridge::CallJava("Logout");
}

void AndroidBaseAccount::JoinQQGroup() {
    PlatformBridge::CallJava("JoinQQGroup");
}

void AndroidBaseAccount::OpenAppPage() {
    PlatformBridge::CallJava("OpenAppPage", {Value(AppPageKey), SdkJson::Argument(AppPageRole())});
}

} // namespace client
