// Positions of handles on the ground plane of the battle core.
#pragma once

#include "client/run/FixedPointExtension.h"
#include "devtools/scenes/TestScene.h"
#include "engine/physics/Shapes.h"

namespace scenes {

// Drops the height: x and z of the scene become the two coordinates of the core.
inline FPVector2 PlaceOf(const SceneObject& handle) {
    return FixedPointExtension::ToFixedVector2IgnoreY(handle.GetTransform().Position());
}
// Flattened and not normalised here, so a tilted handle gives a heading shorter than 1.
inline FPVector2 HeadingOf(const SceneObject& handle) {
    return FixedPointExtension::ToFixedVector2IgnoreY(handle.GetTransform().Forward());
}
inline FPVector2 HalfScaleOf(const SceneObject& handle) {
    return FixedPointExtension::ToFixedVector2IgnoreY(handle.GetTransform().LocalScale() / 2);
}

// Refers to the handles and copies nothing, so they must outlive it.
struct Segment {
    SceneObject& from;
    SceneObject& to;

    FPVector2 Start() const { return PlaceOf(from); }
    FPVector2 End() const { return PlaceOf(to); }
    // The direction is the whole way to the end, so parameters from 0 to 1 cover the segment.
    engine::Ray2D Ray() const { return {Start(), End() - Start()}; }
    void DrawArrow(Color color) const;
};

} // namespace scenes
