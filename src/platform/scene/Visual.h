// A behaviour that is drawn by cameras.
#pragma once

#include "platform/math/Color.h"
#include "platform/scene/Behaviour.h"

namespace platform {

class Sketch;

// Drawing order, lowest first. Within the same order, distant visuals are drawn first.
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
    Color Tint; // multiplies everything it draws: for fading, or a black silhouette

    virtual void Draw(Sketch& sketch) const = 0;
    // Called for all visuals at Orders::Shadows.
    virtual void DrawShadow([[maybe_unused]] Sketch& sketch) const {}
    virtual int Order() const { return Orders::Standing; }
    // Distance from the camera, for sorting within the same order.
    virtual float Depth(const Sketch& sketch) const;
    // Returns the distance along the ray at which it hits, or a negative number if it doesn't.
    virtual float Hit([[maybe_unused]] Vector3 origin, [[maybe_unused]] Vector3 direction) const { return -1; }
};

} // namespace platform
