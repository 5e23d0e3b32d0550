/*
 * Draws a label of Latin and Chinese letters on each GUI pass. The font is asked for each time,
 * because ImGui::GetFont returns the one current at that moment.
 */
#include "client/debug/GizmosUtils.h"
#include "devtools/scenes/TestScene.h"

#include <imgui/imgui.h>

namespace scenes {
namespace {

class LabelTest final : public Behaviour {
    void OnGui() override {
        TexturedGUILabel({100, 100, 400, 40}, "Letters of the font's glyph texture 字形", *ImGui::GetFont());
    }
};

const TestScene texturedGuiLabel{"TexturedGUILabel", "Text drawn from the font's glyph texture.",
                                 [] { SceneObject::Create("Test").Add<LabelTest>(); }};

} // namespace
} // namespace scenes
