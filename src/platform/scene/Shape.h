// A plain solid, scaled by its object: walls, floors, markers.
#pragma once

#include "base/Enum.h"
#include "base/TypeInfo.h"
#include "platform/scene/Visual.h"

#include <cstdint>

namespace platform {

enum class ShapeKind : int32_t { Box, Ball, Rod, Disc, Floor };
BASE_ENUM(ShapeKind, Box, Ball, Rod, Disc, Floor)

class Shape final : public Visual {
public:
    // One unit high and wide. A floor is a box without sides, drawn below everything else.
    struct Settings {
        ShapeKind Kind = ShapeKind::Box;
        uint32_t Color = 0x8090A8;
        float Opacity = 1;
        BASE_RECORD(Settings, Kind, Color, Opacity)
    } settings;

    void Draw(Sketch& sketch) const override;
    int Order() const override;
    float Depth(const Sketch& sketch) const override;
    float Hit(Vector3 origin, Vector3 direction) const override;
};

} // namespace platform
