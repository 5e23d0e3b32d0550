/*
 * Stretches an effect between two points and switches its object off when its particles have died
 * out. Play activates the object, places the parts and starts the particles and the timer. Stop
 * only ends emission and hides the renderers; the frame update does the deactivation later.
 */
#include "client/presentation/effects/LineEffect.h"

#include "platform/render/LineRenderer.h"
#include "platform/scene/Particles.h"
#include "platform/time/Time.h"

namespace client {

void LineEffect::SetLine(Vector3 p0, Vector3 p1) {
    const Vector3 along = p1 - p0;
    const auto place = [&](const std::string& path, Vector3 position) -> Transform* {
        const auto child = path.empty() ? nullptr : Owner().FindChild(path);
        if (!child) return nullptr;
        child->GetTransform().SetPosition(position);
        // Equal points have no direction, so the child then keeps the one it had.
        if (along != Vector3()) child->GetTransform().SetForward(along);
        return &child->GetTransform();
    };
    place(settings.start, p0);
    place(settings.end, p1);
    // A beam of 25 units gets a z scale of 2.5.
    if (Transform* line = place(settings.line, p0)) line->SetLocalScale({1, 1, along.Length() / 10});
    // The inner points lie 5% from each end: at 0.5 and 9.5 on a line of 10 units.
    for (LineRenderer* renderer : Owner().GetAll<LineRenderer>(true))
        renderer->Points = {p0, p0 + along * 0.05f, p1 - along * 0.05f, p1};
}

void LineEffect::Play(Vector3 p0, Vector3 p1) {
    Owner().SetActive(true);
    SetLine(p0, p1);
    for (Particles* particles : Owner().GetAll<Particles>()) particles->Play();
    for (Renderer* renderer : Owner().GetAll<Renderer>()) renderer->SetEnabled(true);
    isPlaying_ = true;
    timer_ = 0;
}

void LineEffect::Stop() {
    for (Particles* particles : Owner().GetAll<Particles>()) {
        particles->StopEmitting();
        if (particles->settings.EndsAtOnce) particles->Clear();
    }
    for (Renderer* renderer : Owner().GetAll<Renderer>()) renderer->SetEnabled(false);
}

int32_t LineEffect::GetParticleCount() const {
    int32_t count = 0;
    for (const Particles* particles : Owner().GetAll<Particles>()) count += particles->Count();
    return count;
}

void LineEffect::OnUpdate() {
    if (!isPlaying_) return;
    timer_ += Time::Delta();
    // The first 0.1 s are waited out because particles may not have been emitted yet, and a count
    // of 0 would end the effect as it starts.
    if (timer_ <= 0.1f || HasShowingParicles()) return;
    isPlaying_ = false;
    Owner().SetActive(false);
}

} // namespace client
