// A behaviour that can be seen. Cameras draw those that are far away first.
#pragma once

#include "platform/math/Color.h"
#include "platform/scene/Behaviour.h"

namespace platform {

class Sketch;

class Visual : public Behaviour {
public:
    Color Tint; // all that it draws is multiplied by it: to let it fade, or show a black shape

    virtual void Draw(Sketch& sketch) const = 0;
    // What lies on the ground is drawn before what stands on it (0), and marks above heads after it.
    virtual int Order() const { return 0; }
    // How far from the eye it counts as being, among those of the same order.
    virtual float Depth(const Sketch& sketch) const;
    // Where a ray meets it: the distance along the ray, below 0 where it doesn't.
    virtual float Hit([[maybe_unused]] Vector3 origin, [[maybe_unused]] Vector3 direction) const { return -1; }
};

} // namespace platform
