/*
 * Draws the world with the screen effects of a volume profile. When bloom, distortion or radial
 * blur is active, the world is recorded into world_ once, and PaintWorld repaints it at the size
 * each effect needs; otherwise it goes straight to the canvas. Bloom comes after the other two
 * because it may remove commands from world_. The vignette is laid over the result. PaintWorld and
 * DrawRadialBlur share scaled_, so its contents don't last from one to the other.
 */
#include "platform/render/PostEffects.h"

#include "platform/draw/Painter.h"

#include <numbers>

namespace platform {

namespace {

constexpr float BloomWidth = 68; // pixels, at BloomSize::Quarter
constexpr float WidestDistorted = 720;

void Resize(Ref<Picture>& picture, Vector2 size) {
    const int width = std::max(1, static_cast<int>(size.x));
    const int height = std::max(1, static_cast<int>(size.y));
    // A picture of the right size is kept with its old pixels, so callers have to paint over them.
    if (!picture || picture->Width() != width || picture->Height() != height)
        picture = base::Make<Picture>(width, height, Color::Black());
}

Vector2 SizeOf(const Picture& picture) {
    return {static_cast<float>(picture.Width()), static_cast<float>(picture.Height())};
}

bool Glows(const Picture& picture, int left, int top, int side) {
    constexpr int Faintest = 6;
    for (int y = top; y < std::min(top + side, picture.Height()); y++) {
        for (int x = left; x < std::min(left + side, picture.Width()); x++) {
            const Color pixel = picture.Row(y)[x];
            if (std::max({pixel.r, pixel.g, pixel.b}) >= Faintest) return true;
        }
    }
    return false;
}

void DrawVignette(Canvas& canvas, Vector2 size, const Vignette& vignette) {
    if (!vignette.IsActive || !(vignette.Intensity > 0)) return;
    const Vector2 radii = (vignette.Rounded ? Vector2{size.y, size.y} : size) * 0.5f;
    // A stronger vignette closes in: intensity 0.5 puts full cover at 1.32 radii, 1 and above at
    // 0.66.
    const float covered = 0.66f / std::min(vignette.Intensity, 1.0f);
    // Smoothness 0 fades over the last quarter of the covered radius, 1 over the whole of it.
    const float clear = covered * (1 - std::clamp(0.25f + vignette.Smoothness * 0.75f, 0.0f, 1.0f));
    // The profile measures the center upwards, the canvas downwards.
    DrawVeil(canvas, {vignette.CenterX * size.x, (1 - vignette.CenterY) * size.y}, radii, clear, covered,
             Color::Hex(vignette.Color));
}

} // namespace

void DrawVeil(Canvas& canvas, Vector2 center, Vector2 radii, float clear, float covered, Color color) {
    constexpr uint32_t Corners = 32;
    // Written so that NaN radii are rejected too.
    if (color.a == 0 || !(radii.x > 0 && radii.y > 0) || !std::isfinite(clear + covered)) return;
    const Rect area = canvas.VisibleArea();
    // Far enough for the last ring to enclose the visible area, even from a center outside it.
    // Dividing by the smaller radius covers the narrow direction of the ellipse.
    const float beyond =
        covered + (area.Size().Length() + Vector2::Distance(center, area.Center())) / std::min(radii.x, radii.y);
    const float soft = covered - clear;
    // Opacity rises slowly at both ends and faster in between. With clear 0.2 and covered 1.2, the
    // rings lie at 0.2, 0.5, 0.9 and 1.2. Nothing is drawn inside the first one.
    const std::pair<float, float> rings[] = {
        {clear, 0}, {clear + soft * 0.3f, 0.2f}, {clear + soft * 0.7f, 0.8f}, {covered, 1}, {beyond, 1}};
    std::vector<Vertex> vertices;
    std::vector<uint32_t> indices;
    for (const auto& [scale, opacity] : rings) {
        const auto first = static_cast<uint32_t>(vertices.size());
        for (uint32_t i = 0; i < Corners; i++) {
            const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / Corners;
            vertices.push_back(
                {center + Vector2{std::cos(angle), std::sin(angle)} * radii * scale, {}, color.WithOpacity(opacity)});
            const uint32_t at = first + i;
            const uint32_t next = first + (i + 1) % Corners;
            // Two triangles join each corner to the previous ring; the remainder in `next` closes
            // the circle.
            if (first > 0) indices.insert(indices.end(), {at - Corners, next - Corners, next, at - Corners, next, at});
        }
    }
    canvas.Mesh(nullptr, vertices, indices);
}

void PostEffects::Draw(Canvas& canvas, Vector2 size, const PostPasses& passes,
                       const std::function<void(Canvas&)>& drawWorld) {
    const VolumeProfile& profile = passes.profile;
    const bool blooms = profile.Bloom && profile.Bloom->IsActive && profile.Bloom->Intensity > 0;
    const bool distorts =
        profile.LensDistortion && profile.LensDistortion->IsActive && profile.LensDistortion->Intensity != 0;
    const bool blurs = passes.radialBlur && passes.radialBlur->intensity > 0;
    if (blooms || distorts || blurs) {
        world_.Clear();
        Canvas own(world_, size);
        if (passes.isGrey) own.SetGrey();
        drawWorld(own);
        if (distorts)
            DrawDistorted(canvas, size, profile.LensDistortion->Intensity);
        else
            canvas.Append(world_);
        if (blurs) DrawRadialBlur(canvas, size, *passes.radialBlur);
        if (blooms) DrawBloom(canvas, size, *profile.Bloom);
    } else {
        // Ends the grey before the vignette is drawn, so that it keeps its color.
        const Canvas::Scope scope(canvas);
        if (passes.isGrey) canvas.SetGrey();
        drawWorld(canvas);
    }
    if (profile.Vignette) DrawVignette(canvas, size, *profile.Vignette);
}

void PostEffects::PaintWorld(Ref<Picture>& picture, Vector2 size, float scale) {
    Resize(picture, size * scale);
    // Taken from the real picture, whose size was cut to whole pixels, so that the world fills it
    // exactly.
    const Vector2 by = SizeOf(*picture) / size;
    // A copy, because later effects still need world_ at its full size.
    scaled_ = world_;
    for (Vertex& vertex : scaled_.vertices) vertex.position = vertex.position * by;
    // The recorded clips are in the old scale, so the whole picture replaces them.
    for (DrawList::Command& command : scaled_.commands) command.clip = Rect::Of({}, SizeOf(*picture));
    std::fill_n(picture->Row(0), picture->Width() * picture->Height(), Color::Black());
    PaintOn(*picture, scaled_);
}

void PostEffects::DrawDistorted(Canvas& canvas, Vector2 size, float intensity) {
    constexpr uint32_t Cells = 12;
    PaintWorld(distorted_, size, std::min(1.0f, WidestDistorted / size.x));
    const float bulge = std::clamp(intensity, -1.0f, 1.0f) * 0.25f;
    std::vector<Vertex> vertices;
    std::vector<uint32_t> indices;
    for (uint32_t row = 0; row <= Cells; row++) {
        for (uint32_t column = 0; column <= Cells; column++) {
            const Vector2 share{static_cast<float>(column) / Cells, static_cast<float>(row) / Cells};
            const Vector2 out = share - Vector2{0.5f, 0.5f};
            // Scaled so that no point samples outside the picture.
            const float reach = (1 + bulge * Vector2::Dot(out, out) * 2) / std::max(1 + bulge, 1.0f);
            vertices.push_back({share * size, (Vector2{0.5f, 0.5f} + out * reach) * SizeOf(*distorted_), {}});
            const uint32_t at = row * (Cells + 1) + column;
            // A row has Cells + 1 = 13 points, so point 14 closes the first cell with the
            // triangles 0, 1, 14 and 0, 14, 13.
            if (row > 0 && column > 0)
                indices.insert(indices.end(), {at - Cells - 2, at - Cells - 1, at, at - Cells - 2, at, at - 1});
        }
    }
    canvas.Mesh(distorted_.Get(), vertices, indices);
}

void PostEffects::DrawBloom(Canvas& canvas, Vector2 size, const Bloom& bloom) {
    // No pixel can exceed such a threshold, so additive drawing alone glows. This also keeps 255 -
    // threshold above zero in the other case.
    const bool isOfLightOnly = bloom.Threshold >= 1;
    const auto isLight = [](const DrawList::Command& command) { return command.blend == Blend::Add; };
    if (isOfLightOnly) std::erase_if(world_.commands, std::not_fn(isLight));
    if (world_.commands.empty()) return;
    const float divisor = 2 + static_cast<float>(bloom.StartSize);
    // A StartSize of 0 gives a width of 136, 2 gives 68. The picture is not made larger than the
    // screen.
    PaintWorld(bloom_, size, std::min(1.0f, BloomWidth * 4 / divisor / size.x));
    const std::span pixels(bloom_->Row(0), static_cast<size_t>(bloom_->Width() * bloom_->Height()));
    if (!isOfLightOnly) {
        const float threshold = std::max(bloom.Threshold, 0.0f) * 255;
        // Scales by the brightness above the threshold: at 0.5, a grey of 255 keeps its color, 191
        // keeps about half, and 127 turns black.
        for (Color& pixel : pixels)
            pixel = pixel.Lit(std::max(0.0f, (static_cast<float>(pixel.Grey().r) - threshold) / (255 - threshold)));
    }
    // More skipped iterations mean a smaller radius, but at least 1.
    const int radius = Bloom::MostIterations - std::clamp(bloom.SkipIterations, 0, Bloom::MostIterations - 1);
    // One pass, or two with high quality.
    for (int i = 0; i <= static_cast<int>(bloom.HighQualityFiltering); i++)
        std::copy_n(bloom_->Blurred(radius)->Row(0), pixels.size(), pixels.begin());
    bloom_->Touch();

    // Most of the picture is black, so black cells are skipped.
    constexpr int Cell = 4;
    const Canvas::Scope scope(canvas);
    canvas.SetBlend(Blend::Add);
    const Vector2 stretch = size / SizeOf(*bloom_);
    for (int y = 0; y < bloom_->Height(); y += Cell) {
        for (int x = 0; x < bloom_->Width(); x += Cell) {
            if (!Glows(*bloom_, x, y, Cell)) continue;
            // Cells at the right and bottom edges are cut to the picture.
            const Rect cell =
                Rect{static_cast<float>(x), static_cast<float>(y), Cell, Cell}.Common(Rect::Of({}, SizeOf(*bloom_)));
            canvas.Image({bloom_, cell}, Rect::Of(cell.Corner() * stretch, cell.Size() * stretch),
                         Color::White().WithOpacity(bloom.Intensity));
        }
    }
}

// Averages copies that are scaled about the centre.
void PostEffects::DrawRadialBlur(Canvas& canvas, Vector2 size, const RadialBlurPass& blur) {
    PaintWorld(blurSource_, size, 1 / static_cast<float>(std::max(blur.downsample, 1)));
    const Vector2 small = SizeOf(*blurSource_);
    Resize(blurred_, small);
    const Vector2 center{blur.center.x * small.x, (1 - blur.center.y) * small.y};
    scaled_.Clear();
    Canvas copies(scaled_, small);
    for (int i = 0; i < std::clamp(blur.samples, 1, 12); i++) {
        const float zoom = 1 + std::max(blur.strength, 0.0f) * 0.01f * static_cast<float>(i);
        // The blur's center maps to itself at each zoom. Opacities of 1, 1/2 and 1/3 leave three
        // copies with a third each, and the opaque first one hides the old pixels of blurred_.
        copies.Image(blurSource_, Rect::Of(center - center * zoom, small * zoom),
                     Color::White().WithOpacity(1 / static_cast<float>(i + 1)));
    }
    PaintOn(*blurred_, scaled_);
    canvas.Image(blurred_, Rect::Of({}, size), Color::White().WithOpacity(blur.intensity));
}

} // namespace platform
