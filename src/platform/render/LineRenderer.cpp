/*
 * Turns the list of points into ribbons, segment by segment. Each segment is first cut to the part
 * in front of the camera; then it either becomes separate dashes, each flushed as its own ribbon,
 * or extends one ribbon that is flushed after the loop. Jitter applies only to solid lines, since
 * the dashed branch skips the rest of the loop.
 */
#include "platform/render/LineRenderer.h"

#include "platform/render/JsonValues.h"
#include "platform/render/Shading.h"
#include "platform/scene/Sketch.h"
#include "platform/time/Time.h"

namespace platform {

namespace {

constexpr float ZigzagLength = 0.45f;
constexpr int MostLineSections = 256; // per segment

// Clips a segment that extends behind the camera. Returns false if it is entirely behind.
bool CutBehindEye(const Sketch& sketch, Vector3& from, Vector3& to) {
    constexpr float Closest = 1;
    const float fromDepth = sketch.Depth(from);
    const float toDepth = sketch.Depth(to);
    if (fromDepth >= Closest && toDepth >= Closest) return true;
    if (!(fromDepth >= Closest || toDepth >= Closest)) return false;
    // Exactly one end is too close here, so the depths differ. For the depths -1 and 3 the cut is
    // at (1 + 1) / (3 + 1), halfway.
    const Vector3 cut = Vector3::Lerp(from, to, (Closest - fromDepth) / (toDepth - fromDepth));
    (fromDepth < Closest ? from : to) = cut;
    return true;
}

// Changes twenty times a second. Computed from the time, so that it doesn't use the random number generator.
Vector3 Zigzag(size_t index) {
    // Wrapping the time at 100 seconds keeps the seed small enough for a float to tell
    // neighbouring steps apart.
    const float seed =
        std::floor(static_cast<float>(std::fmod(Time::Now(), 100.0)) * 20) * 7.13f + static_cast<float>(index) * 12.99f;
    return {std::sin(seed * 3.1f), std::sin(seed * 5.7f) * 0.5f, std::sin(seed * 8.3f)};
}

} // namespace

void LineRenderer::Settings::Read(const base::Json& json) {
    RendererSettings::Read(json, Shader::Unlit);
    width = JsonValues::Number(json["Width"], width);
    dash = JsonValues::Number(json["Dash"], dash);
    jitter = JsonValues::Number(json["Jitter"], jitter);
    hasCore = json["HasCore"].AsBool();
}

const Material& LineRenderer::InitialMaterial() const {
    return Renderer::InitialMaterial(settings, Shader::Unlit);
}

void LineRenderer::Draw(Sketch& sketch) const {
    const Shading shading(SharedMaterial());
    const Color color = shading.Apply();
    sketch.GetCanvas().SetBlend(shading.GetBlend());
    std::vector<Sketch::RibbonPoint> ribbon;
    const auto flush = [&] {
        sketch.Ribbon(ribbon, settings.hasCore ? 0.7f : 0);
        if (settings.hasCore) {
            // Reuses the points for the narrow white core, which must be drawn after the coloured
            // band to lie on it.
            for (auto& point : ribbon) point = {point.place, point.width * 0.3f, {255, 255, 255, color.a}};
            sketch.Ribbon(ribbon, 0.3f);
        }
        ribbon.clear();
    };
    const Vector2 offset = SharedMaterial().values.textureOffset;
    float phase = offset.x + offset.y; // in multiples of the dash length
    for (size_t i = 1; i < Points.size(); i++) {
        Vector3 from = Points[i - 1];
        Vector3 to = Points[i];
        if (!CutBehindEye(sketch, from, to)) continue;
        const float length = Vector3::Distance(from, to);
        // Written so that a NaN length is skipped too; it would otherwise reach the divisions and
        // conversions below.
        if (!(length > 1e-4f) || !std::isfinite(length)) continue;
        const auto add = [&](float share, Vector3 aside = {}) {
            ribbon.push_back({Vector3::Lerp(from, to, std::clamp(share, 0.0f, 1.0f)) + aside, settings.width, color});
        };
        if (settings.dash > 0) {
            // One dash and its gap together take up settings.dash. The limit stretches them on
            // long segments: 1000 units with a dash of 0.5 get 256 dashes, one every 3.9 units.
            const float count = std::min(length / settings.dash, static_cast<float>(MostLineSections));
            // Starts at or before the segment, so that a dash already under way is continued; add
            // clamps it to the segment. At the phase 0.25 the first dash runs from -0.25 to 0.35,
            // and only the part from 0 shows. A growing phase moves the dashes towards the first
            // point.
            for (float start = std::floor(phase) - phase; start < count; start++) {
                add(start / count);
                add((start + 0.6f) / count);
                flush();
            }
            // Carries the pattern on around the corner into the next segment.
            phase += count;
            continue;
        }
        // Later segments continue from the end point that the previous one added.
        if (ribbon.empty()) add(0);
        // The limit applies before the conversion, so a huge length can't overflow the int. A
        // length of 2 gives 4 sections.
        const int sections =
            settings.jitter > 0 ? static_cast<int>(std::min<float>(length / ZigzagLength, MostLineSections)) : 0;
        // Only the points between the ends are displaced, so the line still meets its given
        // points. The ribbon's size as index gives each of them a different offset.
        for (int k = 1; k < sections; k++)
            add(static_cast<float>(k) / static_cast<float>(sections), Zigzag(ribbon.size()) * settings.jitter);
        add(1);
    }
    flush();
}

} // namespace platform
