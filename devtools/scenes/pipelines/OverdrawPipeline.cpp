/*
 * Collects the wanted visuals of each running camera in a draw list and uses that list twice: for
 * counting the fragments of each pixel and for painting the ordinary picture. The counts become a
 * brightness map and a total for the camera. The totals go to the static overdrawInfo, which all
 * instances share, so a later rendering by another pipeline can replace them.
 */
#include "devtools/scenes/pipelines/OverdrawPipeline.h"

#include "base/Text.h"
#include "platform/draw/Painter.h"

#include <imgui/imgui.h>

#include <algorithm>
#include <numeric>

namespace scenes {

OverdrawPipeline::OverdrawPipeline(std::vector<std::string> passTags) : passTags_(std::move(passTags)) {
    std::vector<std::string> sorted = passTags_;
    std::ranges::sort(sorted);
    // Sorting a copy puts equal names side by side and leaves passTags_ in the given order: Lit,
    // Additive, Lit becomes Additive, Lit, Lit, and the constructor throws.
    if (const auto twice = std::ranges::adjacent_find(sorted); twice != sorted.end())
        throw ArgumentException("The pass " + *twice + " is named twice.");
}

std::vector<OverdrawPictures> OverdrawPipeline::Render(std::span<const Camera* const> cameras, int width, int height) {
    const Vector2 size{static_cast<float>(width), static_cast<float>(height)};
    std::vector<OverdrawInfo> measured;
    std::vector<OverdrawPictures> pictures;
    for (const Camera* camera : cameras) {
        // A skipped camera leaves no gap, so an index into the result isn't an index into cameras:
        // if only the second of two is running, its pictures are at 0.
        if (!camera->IsRunning()) continue;
        DrawList list;
        Canvas canvas(list, size);
        DrawPasses(canvas, *camera, size,
                   [this](const Visual& one) { return std::ranges::find(passTags_, PassOf(one)) != passTags_.end(); });
        const std::vector<uint32_t> counts = CountFragments(list, width, height);
        // The type of the start value makes this a 64-bit sum.
        const auto fragments = std::reduce(counts.begin(), counts.end(), uint64_t{0});
        measured.push_back({camera->Owner().Name(), static_cast<int32_t>(fragments),
                            static_cast<float>(fragments) / static_cast<float>(counts.size())});
        constexpr float Brightest = 5;
        auto map = base::Make<Picture>(width, height, Color::Black());
        // Fills the whole map from its first pixel on, so the counts must be in the picture's row
        // order. A count of 0 stays black, 2 is 0.4 of the way to orange, and 5 or more is full
        // orange.
        std::ranges::transform(counts, map->Row(0), [](uint32_t count) {
            return Color::Lerp(Color::Black(), Color::Hex(0xFFB040),
                               std::min(static_cast<float>(count) / Brightest, 1.0f));
        });
        auto scene = base::Make<Picture>(width, height, Color::Hex(camera->settings.Background));
        PaintOn(*scene, list);
        pictures.push_back({std::move(scene), std::move(map)});
    }
    // If no camera was rendered, the previous results stay.
    if (!measured.empty()) overdrawInfo = std::move(measured);
    return pictures;
}

namespace {

class OverdrawPipelineTest final : public Behaviour {
    void OnGui() override {
        const Camera* const cameras[] = {Camera::Main().Get()};
        pictures_ = pipeline_.Render(cameras, 330, 240).front();
        const ScenePanel panel;
        ImGui::Image(pictures_.scene.Get(), {330, 240});
        ImGui::SameLine();
        ImGui::Image(pictures_.map.Get(), {330, 240});
        for (const OverdrawInfo& info : OverdrawPipeline::overdrawInfo)
            ScenePanel::Label(Format("{0}: {1} / {2:f2}", info.cameraName, info.fragmentCount, info.overRatio));
    }

    OverdrawPipeline pipeline_{{"Lit", "Unlit", "AlphaBlend", "Additive", "Frozen"}};
    OverdrawPictures pictures_;
};

const TestScene overdrawPipeline{"OverdrawPipeline", "How often each pixel of the scene is painted.", [] {
                                     BuildBlocks();
                                     SceneObject::Create("Test").Add<OverdrawPipelineTest>();
                                 }};

} // namespace

} // namespace scenes
