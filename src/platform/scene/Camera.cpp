#include "platform/scene/Camera.h"

#include "platform/draw/Painter.h"
#include "platform/loop/Loop.h"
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
    const float halfHeight = settings.IsOrthographic ? settings.OrthographicSize
                                                     : std::tan(settings.FieldOfView * std::numbers::pi_v<float> / 360);
    const Transform& transform = camera.GetTransform();
    return {transform.Position(), transform.Rotation(), size.y / 2 / halfHeight, settings.IsOrthographic, size / 2};
}

template <class Use>
void EachVisual(uint32_t layerMask, Use use) {
    for (const auto& behaviour : World::Get().Behaviours()) {
        if (!behaviour->IsRunning() || !(layerMask & Layers::Mask(behaviour->Owner().Layer()))) continue;
        if (const auto* visual = dynamic_cast<const Visual*>(behaviour.Get())) use(*visual);
    }
}

} // namespace

float Visual::Depth(const Sketch& sketch) const {
    return sketch.Depth(GetTransform().Position());
}

Maybe<Camera> Camera::Main() {
    Camera* first = nullptr;
    for (const auto& behaviour : World::Get().Behaviours()) {
        auto* camera = behaviour->IsRunning() ? dynamic_cast<Camera*>(behaviour.Get()) : nullptr;
        if (!camera) continue;
        if (camera->Owner().Tag() == "MainCamera") return camera;
        if (!first) first = camera;
    }
    return first;
}

Vector2 Camera::WorldToScreen(Vector3 point) const {
    DrawList none;
    Canvas canvas(none, {});
    Vector2 pixel;
    if (!Sketch(canvas, EyeOf(*this, Screen::Size())).Project(point, pixel)) return {-1e5f, -1e5f};
    return Screen::Flip(pixel);
}

Ray Camera::ScreenToRay(Vector2 screen) const {
    const Sketch::Eye eye = EyeOf(*this, Screen::Size());
    const Vector2 offset = (screen - eye.middle) / eye.scale;
    if (eye.isOrthographic)
        return {eye.position + eye.rotation * Vector3{offset.x, offset.y, 0}, eye.rotation * Vector3::Forward()};
    return {eye.position, (eye.rotation * Vector3{offset.x, offset.y, 1}).Normalized()};
}

Vector3 Camera::ScreenToGround(Vector2 screen, float height) const {
    const Ray ray = ScreenToRay(screen);
    const float distance = ray.direction.y == 0 ? -1 : (height - ray.origin.y) / ray.direction.y;
    return distance > 0 ? ray.origin + ray.direction * distance : Vector3{ray.origin.x, height, ray.origin.z};
}

void Camera::Draw(Canvas& canvas, Vector2 size) const {
    struct Seen {
        const Visual* visual;
        int order;
        float depth;
    };
    canvas.Fill(Rect::Of({}, size), Color::Hex(settings.Background));
    Sketch sketch(canvas, EyeOf(*this, size));
    std::vector<Seen> all;
    EachVisual(settings.LayerMask, [&](const Visual& visual) {
        all.push_back({&visual, visual.Order(), visual.Depth(sketch)});
    });
    std::stable_sort(all.begin(), all.end(), [](const Seen& a, const Seen& b) {
        return a.order != b.order ? a.order < b.order : a.depth > b.depth;
    });
    for (const Seen& one : all) {
        const Canvas::Scope scope(canvas);
        canvas.Tint(one.visual->Tint);
        one.visual->Draw(sketch);
    }
}

Ref<Picture> Camera::Capture(int width, int height) const {
    DrawList list;
    const Vector2 size{static_cast<float>(width), static_cast<float>(height)};
    Canvas canvas(list, size);
    Draw(canvas, size);
    auto picture = base::Make<Picture>(width, height, Color::Hex(settings.Background));
    PaintOn(*picture, list);
    return picture;
}

std::vector<RayHit> RaycastAll(const Ray& ray, float mostDistance, uint32_t layerMask) {
    std::vector<RayHit> hits;
    EachVisual(layerMask, [&](const Visual& visual) {
        const float distance = visual.Hit(ray.origin, ray.direction);
        if (distance >= 0 && distance <= mostDistance)
            hits.push_back({&visual.Owner(), ray.origin + ray.direction * distance, distance});
    });
    std::stable_sort(hits.begin(), hits.end(),
                     [](const RayHit& a, const RayHit& b) { return a.distance < b.distance; });
    return hits;
}

} // namespace platform
