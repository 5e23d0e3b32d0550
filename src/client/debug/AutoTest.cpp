/*
 * Serves testers through console commands: one opens the assistant's page, one gives a fixed reply
 * by name, one measures the frame rate. AutoTestProfile is fed from two sides: Update adds one per
 * frame, and a one-second timer files that number in a histogram, from which the maximum, minimum
 * and average are computed. The fpsProfile command is a switch that starts a profile on one call
 * and reports and discards it on the next.
 */
#include "client/debug/AutoTest.h"

#include "base/Json.h"
#include "client/debug/DeveloperCommands.h"
#include "client/services/BundleResLoader.h"
#include "client/session/PlayerController.h"
#include "client/ui/common/ApplicationUtil.h"
#include "client/ui/common/TipsView.h"
#include "framework/time/TimeEventController.h"
#include "network/ServerEntry.h"

#include <functional>
#include <limits>

namespace client {

int64_t QAUtility::PlayerID() {
    return PlayerController::Instance().PlayerID;
}

void QAUtility::OpenQAAssistant(bool local) {
    if (!local) return ApplicationUtil::OpenURL(PlayModeSettings::Instance().QAAssistantUrl);
    const std::string base = network::ServerEntry::DevAssistantBaseUrl();
    // An id of 0 is left out of the address, so the page opens without a player.
    ApplicationUtil::OpenURL(PlayerID() != 0 ? Format("{0}/?id={1}", base, PlayerID()) : base);
}

void QAUtility::CopyPlayerData() {
    TipsView::ShowTips("不支持了");
}

// --- replies

namespace {

constexpr const char* NoData = "当前没有获取到对应的数据";
constexpr const char* NeedsParameters = "需要输入参数";
constexpr const char* NotInBattle = "当前不在战斗场景";

} // namespace

std::string AutoTestLogger::LogStr() {
    return NoData;
}
std::string AutoTestLogger::LogNeedParamStr() {
    return NeedsParameters;
}
std::string AutoTestLogger::LogOutBattleStr() {
    return NotInBattle;
}
AutoTestLogger::Reply AutoTestLogger::LogDic() {
    return {{"Debug", NoData}};
}
AutoTestLogger::Reply AutoTestLogger::LogNeedParamDic() {
    return {{"Debug", NeedsParameters}};
}
AutoTestLogger::Reply AutoTestLogger::LogOutBattleDic() {
    return {{"Debug", NotInBattle}};
}

// --- frames per second

AutoTestProfile::AutoTestProfile() {
    UpdateRunner::Instance().AddUpdate(this);
    tick_ = TimeEventController::Every(1, [this] { Count(); });
}

void AutoTestProfile::Stop() {
    if (!tick_) return;
    UpdateRunner::Instance().RemoveUpdate(this);
    tick_.Cancel();
}

void AutoTestProfile::Count() {
    // Reads the counter and resets it in one step. After a second of 60 frames, fpsDic_[60] grows
    // by one and fps_ is 0 again.
    fpsDic_[std::exchange(fps_, 0)]++;
}

int32_t AutoTestProfile::GetMaxFps() const {
    // The map is ordered by frame rate, so its last key is the fastest second and its first the
    // slowest.
    return fpsDic_.empty() ? 0 : fpsDic_.rbegin()->first;
}

int32_t AutoTestProfile::GetMinFps() const {
    return fpsDic_.empty() ? std::numeric_limits<int32_t>::max() : fpsDic_.begin()->first;
}

int32_t AutoTestProfile::GetAvergeFps() const {
    int64_t frames = 0;
    int64_t seconds = 0;
    for (const auto& [fps, count] : fpsDic_) {
        // Each rate is weighted by its seconds, in 64 bits so that long profiles don't overflow.
        // Three seconds at 60 and one at 30 give 210 / 4 = 52, the fraction being dropped.
        frames += int64_t{fps} * count;
        seconds += count;
    }
    return seconds == 0 ? 0 : static_cast<int32_t>(frames / seconds);
}

// --- commands

namespace {

DEVELOPER_COMMAND(qaAssistant) {
    // The value doesn't matter: the presence of an argument selects the local assistant.
    QAUtility::OpenQAAssistant(!arguments.empty());
}

DEVELOPER_COMMAND(copyPlayerData) {
    QAUtility::CopyPlayerData();
}

// autoTestLog(LogStr): what the function of that name replies.
DEVELOPER_COMMAND(autoTestLog) {
    using namespace AutoTestLogger;
    // The functions must return text, so the map replies are wrapped and turned into JSON.
    // std::less<> allows the lookup by string_view below.
    static const std::map<std::string, std::function<std::string()>, std::less<>> replies = {
        {"LogStr", &LogStr},
        {"LogNeedParamStr", &LogNeedParamStr},
        {"LogOutBattleStr", &LogOutBattleStr},
        {"LogDic", [] { return ToJson(LogDic()); }},
        {"LogNeedParamDic", [] { return ToJson(LogNeedParamDic()); }},
        {"LogOutBattleDic", [] { return ToJson(LogOutBattleDic()); }},
    };
    // Null if there is no argument or it isn't a text.
    const std::string* name = arguments.empty() ? nullptr : arguments[0].As<std::string>();
    const auto found = replies.find(name ? std::string_view(*name) : "");
    tips.push_back(found == replies.end() ? LogNeedParamStr() : found->second());
}

// One that a command starts and the next one ends.
struct FpsProfile final : engine::Singleton<FpsProfile, engine::InClient> {
    Ref<AutoTestProfile> profile = Make<AutoTestProfile>();
};

DEVELOPER_COMMAND(fpsProfile) {
    // Creating the singleton constructs its profile, which starts counting at once.
    if (!FpsProfile::HasInstance()) return FpsProfile::CreateInstance();
    AutoTestProfile& profile = *FpsProfile::Instance().profile;
    // Unregisters the profile from the runner and the timer before it is released. The histogram
    // stays readable; frames of the unfinished second aren't in it.
    profile.Stop();
    tips.push_back(
        Format("FPS max:{0} min:{1} average:{2}", profile.GetMaxFps(), profile.GetMinFps(), profile.GetAvergeFps()));
    // Comes last because `profile` refers to an object that the singleton holds.
    FpsProfile::Release();
}

} // namespace

} // namespace client
