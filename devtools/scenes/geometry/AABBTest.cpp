/*
 * Builds two boxes around two handles on each GUI pass, moves the smaller one into the larger one
 * and draws both.
 */
#include "client/debug/GizmosUtils.h"
#include "devtools/scenes/geometry/Places.h"

namespace scenes {
namespace {

class AABBTest final : public Behaviour {
    void OnGui() override {
        const engine::AABB2D outer{PlaceOf(obb0Trans_), {3, 2}};
        engine::AABB2D inner{PlaceOf(obb1Trans_), {1, 0.75}};
        // Only inner is changed, so it must be drawn after this call. Its handle stays where it
        // is, and the next pass starts from there again.
        outer.Embed(inner);
        GizmosUtils::DrawAABB(outer, Color::White(), true, 0.1f);
        GizmosUtils::DrawAABB(inner, Color::White(), true, 0.1f);
    }

    SceneObject& obb0Trans_ = Handle("obb0", {0, 0, 0});
    SceneObject& obb1Trans_ = Handle("obb1", {3.5f, 0, 1});
};

const TestScene aabbTest{"AABBTest", "Moves a box into a larger one.",
                         [] { SceneObject::Create("Test").Add<AABBTest>(); }};

} // namespace
} // namespace scenes
