// The two fingers that play: the first one moves the hero, a second one swipes. Those on the UI don't count.
#pragma once

#include "client/run/InputDeviceBase.h"
#include "platform/input/Input.h"

#include <array>

namespace client {

class TouchInput final : public InputDeviceBase {
public:
    bool GetTouchDown(DeviceInputType type) override;
    bool GetTouchUp(DeviceInputType type) override;
    bool IsTheSameID(DeviceInputType, DeviceInputType) const override {
        return fingerID_[0] == fingerID_[1] || (fingerID_[0] != None && fingerID_[1] == None);
    }
    platform::Vector3 GetPosition(DeviceInputType type) override;
    // Of the finger that answered last.
    int32_t GetLastID() const override { return lastID_; }

    void BeginUpdate() override;
    void EndUpdate() override;
    std::string Ouput() const override;

private:
    static constexpr int32_t None = -1;

    // Null when there is none.
    const platform::Touch* Find(DeviceInputType type);

    std::array<platform::Touch, 8> touches_; // by finger; further ones are ignored
    std::array<int32_t, 2> fingerID_{None, None};
    int32_t lastID_ = None;
};

} // namespace client
