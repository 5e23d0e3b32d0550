/*
 * Draws a flat marker as two translucent bands and a border. MarkerRow computes a row of world
 * points across the shape at a given fraction; Draw takes the rows at the start, at the fill front
 * and at the end, fills between them, and then traces the outline on top. The shape comes from the
 * settings, while angles, hole and fill are read from the material at each drawing.
 */
#include "platform/render/GroundMarker.h"

#include "platform/render/JsonValues.h"
#include "platform/render/Shading.h"
#include "platform/scene/Sketch.h"

#include <array>
#include <numbers>

namespace platform {

namespace {

constexpr float EmptyOpacity = 0.2f;
constexpr float FilledOpacity = 0.48f;
constexpr float MarkerEdgeWidth = 0.11f;
constexpr float MarkerCoreWidth = 0.045f;

// The border of the marker at a fraction of the way from its near (0) to its far border (1), as a row of points.
std::vector<Vector3> MarkerRow(const Frame& frame, MarkerKind kind, const MaterialValues& values, float share) {
    if (kind == MarkerKind::Rectangle) return {frame.Point({-0.5f, 0, share}), frame.Point({0.5f, 0, share})};
    const bool isCircle = kind == MarkerKind::Circle;
    // Limited to a full turn, beyond which the shape would overlap itself.
    const float degrees =
        isCircle ? 360 : std::clamp(kind == MarkerKind::Fan ? values.angle : values.wideAngle, 0.0f, 360.0f);
    // The hole as a fraction of the radius; without a positive radius there is none, which also
    // avoids dividing by zero.
    const float hole =
        isCircle || !(values.radius > 0) ? 0 : std::clamp(values.innerRadius / values.radius, 0.0f, 1.0f);
    // With the radius 4 and the inner radius 1 the hole is 0.25, so half the way is at 0.625.
    const float radius = hole + (1 - hole) * share;
    // Sections of less than 9 degrees: 11 for a 90-degree fan. Even 0 degrees gives one section
    // and so two points, which Draw needs for start[1]. The count doesn't depend on the share, so
    // the rows of a marker match point by point.
    const int steps = 1 + static_cast<int>(degrees / 9);
    std::vector<Vector3> row;
    for (int i = 0; i <= steps; i++) {
        // Runs from minus half to plus half the width, so that the fan is centred on the forward
        // axis.
        const float angle =
            (static_cast<float>(i) / static_cast<float>(steps) - 0.5f) * degrees * std::numbers::pi_v<float> / 180;
        row.push_back(frame.Point({std::sin(angle) * radius, 0, std::cos(angle) * radius}));
    }
    return row;
}

} // namespace

void GroundMarker::Settings::Read(const base::Json& json) {
    RendererSettings::Read(json, Shader::Unlit);
    kind = JsonValues::Named(json["Kind"], kind);
}

const Material& GroundMarker::InitialMaterial() const {
    return Renderer::InitialMaterial(settings, Shader::Unlit);
}

void GroundMarker::Draw(Sketch& sketch) const {
    const Frame frame = GetTransform().WorldFrame();
    // No point of a marker is farther from the origin than the lengths of both axes together.
    if (!sketch.Sees(frame.origin, frame.x.Length() + frame.z.Length())) return;
    const MaterialValues& values = SharedMaterial().values;
    const Color color = Shading(SharedMaterial()).Apply();
    // The comparison turns negative values and NaN into 0.
    const float scan = values.scan > 0 ? std::min(values.scan, 1.0f) : 0;
    const auto start = MarkerRow(frame, settings.kind, values, 0);
    const auto front = MarkerRow(frame, settings.kind, values, scan);
    const auto end = MarkerRow(frame, settings.kind, values, 1);
    if (scan > 0) sketch.Band(start, front, color.WithOpacity(FilledOpacity));
    if (scan < 1) sketch.Band(front, end, color.WithOpacity(EmptyOpacity));
    if (scan > 0 && scan < 1)
        sketch.Line(front, MarkerCoreWidth, Color::Lerp(color, Color::White(), 0.6f).WithOpacity(0.8f));

    // Some players can't tell the colour from the ground's, so the border has a bright core.
    const Color core = Color::Lerp(color, Color::White(), 0.85f).WithOpacity(0.9f);
    // The first and last points of a full turn coincide, also for a fan of 360 degrees.
    const bool isFullCircle = Vector3::Distance(end.front(), end.back()) < 0.01f;
    // The narrow core comes second, so that it lies on the wide edge.
    for (const auto& [width, shade] : {std::pair(MarkerEdgeWidth, color.WithOpacity(0.9f)), {MarkerCoreWidth, core}}) {
        sketch.Line(end, width, shade);
        // Without a hole the points of this row are all the centre, and there is no line to draw.
        if (start.front() != start[1]) sketch.Line(start, width, shade);
        if (isFullCircle) continue; // it has no sides
        sketch.Line(std::array{start.front(), end.front()}, width, shade);
        sketch.Line(std::array{start.back(), end.back()}, width, shade);
    }
}

} // namespace platform
