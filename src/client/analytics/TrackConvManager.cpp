/*
 * Turns launch events into numbered log lines and analytics events. OnInitialize subscribes one
 * listener per step through AddStep, which logs the step, tracks it with the event's own arguments
 * and then fires any extra marks. Download progress has its own listener because a single report
 * can reach several thresholds. OnStartGame isn't tied to an event here and has to be called
 * directly. All of them share one running number, so the log shows the order in which the steps
 * really happened.
 */
#include "client/analytics/TrackConvManager.h"

#include "base/Logger.h"
#include "client/Names.h"
#include "client/analytics/EventTracker.h"
#include "client/debug/LogTag.h"
#include "client/session/LaunchEvents.h"
#include "client/utility/Utility.h"
#include "framework/event/EventDispatcher.h"
#include "network/NetworkEvents.h"

#include <type_traits>
#include <vector>

namespace client {

namespace {

// Text arguments are left out of the log: most are tokens or session ids.
template <class T>
std::string FunnelArgumentText(const T& value) {
    // Numbers and bools are printed, everything else yields an empty text: the arguments 3 and a
    // string together give ", 3".
    if constexpr (std::is_arithmetic_v<T>) return Format(", {0}", value);
    return {};
}

} // namespace

// The argument types come from the event, so `track` must be callable with exactly what the event
// sends, while marks take nothing. The listener keeps `title` as a view, so its text must outlive
// the subscription; the string literals used below do.
template <class... Args, class Track>
void TrackConvManager::AddStep(const Event<Args...>& event, std::string_view title, Track track,
                               std::initializer_list<Mark> marks) {
    // The marks are copied into a vector because the array behind an initializer_list is gone once
    // the AddStep call has ended, long before the event fires. The listener captures `this`, so
    // its subscription is kept in the manager's own scope_.
    scope_.Add(EventDispatcher::Listen(event, [this, title, track, marks = std::vector(marks)](Args... args) {
        // Starting the fold with an empty string lets it also work for events without arguments.
        LogStep(title, (std::string() + ... + FunnelArgumentText(args)));
        track(args...);
        for (const Mark mark : marks) mark();
    }));
}

void TrackConvManager::OnInitialize() {
    namespace Launch = LaunchEventDef;
    using T = EventTracker;
    // The first function gets the event's arguments; those in braces are the marks, called after
    // it in the order listed.
    AddStep(Launch::AppLaunch, "初始化", T::TrackConvLaunch, {T::TrackAfInit, T::TrackAfAppOpened, T::TrackFireInit});
    AddStep(Launch::EntryReq, "请求访问Entry服务器", T::TrackConvCheckEntryReq);
    AddStep(Launch::EntryRsp, "Entry服务器响应", T::TrackConvCheckEntryRsp);
    AddStep(Launch::ShowExplainView, "展示测试须知", T::TrackConvShowExplainView);
    AddStep(Launch::UpdateResVersionFile, "更新资源版本文件", T::TrackConvUpdateResVersionFile);
    AddStep(Launch::UpdatePatchSheet, "更新补丁清单文件", T::TrackConvUpdatePatchSheet);
    AddStep(Launch::ShowCarrierWarning, "提示将使用流量更新", T::TrackConvShowCarrierWarning);
    AddStep(Launch::ResUpdate, "资源更新", T::TrackConvResUpdate);
    // AddStep would track every report with one function, so progress goes to a handler that
    // compares it with the thresholds.
    scope_.Add(EventDispatcher::Listen(Launch::ResUpdateProgress, [this](float progress, bool isUpdateRes) {
        OnResUpdateProgress(progress, isUpdateRes);
    }));
    AddStep(Launch::ResUpdateDone, "资源更新完毕", T::TrackConvResUpdateDone);
    AddStep(Launch::EntryReqAfterResUpdate, "热更后再次请求访问Entry服务器", T::TrackConvCheckEntryReqAfterResUpdate);
    AddStep(Launch::EntryRspAfterResUpdate, "热更后Entry服务器再次响应", T::TrackConvCheckEntryRspAfterResUpdate);
    AddStep(Launch::LoadingStage, "初始化加载阶段", T::TrackConvLoadingStage,
            {T::TrackAfLoadingLoadingStage, T::TrackFireLoadingLoadingStage});
    AddStep(Launch::DataTableInit, "加载配置", T::TrackConvDataTableInit);
    AddStep(Launch::SDKLoginStage, "SDK登录阶段", T::TrackConvSDKLoginStage);
    AddStep(Launch::ChannelUserLogin, "渠道用户登录成功", T::TrackConvChannelUserLogin);
    AddStep(Launch::LoginStage, "登录阶段", T::TrackConvLoginStage);
    AddStep(Launch::LoginUser, "登录用户", T::TrackConvLoginUser);
    AddStep(Launch::LoginUserDone, "登录用户成功", T::TrackConvLoginUserDone);
    AddStep(Launch::LoginPlayer, "登录玩家", T::TrackConvLoginPlayer);
    AddStep(Launch::LoginPlayerDone, "登陆玩家成功", T::TrackConvLoginPlayerDone,
            {T::TrackAfOnLoginPlayer, T::TrackFireOnLoginPlayer});
    AddStep(Launch::GatewayTcpConnecting, "和网关建立Tcp连接", T::TrackConvGatewayTCPConnecting);
    AddStep(Launch::GatewayTcpConnected, "和网关建立Tcp连接成功", T::TrackConvGatewayTCPConnected);
    AddStep(Launch::ConnectGame, "连接游戏服", T::TrackConvConnectGame);
    AddStep(Launch::ConnectGameSuccess, "连接游戏服成功", T::TrackConvConnectGameSuccess);
    AddStep(Launch::LoadLocalArchive, "加载本地存档", T::TrackConvLoadLocalArchive);
    AddStep(Launch::InitGameDataReq, "初始化游戏数据请求", T::TrackConvInitGameDataReq);
    AddStep(Launch::InitGameDataRsp, "初始化游戏数据响应", T::TrackConvInitGameDataRsp);
    AddStep(Launch::InitGameDataDone, "初始化游戏数据完成", T::TrackConvInitGameDataDone);
    AddStep(Launch::PlayIntro, "开始播放开场", T::TrackConvPlayIntro);
    AddStep(Launch::FinishedIntro, "开场播放结束", T::TrackConvFinishedIntro,
            {T::TrackAfFinishedIntro, T::TrackFireFinishedIntro});
}

void TrackConvManager::OnStartGame() {
    LogStep("开始游戏");
    EventTracker::TrackAfStartGame();
    EventTracker::TrackFireStartGame();
}

// Every report tracks all thresholds that it has reached; the hub drops the repeats.
void TrackConvManager::OnResUpdateProgress(float progress, bool isUpdateRes) {
    // Must stay in ascending order, because the loop stops at the first threshold that isn't
    // reached. At a progress of 0.6, the rows for 25 and 50 are tracked and the row for 75 ends
    // the function.
    constexpr std::pair<int, void (*)(bool)> Thresholds[] = {{25, EventTracker::TrackConvResUpdate25},
                                                             {50, EventTracker::TrackConvResUpdate50},
                                                             {75, EventTracker::TrackConvResUpdate75}};
    for (const auto& [percent, track] : Thresholds) {
        // Progress is a fraction, so the percentage is divided by 100 first: 25 becomes 0.25.
        // Written as a negated comparison, the test also stops on NaN.
        if (!(progress >= static_cast<float>(percent) / 100)) return;
        // Unlike the tracked event, this line isn't held back on repeats: each report logs every
        // reached threshold again and uses up a number.
        LogStep(Format("当前资源更新进度: {0}%, 触发{1}%", static_cast<int>(progress * 100), percent),
                FunnelArgumentText(isUpdateRes));
        track(isUpdateRes);
    }
}

void TrackConvManager::LogStep(std::string_view title, const std::string& details) {
    // The number is raised before it is printed, so the first step is 1. `details` brings its own
    // leading comma and follows the device id directly.
    GAME_LOG_T(LogTag::Conv, "{0}. {1}, 设备唯一ID: {2}{3}", ++order_, title, UserUtility::PublicDeviceId(), details);
}

} // namespace client
