/*
 * Times the same segment crossing in fixed-point and in float arithmetic, and shows the
 * milliseconds beside the buttons. A click runs all rounds within one GUI pass, and the result
 * stays in a string until the next click.
 */
#include "base/Text.h"
#include "devtools/scenes/geometry/Places.h"
#include "platform/time/Time.h"

#include <imgui/imgui.h>

#include <limits>

namespace scenes {
namespace {

using engine::Ray2D;

struct Ray2DF {
    Vector2 center;
    Vector2 direction;
};

// Ray2D's intersection test in single precision.
Ray2D::IntersectResult Intersect(const Ray2DF& r0, const Ray2DF& r1, float& t0, float& t1) {
    // The cross product of the directions is the divisor for both parameters. It is 0 when the
    // lines are parallel or a direction has no length.
    const float cross = r0.direction.x * r1.direction.y - r0.direction.y * r1.direction.x;
    t0 = t1 = 0;
    // The limit is the smallest float above 0, so nearly parallel lines still count as crossing.
    // Both parameters stay 0 here.
    if (std::abs(cross) <= std::numeric_limits<float>::denorm_min()) return Ray2D::IntersectResult::NoIntersect;
    const Vector2 apart = r0.center - r1.center;
    // t0 and t1 are shares of each direction's length. For (0, 0) + t0 (1, 1) and (0, 1) + t1 (1,
    // 0), cross is -1 and apart is (0, -1), so both come out as 1 and the lines meet at (1, 1).
    t0 = (r1.direction.x * apart.y - r1.direction.y * apart.x) / cross;
    t1 = (r0.direction.x * apart.y - r0.direction.y * apart.x) / cross;
    // The ends belong to the segments, so a parameter of exactly 0 or 1 is inside.
    const bool isInside = t0 >= 0 && t0 <= 1 && t1 >= 0 && t1 <= 1;
    return isInside ? Ray2D::IntersectResult::IntersectInSegment : Ray2D::IntersectResult::IntersectOutSegment;
}

class MathTest final : public Behaviour {
    static constexpr int Rounds = 10000;

    template <class Call>
    static std::string Measure(Call call) {
        const double start = Time::RealSinceStart();
        for (int i = 0; i < Rounds; i++) call();
        return Format(" {0:f3} ms", (Time::RealSinceStart() - start) * 1000);
    }

    void OnGui() override {
        const ScenePanel panel;
        // This button times the fixed-point version, the next one the float version.
        if (ImGui::Button("启动"))
            fixed_ = Measure([] {
                FP t0;
                FP t1;
                Ray2D::Intersect({{0, 0}, {1, 1}}, {{0, 1}, {1, 0}}, t0, t1);
            });
        ImGui::SameLine();
        ScenePanel::Label("FP" + fixed_);
        if (ImGui::Button("停止"))
            float_ = Measure([] {
                static volatile float one = 1; // prevents the compiler from removing the loop
                float t0;
                float t1;
                Intersect({{0, 0}, {one, 1}}, {{0, 1}, {1, 0}}, t0, t1);
                // t0 is 1 for these segments, so each round starts from the same input.
                one = t0;
            });
        ImGui::SameLine();
        ScenePanel::Label("float" + float_);
    }

    std::string fixed_;
    std::string float_;
};

const TestScene mathTest{"MathTest", "Times the crossing of segments with fixed-point and with float numbers.",
                         [] { SceneObject::Create("Test").Add<MathTest>(); }};

} // namespace
} // namespace scenes
