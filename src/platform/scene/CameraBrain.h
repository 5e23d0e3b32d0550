// Moves the Camera on its object to the live virtual camera, blends when another one becomes live, and adds the shake
// of a CameraImpulse on the same object. While no virtual camera is live, the view doesn't change.
#pragma once

#include "base/Enum.h"
#include "platform/scene/VirtualCamera.h"

namespace platform {

enum class BlendStyle : int32_t { EaseInOut, EaseIn, HardOut, Linear };
BASE_ENUM(BlendStyle, EaseInOut, EaseIn, HardOut, Linear)

struct CameraBlend {
    BlendStyle Style = BlendStyle::EaseInOut;
    float Seconds = 0; // of game time; 0 cuts
    BASE_RECORD(CameraBlend, Style, Seconds)
};

class CameraBrain final : public Behaviour {
public:
    CameraBlend DefaultBlend;

    // Call it once a frame, after the targets have moved. Does nothing while disabled.
    void ManualUpdate();
    // The next update shows the live camera without a blend.
    void Cut();

    // For timelines: makes that camera live, enabled or not, until the override ends.
    void Override(VirtualCamera& camera, CameraBlend blend);
    // Does nothing if another camera has taken over meanwhile.
    void EndOverride(const VirtualCamera& camera);

private:
    WeakRef<VirtualCamera> override_;
    CameraBlend overrideBlend_;
    WeakRef<VirtualCamera> live_;
    std::optional<CameraView> shown_; // without the shake
    CameraView blendFrom_;
    CameraBlend blend_;
    float blendTime_ = 0;
};

} // namespace platform
