/*
 * Logs on each update how far a point handle is from a segment, and draws the segment as an arrow.
 * The ray is built again each time, so a moved handle shows in the next logged line.
 */
#include "base/EngineLog.h"
#include "base/Text.h"
#include "client/debug/GizmosUtils.h"
#include "devtools/scenes/geometry/Places.h"

namespace scenes {
namespace {

class LineAndPoint final : public Behaviour {
    void OnUpdate() override { EngineLog::Log(Format("{0}", line_.Ray().Distance(PlaceOf(p0_)))); }
    void OnGui() override { line_.DrawArrow(Color::White()); }

    Segment line_{Handle("l0", {-3, 0, -1}), Handle("l1", {2, 0, 1})};
    SceneObject& p0_ = Handle("p0", {-1, 0, 2});
};

const TestScene lineAndPoint{"LineAndPoint", "Logs how far a point is from a segment.",
                             [] { SceneObject::Create("Test").Add<LineAndPoint>(); }};

} // namespace
} // namespace scenes
