// A behaviour that can be seen. Cameras draw those that are far away first.
#pragma once

#include "platform/math/Color.h"
#include "platform/scene/Behaviour.h"

namespace platform {

class Sketch;

// What is drawn over what. Within one order, the far comes first.
namespace Orders {
inline constexpr int Floor = -20;
inline constexpr int Shadows = -15;
inline constexpr int Marks = -10; // on the ground
inline constexpr int Standing = 0;
inline constexpr int Effects = 5;
inline constexpr int Labels = 10;
inline constexpr int Screen = 20;
} // namespace Orders

class Visual : public Behaviour {
public:
    Color Tint; // all that it draws is multiplied by it: to let it fade, or show a black shape

    virtual void Draw(Sketch& sketch) const = 0;
    // Called for all visuals at Orders::Shadows.
    virtual void DrawShadow([[maybe_unused]] Sketch& sketch) const {}
    virtual int Order() const { return Orders::Standing; }
    // How far from the eye it counts as being, among those of the same order.
    virtual float Depth(const Sketch& sketch) const;
    // Where a ray meets it: the distance along the ray, below 0 where it doesn't.
    virtual float Hit([[maybe_unused]] Vector3 origin, [[maybe_unused]] Vector3 direction) const { return -1; }
};

} // namespace platform
