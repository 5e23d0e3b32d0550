/*
 * Listens for login and update stage events, logs their details and forwards them to the matching
 * analytics event. The arguments arrive untyped by position, so every index and type read here
 * must agree with the code that raises the event. User and player login replies have the same
 * layout and share one helper. A stage that isn't handled is logged as an error and tracks
 * nothing.
 */
#include "client/analytics/TrackDebugManager.h"

#include "base/Logger.h"
#include "client/Names.h"
#include "client/analytics/EventTracker.h"
#include "client/debug/LogTag.h"
#include "client/sdk/LoginStageEventArgs.h"
#include "client/services/UpdateStageEventArgs.h"
#include "framework/event/EventDispatcher.h"

namespace client {

namespace {

// Tokens and session ids are never read from the arguments: the events carry empty texts in their place.
constexpr std::string_view NoCredential;

// Reads the five values that both login replies carry: success, attempt count, HTTP status, server
// code and error text, at positions 0 to 4. `track` must accept them in this order, followed by
// the text that takes the credential's place.
template <class Track>
void TrackLoginReply(const LoginStageEventArgs& args, std::string_view title, Track track) {
    const auto isSuccess = args.GetParam<bool>(0);
    const auto tryCount = args.GetParam<int32_t>(1);
    const auto httpStatus = args.GetParam<int32_t>(2);
    const auto code = args.GetParam<int32_t>(3);
    const auto error = args.GetParam<std::string>(4);
    GAME_LOG_T(LogTag::Debug,
               "{0}, 玩家登录是否成功: {1}, 玩家尝试登录次数: {2}, Http状态码: {3}, 游戏服务器状态码: {4}, "
               "Http报错信息: {5}",
               title, isSuccess, tryCount, httpStatus, code, error);
    track(isSuccess, tryCount, httpStatus, code, error, NoCredential);
}

void TrackLoginStep(const LoginStageEventArgs& args) {
    using enum LoginStageEventArgs::Stage;
    // Shorthand for the numeric arguments. It captures `args` by reference, which is fine because
    // it is used only during this call.
    const auto number = [&args](int32_t index) { return args.GetParam<int32_t>(index); };
    // Every case returns, so the error after the switch is reached only by a stage without a case.
    // A new stage needs its own case here before it is tracked.
    switch (args.LoginStage) {
    case LoginStageSDKLogin: GAME_LOG_T(LogTag::Debug, "SDK登录"); return EventTracker::TrackLoginStageSDKLogin();
    case LoginStageSDKLoginResult:
        GAME_LOG_T(LogTag::Debug, "SDK登录结果, SDK登录返回结果: {0}", args.GetParam<std::string>(0));
        return EventTracker::TrackLoginStageSDKLoginResult(args.GetParam<std::string>(0), NoCredential);
    case LoginStageLoginUser:
        GAME_LOG_T(LogTag::Debug, "玩家登录User, 玩家尝试登录次数：{0}", number(0));
        return EventTracker::TrackLoginStageUserLogin(number(0), NoCredential);
    case LoginStageLoginUserResult:
        return TrackLoginReply(args, "玩家登录User结果", EventTracker::TrackLoginStageUserrLoginResult);
    case LoginStageLoginPlayer:
        // Position 1 is passed over on purpose: the attempt count is at 0 and the server id at 2,
        // and the event gets NoCredential between them.
        GAME_LOG_T(LogTag::Debug, "玩家登录Player, 玩家尝试登录次数：{0},逻辑服务器ID：{1} ", number(0), number(2));
        return EventTracker::TrackLoginStagePlayerLogin(number(0), NoCredential, number(2));
    case LoginStageLoginPlayerResult:
        return TrackLoginReply(args, "玩家登录结果", EventTracker::TrackLoginStagePlayerLoginResult);
    // The logout type is passed on as the plain number; the log text lists the meanings of 1 to 4.
    case LoginStageUserLogout:
        GAME_LOG_T(LogTag::Debug, "玩家登出, 玩家登出类型：{0} (1:Killed 2:在其他设备登录 3:列入黑名单 4:踢下线)",
                   number(0));
        return EventTracker::TrackLoginStagePlayerLogout(number(0));
    case LoginStageSDKLogoutResult:
        GAME_LOG_T(LogTag::Debug, "SDK登出结果, SDK登出成功: {0}", args.GetParam<bool>(0));
        return EventTracker::TrackLoginStageSDKLogoutResult(args.GetParam<bool>(0));
    }
    GAME_ERROR("未处理类型, loginStage: {0}", static_cast<int32_t>(args.LoginStage));
}

void TrackUpdateStep(const UpdateStageEventArgs& args) {
    // The result of the entry check is the only update stage with an event. Other stages must
    // leave before the reads below, which assume the argument layout of this one.
    if (args.UpdateStage != UpdateStageEventArgs::Stage::UpdateStageCheckEntryResult)
        return GAME_ERROR("未处理类型, updateStage: {0}", static_cast<int32_t>(args.UpdateStage));
    // Same order as a login reply but without the attempt count, so the status, code and error
    // each sit one position earlier.
    const auto isSuccess = args.GetParam<bool>(0);
    const auto httpStatus = args.GetParam<int32_t>(1);
    const auto code = args.GetParam<int32_t>(2);
    const auto error = args.GetParam<std::string>(3);
    GAME_LOG_T(LogTag::Debug,
               "访问Entry结果, 访问Entry是否成功: {0}, Http状态码：{1}, 游戏服务器状态码: {2}, Http报错信息: {3}",
               isSuccess, httpStatus, code, error);
    EventTracker::TrackUpdateStageCheckEntryResult(isSuccess, httpStatus, code, error);
}

} // namespace

void TrackDebugManager::OnInitialize() {
    // Both handlers are free functions without state; the manager only holds their subscriptions
    // in scope_.
    scope_.Add(EventDispatcher::Listen<LoginStageEventArgs>(&TrackLoginStep));
    scope_.Add(EventDispatcher::Listen<UpdateStageEventArgs>(&TrackUpdateStep));
}

} // namespace client
