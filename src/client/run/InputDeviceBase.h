// What the joystick of a battle reads: fingers, or the devices of a desktop.
#pragma once

#include "base/Enum.h"
#include "platform/math/Vector3.h"

#include <cstdint>
#include <string>

namespace client {

// Drag: the first finger. Slide: another one.
enum class DeviceInputType : int32_t { Drag, Slide, Any };
BASE_ENUM(DeviceInputType, Drag, Slide, Any)

class InputDeviceBase {
public:
    virtual ~InputDeviceBase() = default;

    virtual bool GetTouchDown(DeviceInputType type) = 0;
    virtual bool GetTouchUp(DeviceInputType type) = 0;
    // Whether one finger does both.
    virtual bool IsTheSameID(DeviceInputType a, DeviceInputType b) const = 0;
    virtual platform::Vector3 GetPosition(DeviceInputType type) = 0;
    virtual int32_t GetLastID() const = 0;

    // Around all questions of a frame.
    virtual void BeginUpdate() {}
    virtual void EndUpdate() {}
    virtual std::string Ouput() const { return {}; }
};

} // namespace client
