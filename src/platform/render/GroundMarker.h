// A warning area on the ground that fills up with its material's "_Scan". The object's scale sets its size: circles and
// fans have the radius 1, and a fan opens around the forward axis; a rectangle is 1 wide and extends 1 forward from the
// object.
//
// A fan is "_Angle" degrees wide, a wide fan "_Angle2". The radius of the hole in either is "_Radius2" of "_Radius".
#pragma once

#include "platform/render/Renderer.h"

namespace platform {

enum class MarkerKind : int32_t { Circle, Fan, WideFan, Rectangle };
BASE_ENUM(MarkerKind, Circle, Fan, WideFan, Rectangle)

class GroundMarker final : public Renderer {
public:
    struct Settings : RendererSettings {
        MarkerKind kind = MarkerKind::Circle;
        void Read(const base::Json& json);
    } settings;

    void Draw(Sketch& sketch) const override;
    int Order() const override { return Orders::Marks; }

private:
    const Material& InitialMaterial() const override;
};

} // namespace platform
