// How something flat is turned in the world.
#pragma once

#include "base/Enum.h"

namespace platform {

enum class Facing : int32_t {
    Camera, // upright on the screen, whatever its object's rotation and the sign of its scale
    Ground, // in its object's plane of x and z; its top points forwards
    Object, // in its object's plane of x and y
    Motion, // towards the camera; its top points where it flies, or along its object's forward axis
};
BASE_ENUM(Facing, Camera, Ground, Object, Motion)

} // namespace platform
