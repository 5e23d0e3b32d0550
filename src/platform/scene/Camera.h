// Looks at the world and draws it: the main one on the screen's lowest layer.
//
//   SceneObject& eye = SceneObject::Create("Main Camera");
//   eye.Add<Camera>();
//   eye.GetTransform().SetPosition({0, 14, -9});
//   eye.GetTransform().LookAt({0, 0, 0});
//   Vector2 place = Camera::Main()->WorldToScreen(hero.Position());      pixels, y upwards
#pragma once

#include "base/TypeInfo.h"
#include "platform/draw/Canvas.h"
#include "platform/scene/Layers.h"
#include "platform/scene/SceneObject.h"

#include <cstdint>

namespace platform {

struct Ray {
    Vector3 origin;
    Vector3 direction;
};

class Camera final : public Behaviour {
public:
    struct Settings {
        float FieldOfView = 40; // vertical, in degrees
        bool IsOrthographic = false;
        float OrthographicSize = 5; // half the height that is seen
        uint32_t Background = 0x1B2230;
        uint32_t LayerMask = ~(1u << 5); // of scene objects' layers; the fifth is what the UI shows
        BASE_RECORD(Settings, FieldOfView, IsOrthographic, OrthographicSize, Background, LayerMask)
    } settings;

    // The first running one whose object is tagged "MainCamera", else the first of all.
    static Maybe<Camera> Main();

    // A point behind the camera lies far off the screen.
    Vector2 WorldToScreen(Vector3 point) const;
    Ray ScreenToRay(Vector2 screen) const;
    // Where a place on the screen meets the ground; nowhere: the place below the camera.
    Vector3 ScreenToGround(Vector2 screen, float height = 0) const;

    // Into a canvas of that size in pixels: for pictures of single things.
    void Draw(Canvas& canvas, Vector2 size) const;
    Ref<Picture> Capture(int width, int height) const;
};

} // namespace platform
