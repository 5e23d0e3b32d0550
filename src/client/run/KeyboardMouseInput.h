// Sends keyboard and controller input to the battle in BeginUpdate. Its queries report the mouse as a finger.
#pragma once

#include "client/run/InputDeviceBase.h"

namespace client {

class KeyboardMouseInput final : public InputDeviceBase {
public:
    struct Actions {
        bool move = true;
        bool roll = true;
        bool smash = true;
        bool special = true;
        void (*takeOffer)(int32_t) = nullptr; // the first or second offer of the keeper whose window is open
    };

    // What BeginUpdate may send from now on. A hero who may no longer move is stopped.
    void Allow(Actions actions) { allowed_ = actions; }

    bool GetTouchDown(DeviceInputType type) override;
    bool GetTouchUp(DeviceInputType type) override;
    bool IsTheSameID(DeviceInputType, DeviceInputType) const override { return true; }
    platform::Vector3 GetPosition(DeviceInputType type) override;
    int32_t GetLastID() const override { return 0; }

    void BeginUpdate() override;

private:
    Actions allowed_;
    bool isJoyWorkLastFrame_ = false; // a stop must be sent when the axes return to zero
};

} // namespace client
