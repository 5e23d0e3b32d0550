/*
 * Draws the world's visuals through a camera and converts between screen and world positions.
 * Drawing and conversion share EyeOf, so a picked point matches the picture as long as both use
 * the same size. Draw puts the background and visuals through the post effects and adds the
 * overlays last; a camera with a target repeats this every frame while it runs.
 */
#include "platform/scene/Camera.h"

#include "platform/draw/Painter.h"
#include "platform/loop/Loop.h"
#include "platform/render/PostEffects.h"
#include "platform/render/RenderFeature.h"
#include "platform/scene/Raycast.h"
#include "platform/scene/Sketch.h"
#include "platform/scene/Visual.h"
#include "platform/scene/World.h"
#include "platform/screen/Screen.h"

#include <algorithm>
#include <numbers>

namespace platform {

namespace {

Sketch::Eye EyeOf(const Camera& camera, Vector2 size) {
    const auto& settings = camera.settings;
    // Half the visible height at distance 1, or at any distance if orthographic; 360 both halves
    // the angle and converts degrees. At a height of 1080, a field of view of 40 gives tan 20° =
    // 0.364 and a scale of about 1484 pixels per unit; an orthographic size of 5 gives 108.
    const float halfHeight = settings.IsOrthographic ? settings.OrthographicSize
                                                     : std::tan(settings.FieldOfView * std::numbers::pi_v<float> / 360);
    const Transform& transform = camera.GetTransform();
    return {transform.Position(), transform.Rotation(), size.y / 2 / halfHeight, settings.IsOrthographic, size / 2};
}

// Only for final classes: comparing typeid is much cheaper than dynamic_cast.
template <class T, class Test>
T* FirstRunning(Test fits) {
    for (const auto& behaviour : World::Get().Behaviours()) {
        Behaviour& one = *behaviour;
        if (one.IsRunning() && typeid(one) == typeid(T) && fits(static_cast<T&>(one))) return static_cast<T*>(&one);
    }
    return nullptr;
}

template <class Use>
void EachVisual(uint32_t layerMask, Use use) {
    for (const auto& behaviour : World::Get().Behaviours()) {
        if (!behaviour->IsRunning() || !(layerMask & Layers::Mask(behaviour->Owner().Layer()))) continue;
        // Visual is a base class, so this needs the slower cast; the cheap tests come first.
        if (const auto* visual = dynamic_cast<const Visual*>(behaviour.Get())) use(*visual);
    }
}

} // namespace

float Visual::Depth(const Sketch& sketch) const {
    return sketch.Depth(GetTransform().Position());
}

Camera::Camera() = default;
Camera::~Camera() = default;

Maybe<Camera> Camera::Main() {
    const auto isOnScreen = [](const Camera& camera) { return !camera.settings.IsOverlay && !camera.target_; };
    Camera* tagged = FirstRunning<Camera>(
        [&](const Camera& camera) { return isOnScreen(camera) && camera.Owner().Tag() == "MainCamera"; });
    return tagged ? tagged : FirstRunning<Camera>(isOnScreen);
}

Vector2 Camera::WorldToScreen(Vector3 point) const {
    // Nothing is drawn: the canvas exists only because a Sketch needs one to project.
    DrawList none;
    Canvas canvas(none, {});
    Vector2 pixel;
    if (!Sketch(canvas, EyeOf(*this, Screen::Size())).Project(point, pixel)) return {-1e5f, -1e5f};
    return Screen::Flip(pixel);
}

Ray Camera::ScreenToRay(Vector2 screen) const {
    const Sketch::Eye eye = EyeOf(*this, Screen::Size());
    // Undoes the scale of EyeOf, giving the offset at distance 1. Orthographic rays start at that
    // offset and run parallel; perspective rays all start at the eye.
    const Vector2 offset = (screen - eye.middle) / eye.scale;
    if (eye.isOrthographic)
        return {eye.position + eye.rotation * Vector3{offset.x, offset.y, 0}, eye.rotation * Vector3::Forward()};
    return {eye.position, (eye.rotation * Vector3{offset.x, offset.y, 1}).Normalized()};
}

Vector3 Camera::ScreenToGround(Vector2 screen, float height) const {
    const Ray ray = ScreenToRay(screen);
    // From a height of 14 with direction.y = -0.8, the ground at 0 is 17.5 away. A level ray gets
    // -1, and like one that points away from the ground it ends in the fallback.
    const float distance = ray.direction.y == 0 ? -1 : (height - ray.origin.y) / ray.direction.y;
    return distance > 0 ? ray.origin + ray.direction * distance : Vector3{ray.origin.x, height, ray.origin.z};
}

void Camera::AddOverlay(Camera& overlay) {
    // Adding an overlay again moves it to the end instead of drawing it twice.
    RemoveOverlay(overlay);
    overlays_.emplace_back(&overlay);
}

void Camera::RemoveOverlay(const Camera& overlay) {
    std::erase_if(overlays_, [&overlay](const WeakRef<Camera>& one) { return !one || one.Get() == &overlay; });
}

void Camera::OnEnable() {
    // Every running camera subscribes, but Render does nothing without a target, so a target can
    // be set or removed at any time.
    rendering_ = Loop::On(Phase::Layout, [this] { Render(); });
}

void Camera::Render() const {
    if (target_) PaintOnto(*target_);
}

void Camera::PaintOnto(Picture& picture) const {
    DrawList list;
    const Vector2 size{static_cast<float>(picture.Width()), static_cast<float>(picture.Height())};
    Canvas canvas(list, size);
    Draw(canvas, size);
    PaintOn(picture, list);
}

void Camera::DrawVisuals(Canvas& canvas, Vector2 size, const std::function<bool(const Visual&)>& isWanted) const {
    std::vector<const Visual*> visuals;
    EachVisual(settings.LayerMask, [&](const Visual& visual) {
        if (!isWanted || isWanted(visual)) visuals.push_back(&visual);
    });
    Sketch(canvas, EyeOf(*this, size)).DrawAll(visuals);
}

void Camera::Draw(Canvas& canvas, Vector2 size) const {
    PostPasses passes;
    if (const Volume* volume =
            settings.HasPostProcessing ? FirstRunning<Volume>([](const Volume&) { return true; }) : nullptr)
        passes.profile = volume->settings;
    if (!settings.AllowsHdr) passes.profile.Bloom.reset();
    for (const auto& feature : RendererData::Get().Features)
        if (feature->IsActive && Main().Get() == this) feature->AddRenderPasses(passes);

    if (!postEffects_) postEffects_ = base::Make<PostEffects>();
    postEffects_->Draw(canvas, size, passes, [&](Canvas& world) {
        world.Fill(Rect::Of({}, size), Color::Hex(settings.Background));
        DrawVisuals(world, size);
    });
    // Drawn after the post effects, which therefore don't touch them. Each overlay uses its own
    // view and layer mask, but its own overlays are left out.
    for (const WeakRef<Camera>& overlay : overlays_)
        if (overlay && overlay->IsRunning()) overlay->DrawVisuals(canvas, size);
}

Ref<Picture> Camera::Capture(int width, int height) const {
    auto picture = base::Make<Picture>(width, height, Color::Hex(settings.Background));
    PaintOnto(*picture);
    return picture;
}

std::vector<RayHit> RaycastAll(const Ray& ray, float mostDistance, uint32_t layerMask) {
    std::vector<RayHit> hits;
    EachVisual(layerMask, [&](const Visual& visual) {
        const float distance = visual.Hit(ray.origin, ray.direction);
        // A negative distance means a miss. Distances count in lengths of the direction, so
        // mostDistance is in world units only if that is normalized.
        if (distance >= 0 && distance <= mostDistance)
            hits.push_back({&visual.Owner(), ray.origin + ray.direction * distance, distance});
    });
    // Stable, so hits at equal distance keep the world's order.
    std::stable_sort(hits.begin(), hits.end(),
                     [](const RayHit& a, const RayHit& b) { return a.distance < b.distance; });
    return hits;
}

} // namespace platform
