// Tracks two fingers: the first moves the hero, the second taps and flicks. A single finger does both. Touches that
// begin on the UI are ignored.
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
    // The finger found by the last query, or -1.
    int32_t GetLastID() const override { return lastID_; }

    void BeginUpdate() override;
    void EndUpdate() override;
    std::string Ouput() const override;

private:
    static constexpr int32_t None = -1;

    // Returns null if no finger has that role.
    const platform::Touch* Find(DeviceInputType type);

    std::array<platform::Touch, 8> touches_; // by finger id; higher ids are ignored
    std::array<int32_t, 2> fingerID_{None, None};
    int32_t lastID_ = None;
};

} // namespace client
