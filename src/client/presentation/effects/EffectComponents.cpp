/*
 * Small behaviours that move, turn or scroll parts of an effect by their settings. AutoTransform
 * builds one tween sequence from its keys when enabled, and the sequence then drives the
 * transform. The others work anew in each frame, from elapsed time or the camera's position.
 */
#include "client/presentation/effects/EffectComponents.h"

#include "platform/render/Renderer.h"
#include "platform/scene/Camera.h"
#include "platform/scene/World.h"
#include "platform/time/Time.h"

namespace client {

// Each channel in use needs one key for each time. OnEnable indexes the lists by time without
// further checks, so it relies on this.
bool AutoTransform::HasAllKeys() const {
    const size_t count = settings.Times.size();
    return count > 0 && (settings.IsPosition || settings.IsRotation || settings.IsScale) &&
           (!settings.IsPosition || settings.Positions.size() == count) &&
           (!settings.IsRotation || settings.Rotations.size() == count) &&
           (!settings.IsScale || settings.Scales.size() == count);
}

void AutoTransform::OnEnable() {
    if (!HasAllKeys()) return;
    Transform& transform = GetTransform();
    // Reached only by a pure scaling, and before the start pose is read below, so the first step
    // begins at BeginScale.
    if (!settings.IsPosition && !settings.IsRotation) transform.SetLocalScale(settings.BeginScale);

    struct Pose {
        Vector3 position;
        Quaternion rotation;
        Vector3 scale;
    };
    Sequence& sequence = Sequence::Make();
    Pose from{transform.LocalPosition(), transform.LocalRotation(), transform.LocalScale()};
    for (size_t i = 0; i < settings.Times.size(); i++) {
        const Pose to{settings.IsPosition ? settings.Positions[i] : from.position,
                      settings.IsRotation ? Quaternion::Euler(settings.Rotations[i]) : from.rotation,
                      settings.IsScale ? settings.Scales[i] : from.scale};
        // Captures both poses by value, because from is overwritten for the next key.
        const auto step = [this, from, to](float share) {
            if (settings.IsPosition) GetTransform().SetLocalPosition(Vector3::Lerp(from.position, to.position, share));
            if (settings.IsRotation)
                GetTransform().SetLocalRotation(Quaternion::Slerp(from.rotation, to.rotation, share));
            if (settings.IsScale) GetTransform().SetLocalScale(Vector3::Lerp(from.scale, to.scale, share));
        };
        // Times count from the start, but a tween needs its length: times of 0.5 and 1.2 give
        // tweens of 0.5 and 0.7.
        sequence.Append(
            Tween::Run(settings.Times[i] - (i == 0 ? 0 : settings.Times[i - 1]), step).SetEase(Ease::Linear));
        from = to;
    }
    sequence_ = &sequence.SetLoops(settings.LoopCount).BindTo(this);
}

void AutoTransform::OnDisable() {
    if (sequence_) std::exchange(sequence_, nullptr)->Kill();
}

void AutoTransform::Restart() {
    // A sequence that isn't running is built again, starting from the pose the object has now.
    if (sequence_ && sequence_->IsRunning())
        sequence_->Restart();
    else
        OnEnable();
}

void AutoTransform::Pause() {
    if (sequence_) sequence_->Pause();
}

void Billboard::OnStart() {
    // Finds cameras through their behaviours, once. If several objects carry a tag, the last one
    // counts.
    for (const Ref<Behaviour>& behaviour : World::Get().Behaviours()) {
        SceneObject& object = behaviour->Owner();
        if (object.Tag() == "MainCamera") camera_ = &object;
        if (object.Tag() == "UICamera") uiCamera_ = &object;
    }
}

void Billboard::OnUpdate() {
    const bool isInUI = Owner().Layer() == Layers::UI;
    const WeakRef<SceneObject>& camera = isInUI ? uiCamera_ : camera_;
    if (!camera) return;
    Vector3 eye = camera->GetTransform().Position();
    // Taking over its own coordinate removes that part of the turn: with LimitY the object stays
    // upright. In the UI, x is levelled instead and LimitY has no effect.
    if (isInUI)
        eye.x = GetTransform().Position().x;
    else if (settings.LimitY)
        eye.y = GetTransform().Position().y;
    GetTransform().LookAt(eye);
}

void UVRolling::OnLateUpdate() {
    const auto renderer = Owner().Get<Renderer>();
    if (!renderer || !renderer->IsEnabled()) return;
    // The offset adds up in the material itself; nothing is stored here.
    Material& material = renderer->GetMaterial();
    material.SetTextureOffset(settings.textureName, material.GetTextureOffset(settings.textureName) +
                                                        settings.uvAnimationRate * Time::Delta());
}

void AutoRotation::OnUpdate() {
    if (settings.CycleTime == 0) return;
    // CycleTime is the time of a full turn: 4 s and a frame of 0.02 s give 1.8 degrees. A negative
    // one turns the other way.
    const float degrees = Time::Delta() * 360 / settings.CycleTime;
    // The axis is searched below the parent. Without one, the object turns about its own reversed
    // up axis.
    const auto axis = settings.Axis.empty() || !Owner().Parent() ? nullptr : Owner().Parent()->FindChild(settings.Axis);
    if (axis)
        GetTransform().RotateAround(axis->GetTransform().Position(), axis->GetTransform().Up(), degrees);
    else
        GetTransform().RotateLocal(-Vector3::Up(), degrees);
}

} // namespace client
