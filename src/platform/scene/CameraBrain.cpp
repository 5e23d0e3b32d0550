/*
 * Chooses the live virtual camera, with an override ahead of the top one, and mixes its view with
 * the view shown when it became live. The result goes to this object's transform and Camera. It
 * also stays in `shown_`, where the next blend starts, so a change of camera during a blend
 * doesn't jump.
 */
#include "platform/scene/CameraBrain.h"

#include "platform/scene/Camera.h"
#include "platform/scene/CameraImpulse.h"
#include "platform/time/Time.h"
#include "platform/tween/Ease.h"

#include <cmath>

namespace platform {

namespace {

float BlendShare(CameraBlend blend, float time) {
    // Also covers a length of 0, which would divide by zero below.
    if (time >= blend.Seconds) return 1;
    const float share = time / blend.Seconds;
    switch (blend.Style) {
    case BlendStyle::EaseInOut: return Eased(Ease::InOutSine, share);
    case BlendStyle::EaseIn: return Eased(Ease::OutSine, share);   // eases into the new view
    case BlendStyle::HardOut: return Eased(Ease::OutCubic, share); // leaves the old view quickly
    case BlendStyle::Linear: break;
    }
    return share;
}

} // namespace

void CameraBrain::Cut() {
    // Without a shown view, a new camera in the next update gets an empty blend; resetting
    // `blend_` ends one that is already running.
    shown_.reset();
    blend_ = {};
}

void CameraBrain::Override(VirtualCamera& camera, CameraBlend blend) {
    override_ = &camera;
    overrideBlend_ = blend;
}

void CameraBrain::EndOverride(const VirtualCamera& camera) {
    if (override_ == &camera) override_ = nullptr;
}

void CameraBrain::ManualUpdate() {
    if (!IsRunning()) return;
    VirtualCamera* live = override_ ? override_.Get() : VirtualCamera::Top();
    if (!live) {
        live_ = nullptr;
        return;
    }
    if (live_ != live) {
        live_ = live;
        blend_ = !shown_ ? CameraBlend() : override_ ? overrideBlend_ : DefaultBlend;
        blendFrom_ = shown_.value_or(CameraView());
        blendTime_ = 0;
    }
    blendTime_ += Time::Delta();
    const CameraView to = live->Advance(Time::UnscaledDelta());
    const float share = BlendShare(blend_, blendTime_);
    shown_ = {Vector3::Lerp(blendFrom_.position, to.position, share),
              Quaternion::Slerp(blendFrom_.rotation, to.rotation, share),
              std::lerp(blendFrom_.fieldOfView, to.fieldOfView, share)};

    const auto impulse = Owner().Get<CameraImpulse>();
    // The offset is in camera space, so the view's rotation turns it. It stays out of `shown_`, or
    // the next blend would start from a shaken position.
    GetTransform().SetPosition(shown_->position + shown_->rotation * (impulse ? impulse->Offset() : Vector3()));
    GetTransform().SetRotation(shown_->rotation);
    if (const auto camera = Owner().Get<Camera>()) camera->settings.FieldOfView = shown_->fieldOfView;
}

} // namespace platform
