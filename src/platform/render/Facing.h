// Orientation of a flat visual in the world.
#pragma once

#include "base/Enum.h"

namespace platform {

enum class Facing : int32_t {
    Camera, // upright on the screen; ignores the object's rotation and the sign of its scale
    Ground, // in the object's xz plane; its top points forward
    Object, // in the object's xy plane
    Motion, // towards the camera; its top points in the direction of movement, or along the object's forward axis
};
BASE_ENUM(Facing, Camera, Ground, Object, Motion)

} // namespace platform
