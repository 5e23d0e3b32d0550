// Renders the world. The main camera draws on the screen's lowest layer.
//
//   SceneObject& eye = SceneObject::Create("Main Camera");
//   eye.Add<Camera>();
//   eye.GetTransform().SetPosition({0, 14, -9});
//   eye.GetTransform().LookAt({0, 0, 0});
//   Vector2 place = Camera::Main()->WorldToScreen(hero.Position());      pixels, y upwards
#pragma once

#include "base/Multicast.h"
#include "base/TypeInfo.h"
#include "platform/draw/Canvas.h"
#include "platform/scene/Layers.h"
#include "platform/scene/SceneObject.h"

#include <cstdint>
#include <functional>

namespace platform {

class PostEffects;
class Visual;

struct Ray {
    Vector3 origin;
    Vector3 direction;
};

class Camera final : public Behaviour {
public:
    struct Settings {
        float FieldOfView = 40; // vertical, in degrees
        bool IsOrthographic = false;
        float OrthographicSize = 5; // half the visible height, in world units
        uint32_t Background = 0x2E2140;
        uint32_t LayerMask = ~(Layers::Mask(Layers::UI) | Layers::Mask(Layers::RenderTextureScene));
        bool IsOverlay = false;        // draws only as part of another camera's stack, without a background
        bool HasPostProcessing = true; // render/Volume.h; overlays have none
        bool AllowsHdr = true;         // required for bloom
        BASE_RECORD(Settings, FieldOfView, IsOrthographic, OrthographicSize, Background, LayerMask, IsOverlay,
                    HasPostProcessing, AllowsHdr)
    } settings;

    Camera();
    ~Camera() override;

    // Overlays are drawn over this camera's picture while they run, in the order in which they were added.
    void AddOverlay(Camera& overlay);
    void RemoveOverlay(const Camera& overlay);

    // While it has a target, a running camera renders to it at the end of every frame and is never the main camera.
    void SetTarget(Ref<Picture> target) { target_ = std::move(target); }
    const Ref<Picture>& Target() const { return target_; }
    // Renders to the target now.
    void Render() const;

    // The first running camera whose object is tagged "MainCamera", otherwise the first that draws on the screen.
    static Maybe<Camera> Main();

    // A point behind the camera is placed far off the screen.
    Vector2 WorldToScreen(Vector3 point) const;
    Ray ScreenToRay(Vector2 screen) const;
    // Where the ray through a screen position hits the ground; the point below the camera if it doesn't.
    Vector3 ScreenToGround(Vector2 screen, float height = 0) const;

    // Draws to a canvas of that size in pixels: for pictures of single objects.
    void Draw(Canvas& canvas, Vector2 size) const;
    Ref<Picture> Capture(int width, int height) const;
    // Draws only the visuals for which `isWanted` returns true, without background and post effects.
    void DrawVisuals(Canvas& canvas, Vector2 size, const std::function<bool(const Visual&)>& isWanted = {}) const;

private:
    void OnEnable() override;
    void OnDisable() override { rendering_ = {}; }
    void PaintOnto(Picture& picture) const;

    std::vector<WeakRef<Camera>> overlays_;
    Ref<Picture> target_;
    base::Subscription rendering_;
    mutable Ref<PostEffects> postEffects_;
};

} // namespace platform
