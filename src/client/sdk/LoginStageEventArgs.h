// Raised at each step of a login; TrackDebugManager reports it.
#pragma once

#include "base/Enum.h"
#include "framework/event/EventArgs.h"

#include <utility>

namespace client {

// Carries the stage of a login and any further values that belong to it.
struct LoginStageEventArgs final : framework::EventArgsWithParam {
    enum class Stage : int32_t {
        LoginStageSDKLogin,
        LoginStageSDKLoginResult,
        LoginStageLoginUser,
        LoginStageLoginUserResult,
        LoginStageLoginPlayer,
        LoginStageLoginPlayerResult,
        LoginStageUserLogout,
        LoginStageSDKLogoutResult,
    };

    template <class... Values>
    explicit LoginStageEventArgs(Stage stage, Values&&... values) : LoginStage(stage) {
        // Each value is wrapped in a base::Value in the order given, so listeners find it by
        // position. Without values, Params is empty.
        Params = {base::Value(std::forward<Values>(values))...};
    }
    Stage LoginStage;
};

} // namespace client
