/*
 * Draws a square grid around the origin and a line between two handles over it. The grid depends
 * on the constants alone, while the line follows the handles.
 */
#include "client/debug/GizmosUtils.h"
#include "devtools/scenes/geometry/Places.h"

namespace scenes {
namespace {

class DiscretizationTest final : public Behaviour {
    static constexpr int Columns = 20;
    static constexpr int Rows = 20;
    static constexpr float CellWidth = 1; // along x
    static constexpr float CellLength = 1;

    void OnGui() override {
        const Vector3 size{CellWidth * Columns, 0, CellLength * Rows};
        // Half the size back from the origin centres the grid: 20 cells of 1 run from -10 to 10 on
        // both axes.
        const Vector3 corner = -size / 2;
        // Takes the extent of the line, not its end point.
        const auto draw = [](Vector3 from, Vector3 along) {
            GizmosUtils::DrawLine(from, from + along, Color::White().WithOpacity(0.5f));
        };
        // One line more than there are columns, since the last column needs its right border too.
        for (int i = 0; i <= Columns; i++)
            draw(corner + Vector3::Right() * (CellWidth * static_cast<float>(i)), {0, 0, size.z});
        for (int i = 0; i <= Rows; i++)
            draw(corner + Vector3::Forward() * (CellLength * static_cast<float>(i)), {size.x, 0, 0});
        GizmosUtils::DrawLine(line_.from.GetTransform().Position(), line_.to.GetTransform().Position(),
                              GizmosUtils::Yellow);
    }

    Segment line_{Handle("handle0", {-3.5f, 0, -2}), Handle("handle1", {4, 0, 1.5f})};
};

const TestScene discretizationTest{"DiscretizationTest", "A grid, and a line across its cells.", [] {
                                       LookFrom({0, 38, -12});
                                       SceneObject::Create("Test").Add<DiscretizationTest>();
                                   }};

} // namespace
} // namespace scenes
