// A circle on the ground around its object, while it is enabled.
#pragma once

#include "base/TypeInfo.h"
#include "client/Names.h"
#include "platform/scene/Sketch.h"
#include "platform/scene/Visual.h"

namespace client {

class RangeCircle final : public Visual {
public:
    struct Settings {
        float radius = 4;
        uint32_t circleColor = 0xFFEB04;
        BASE_RECORD(Settings, radius, circleColor)
    } settings;

    void Draw(Sketch& sketch) const override {
        const Vector3 place = GetTransform().Position();
        sketch.Ring({place.x, 0, place.z}, settings.radius, 0.08f, Color::Hex(settings.circleColor));
    }
    int Order() const override { return Orders::Marks; }
};

} // namespace client
