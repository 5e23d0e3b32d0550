#pragma once

#include "framework/event/Event.h"

#include <cstdint>

namespace battle {
struct ShakeConfig;
}
namespace client {
enum class ScreenEffectType : int32_t;
}
namespace platform {
struct Curve;
}

namespace framework::EventDef {
inline constexpr Event<const platform::Curve&, float, int32_t> BulletTime{"BulletTime"};
inline constexpr Event<float> BlockFrame{"BlockFrame"};
inline constexpr Event<float> ChangeGameSpeedMultiple{"ChangeGameSpeedMultiple"};
inline constexpr Event<float> OnGameSpeedMultipleChanged{"OnGameSpeedMultipleChanged"};
inline constexpr Event<client::ScreenEffectType, int32_t> PlayScreenEffect{"PlayScreenEffect"};
inline constexpr Event<> StopDarkEffect{"StopDarkEffect"};
inline constexpr Event<const platform::Curve&, float, float> CameraDistanceCurve{"CameraDistanceCurve"};
inline constexpr Event<const battle::ShakeConfig&> ShakeCamera{"ShakeCamera"};
inline constexpr Event<bool> ShowSceneModel{"ShowSceneModel"};
} // namespace framework::EventDef
