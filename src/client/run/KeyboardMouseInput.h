// Keys, a mouse or a game controller play directly; the mouse also stands for a finger.
#pragma once

#include "client/run/InputDeviceBase.h"

namespace client {

class KeyboardMouseInput final : public InputDeviceBase {
public:
    bool GetTouchDown(DeviceInputType type) override;
    bool GetTouchUp(DeviceInputType type) override;
    bool IsTheSameID(DeviceInputType, DeviceInputType) const override { return true; }
    platform::Vector3 GetPosition(DeviceInputType type) override;
    int32_t GetLastID() const override { return 0; }

    void BeginUpdate() override;

private:
    bool isJoyWorkLastFrame_ = false; // the hero has to be stopped
};

} // namespace client
