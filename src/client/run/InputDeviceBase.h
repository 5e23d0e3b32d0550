// The queries of a device that steers the hero. VirtualJoystickView reads the gestures of a TouchInput, to which the
// mouse is a finger, too. Its KeyboardMouseInput only sends what keys and controllers do.
#pragma once

#include "base/Enum.h"
#include "platform/math/Vector3.h"

#include <cstdint>
#include <string>

namespace client {

// Drag: the first finger. Slide: the second one, or the first while it is alone.
enum class DeviceInputType : int32_t { Drag, Slide, Any };
BASE_ENUM(DeviceInputType, Drag, Slide, Any)

class InputDeviceBase {
public:
    virtual ~InputDeviceBase() = default;

    virtual bool GetTouchDown(DeviceInputType type) = 0;
    virtual bool GetTouchUp(DeviceInputType type) = 0;
    // Whether the same finger has both roles.
    virtual bool IsTheSameID(DeviceInputType a, DeviceInputType b) const = 0;
    virtual platform::Vector3 GetPosition(DeviceInputType type) = 0;
    virtual int32_t GetLastID() const = 0;

    // Call before the first and after the last query of a frame.
    virtual void BeginUpdate() {}
    virtual void EndUpdate() {}
    virtual std::string Ouput() const { return {}; }
};

} // namespace client
