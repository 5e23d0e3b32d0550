/*
 * Declares the typed events by which the account side of the SDK reports to the client.
 */
#pragma once

#include "framework/event/Event.h"

#include <cstdint>
#include <string>

namespace client {
// The fixed underlying type allows this declaration without the definition, and must match it.
enum class SDKLoginResult : int32_t;
}

namespace framework::SDKEventDef {
inline constexpr Event<> CheckPrivacySuccess{"SDKEventDef.CheckPrivacySuccess"};
inline constexpr Event<bool> InitSDKCallback{"SDKEventDef.InitSDKCallback"};
inline constexpr Event<client::SDKLoginResult, const std::string&> SDKLoginCallback{"SDKEventDef.SDKLoginCallback"};
inline constexpr Event<> SDKLogoutSuccess{"SDKEventDef.SDKLogoutSuccess"};
inline constexpr Event<> BindAccountSuccess{"SDKEventDef.BindAccountSuccess"};
// Carries no count; listeners read PlatformUtil::ServiceMsgUnreadCount().
inline constexpr Event<> ServiceMsgUnreadChanged{"SDKEventDef.ServiceMsgUnreadChanged"};
} // namespace framework::SDKEventDef
