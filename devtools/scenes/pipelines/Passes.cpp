/*
 * Sorts visuals into passes by the shader of their material and draws the wanted ones in two
 * rounds, the opaque before the transparent. The caller's filter and the test for transparency are
 * combined in each round, so a visual is drawn in one round at most. BuildBlocks supplies a scene
 * that covers both rounds.
 */
#include "devtools/scenes/pipelines/Passes.h"

#include "devtools/scenes/pipelines/InstancedColor.h"
#include "platform/render/MeshRenderer.h"

namespace scenes {

std::string PassOf(const Visual& visual) {
    const auto* renderer = dynamic_cast<const Renderer*>(&visual);
    return renderer ? EnumName(renderer->SharedMaterial().shader) : "Unlit";
}

void DrawPasses(Canvas& canvas, const Camera& camera, Vector2 size,
                const std::function<bool(const Visual&)>& isWanted) {
    const auto isTransparent = [](const Visual& visual) {
        const std::string pass = PassOf(visual);
        // The order alone is enough: even a Lit visual counts as transparent from Orders::Effects
        // on. The prefix also covers longer names that begin with AlphaBlend.
        return visual.Order() >= Orders::Effects || pass == "Additive" || pass == "AfterImage" ||
               pass.starts_with("AlphaBlend");
    };
    camera.DrawVisuals(canvas, size, [&](const Visual& one) { return isWanted(one) && !isTransparent(one); });
    camera.DrawVisuals(canvas, size, [&](const Visual& one) { return isWanted(one) && isTransparent(one); });
}

void BuildBlocks() {
    const auto mesh = base::Make<Mesh>();
    mesh->Add({.kind = PieceKind::Box, .size = {1.6f, 1, 1.6f}});
    const std::pair<Shader, Color> blocks[] = {{Shader::Lit, Color::Hex(0xC08060)},
                                               {Shader::Unlit, Color::Hex(0x60A0C0)},
                                               {Shader::AlphaBlend, Color::Hex(0x80B060, 0.6f)},
                                               {Shader::Additive, Color::Hex(0x604020)},
                                               {Shader::Frozen, Color::White()}};
    float at = -2;
    // Moves from (-2, -1) to (2, 1) in x and z. The blocks are 1.6 wide but only 1 apart in x, so
    // neighbours overlap.
    for (const auto& [shader, color] : blocks) {
        SceneObject& block = SceneObject::Create("Block");
        block.GetTransform().SetPosition({at, 0.5f, at / 2});
        auto& renderer = block.Add<MeshRenderer>();
        renderer.SetMesh(mesh);
        renderer.GetMaterial().shader = shader;
        block.Add<InstancedColor>().SetColor(color);
        at += 1;
    }
}

} // namespace scenes
