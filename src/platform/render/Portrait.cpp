/*
 * Renders a template into a square picture without showing it on screen. A temporary instance is
 * recorded into a draw list, which is then painted into the picture. Small portraits go through
 * Rim, which grows the picture's alpha into a dark silhouette, and are painted again on top of it.
 */
#include "platform/render/Portrait.h"

#include "platform/assets/AssetPackage.h"
#include "platform/draw/Painter.h"
#include "platform/scene/Sketch.h"
#include "platform/scene/Template.h"
#include "platform/scene/Visual.h"

#include <algorithm>
#include <array>
#include <span>
#include <vector>

namespace platform {

namespace {

constexpr Color RimColor{82, 60, 86};

// A picture's silhouette, grown on all sides.
Ref<Picture> Rim(const Picture& picture) {
    const int width = picture.Width();
    // 4 pixels for a width of 160, 5 for 224. Below 40 it is 0 and the silhouette doesn't grow.
    const int reach = width / 40;
    const int row = width + 2 * reach;
    // For a width of 160, a row is 168 long and the corner is at 4 * 169 = 676: row 4, column 4.
    const int first = reach * (row + 1); // the picture's corner within a margin
    std::vector<uint8_t> cover(static_cast<size_t>((picture.Height() + 2 * reach) * row));
    for (int y = 0; y < picture.Height(); y++)
        std::transform(picture.Row(y), picture.Row(y) + width, cover.begin() + first + y * row,
                       [](Color pixel) { return pixel.a; });
    for (int step = 0; step < reach; step++) {
        // A diamond and a square in turn make an octagon.
        const std::vector<uint8_t> before = cover;
        const std::array<int, 8> neighbours{1, -1, row, -row, row + 1, row - 1, -row + 1, -row - 1};
        // The outermost rows are left out, so that even the diagonal offsets of row + 1 stay
        // inside the buffer.
        for (const int neighbour : std::span(neighbours).first(step % 2 == 0 ? 4 : 8))
            std::transform(cover.begin() + row + 1, cover.end() - row - 1, before.begin() + row + 1 + neighbour,
                           cover.begin() + row + 1, [](uint8_t one, uint8_t other) { return std::max(one, other); });
    }
    auto rim = base::Make<Picture>(width, picture.Height());
    for (int y = 0; y < picture.Height(); y++)
        std::transform(cover.begin() + first + y * row, cover.begin() + first + y * row + width, rim->Row(y),
                       [](uint8_t alpha) {
                           return Color{RimColor.r, RimColor.g, RimColor.b, alpha};
                       });
    return rim;
}

} // namespace

Ref<Picture> DrawPortrait(std::string_view name) {
    const std::string location = "Assets/Res/UIModels/Portraits/" + std::string(name) + ".template";
    AssetPackage& package = AssetPackage::Default();
    if (!package.Exists(location)) return nullptr;
    const auto handle = package.Load(location);
    const auto* model = handle->As<Template>();
    if (!model) return nullptr;

    const bool isScene = name.starts_with("Scene_");
    const bool isLarge = isScene || name.starts_with("Drawing_");
    const int pixels = isScene ? 768 : isLarge ? 512 : name.starts_with("Head_") ? 224 : 160;
    const auto side = static_cast<float>(pixels);
    DrawList list;
    Canvas canvas(list, {side, side});
    SceneObject& object = model->Instantiate();
    const std::vector<Visual*> visuals = object.GetAll<Visual>();
    Sketch(canvas, {{0, 0, -10}, {}, side, true, {side / 2, side / 2}}).DrawAll(visuals);
    // The drawing is already recorded in the list, so the instance can go before the list is
    // painted.
    object.DestroyNow();
    auto picture = base::Make<Picture>(pixels, pixels);
    PaintOn(*picture, list);
    if (isLarge) return picture;
    const Ref<Picture> framed = Rim(*picture);
    // The picture covers the middle of the silhouette, which leaves the rim visible around it.
    DrawList copy;
    Canvas(copy, {side, side}).Image(Sprite(picture), {0, 0, side, side});
    PaintOn(*framed, copy);
    return framed;
}

} // namespace platform
