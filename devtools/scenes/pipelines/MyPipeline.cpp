/*
 * Collects what each camera sees in a draw list of its own, then paints the list onto a new
 * picture filled with the camera's background. The supported visuals enter the list first, the
 * others after them with a tint. IsSupported decides both draws, so no visual is in both. The test
 * scene renders the main camera anew on each OnGui call and shows the picture in a panel.
 */
#include "devtools/scenes/pipelines/MyPipeline.h"

#include "platform/draw/Painter.h"

#include <imgui/imgui.h>

#include <algorithm>

namespace scenes {

namespace {

bool IsSupported(const Visual& visual) {
    static constexpr std::string_view Passes[] = {"Lit", "Unlit", "AlphaBlend", "Additive"};
    return std::ranges::find(Passes, PassOf(visual)) != std::end(Passes);
}

} // namespace

std::vector<Ref<Picture>> MyPipeline::Render(std::span<const Camera* const> cameras, int width, int height) {
    const Vector2 size{static_cast<float>(width), static_cast<float>(height)};
    std::vector<Ref<Picture>> pictures;
    for (const Camera* camera : cameras) {
        DrawList list;
        Canvas canvas(list, size);
        DrawPasses(canvas, *camera, size, &IsSupported);
        DrawDefaultPipeline(canvas, *camera, size);
        pictures.push_back(base::Make<Picture>(width, height, Color::Hex(camera->settings.Background)));
        PaintOn(*pictures.back(), list);
    }
    return pictures;
}

void MyPipeline::DrawDefaultPipeline(Canvas& canvas, const Camera& camera, Vector2 size) {
    const Canvas::Scope scope(canvas);
    canvas.Tint(Color::Hex(0xFF00FF));
    camera.DrawVisuals(canvas, size, [](const Visual& one) { return !IsSupported(one); });
}

namespace {

class MyPipelineTest final : public Behaviour {
    void OnGui() override {
        const Camera* const cameras[] = {Camera::Main().Get()};
        // One camera goes in, so one picture comes back and front() is valid. The member keeps the
        // picture alive after OnGui, because ImGui only records the image here and draws it later.
        picture_ = MyPipeline::Render(cameras, 440, 320).front();
        const ScenePanel panel;
        ImGui::Image(picture_.Get(), {440, 320});
    }

    Ref<Picture> picture_;
};

const TestScene myPipeline{"MyPipeline", "A minimal renderer in the panel, the real one behind it.", [] {
                               BuildBlocks();
                               SceneObject::Create("Test").Add<MyPipelineTest>();
                           }};

} // namespace

} // namespace scenes
