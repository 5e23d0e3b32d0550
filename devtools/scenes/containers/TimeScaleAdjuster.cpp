/*
 * Hands the value of a slider to the global time speed on each GUI pass, while a cube that turns
 * in proportion to the frame's time step makes the speed visible.
 */
#include "devtools/scenes/TestScene.h"
#include "platform/time/Time.h"
#include "platform/time/TimeScale.h"

#include <imgui/imgui.h>

namespace scenes {
namespace {

class TimeScaleAdjuster final : public Behaviour {
    void OnUpdate() override { spinning_.GetTransform().RotateLocal(Vector3::Up(), 90 * Time::Delta()); }
    void OnGui() override {
        const ScenePanel panel;
        ImGui::SetNextItemWidth(400);
        // The clamp flag also holds numbers typed into the slider to 0 to 2; without it, ImGui
        // limits dragging only.
        ImGui::SliderFloat("##scale", &scale_, 0, 2, "%.2f", ImGuiSliderFlags_AlwaysClamp);
        TimeScale::SetSpeed(scale_);
    }

    float scale_ = 1;
    SceneObject& spinning_ = Cube("Spinning", {}, 2);
};

const TestScene timeScaleAdjuster{"TimeScaleAdjuster", "Sets how fast time runs.",
                                  [] { SceneObject::Create("Test").Add<TimeScaleAdjuster>(); }};

} // namespace
} // namespace scenes
