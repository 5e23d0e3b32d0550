/*
 * Shows two text fields and a slider that write straight into the behaviour's members, so edits
 * last from one GUI pass to the next.
 */
#include "devtools/scenes/TestScene.h"

#include <imgui/imgui.h>

#include <array>

namespace scenes {
namespace {

class InspectorTest final : public Behaviour {
    void OnGui() override {
        const ScenePanel panel;
        ImGui::InputText("masterName", masterName_.data(), masterName_.size());
        ImGui::InputText("masterTitle", masterTitle_.data(), masterTitle_.size());
        ImGui::SliderFloat("value", &value_, 0, 1);
    }

    // ImGui edits the buffer in place and keeps a closing zero, which leaves 63 bytes for text.
    std::array<char, 64> masterName_{};
    std::array<char, 64> masterTitle_{};
    float value_ = 0;
};

const TestScene inspectorTest{"InspectorTest", "Fields that can be edited.",
                              [] { SceneObject::Create("Test").Add<InspectorTest>(); }};

} // namespace
} // namespace scenes
