/*
 * Draws a picture or, without one, a stamp as a flat shape. Draw builds a frame whose axes are
 * half the final size, then takes one of two ways: whole stamps and the arcs of Ring and Slash go
 * to Sketch::Flat, while pictures and partly filled stamps become a textured triangle fan.
 */
#include "platform/render/SpriteRenderer.h"

#include "platform/render/JsonValues.h"
#include "platform/render/Shading.h"
#include "platform/render/Stamps.h"
#include "platform/scene/Sketch.h"

#include <numbers>

namespace platform {

namespace {

// A triangle fan from the centre to the edge of the square, with one triangle per eighth of a turn.
void DrawFilled(Sketch& sketch, const Frame& frame, Picture& picture, const Rect& area, float amount, Color color) {
    std::vector<Vertex> vertices;
    std::vector<uint32_t> indices;
    bool isSeen = true;
    const auto add = [&](Vector2 local) {
        Vertex& vertex = vertices.emplace_back();
        // A single point that can't be projected drops the whole fan.
        isSeen &= sketch.Project(frame.Point({local.x, local.y, 0}), vertex.position);
        // Local y points up but picture rows run down, so y is negated: (-1, 1) is the top left
        // corner of `area`.
        vertex.texture = area.Center() + Vector2{local.x, -local.y} * area.Size() / 2;
        vertex.color = color;
    };
    add({});
    add({0, 1});
    // The last triangle is cut short: an amount of 0.3 is 2.4 eighths, so there are three
    // triangles and the third ends at 108 degrees.
    for (float eighth = 1; eighth - 1 < amount * 8; eighth++) {
        const float angle = std::min(eighth / 8, amount) * 2 * std::numbers::pi_v<float>;
        const Vector2 out{std::sin(angle), std::cos(angle)};
        // Dividing by the larger coordinate moves the point from the circle to the square, so an
        // eighth of a turn lands exactly on the corner (1, 1).
        add(out / std::max(std::abs(out.x), std::abs(out.y)));
        const auto last = static_cast<uint32_t>(vertices.size() - 1);
        indices.insert(indices.end(), {0, last - 1, last});
    }
    if (isSeen) sketch.GetCanvas().Mesh(&picture, vertices, indices);
}

} // namespace

void SpriteRenderer::Settings::Read(const base::Json& json) {
    RendererSettings::Read(json, Shader::Unlit);
    if (json.Has("Stamp")) stamp = JsonValues::Named(json["Stamp"], Stamp::Dot);
    const Vector3 read = JsonValues::Vector(json["Size"], Vector3::One());
    size = {read.x, read.y};
    facing = JsonValues::Named(json["Facing"], facing);
    order = static_cast<int>(json["Order"].AsInt(order));
    thickness = JsonValues::Number(json["Thickness"], thickness);
}

const Material& SpriteRenderer::InitialMaterial() const {
    return Renderer::InitialMaterial(settings, Shader::Unlit);
}

void SpriteRenderer::Draw(Sketch& sketch) const {
    const float amount = std::min(FillAmount, 1.0f);
    // Written as a negation so that NaN is rejected too.
    if (!(amount > 0) || (!Image && !settings.stamp)) return;
    const Frame own = GetTransform().WorldFrame();
    Vector2 half = settings.size / 2;
    // The smaller ratio keeps the proportions: 200 by 100 pixels in a size of 1 by 1 give half
    // sizes of 0.5 and 0.25.
    if (Image) half = Image.area.Size() * std::min(half.x / Image.area.width, half.y / Image.area.height);
    Frame frame{own.x, settings.facing == Facing::Ground ? own.z : own.y};
    if (settings.facing == Facing::Camera || settings.facing == Facing::Motion) {
        frame = sketch.Face(settings.facing, {}, own.z);
        // The lengths of the object's own axes carry its scale over to the new frame.
        half = half * Vector2{own.x.Length(), own.y.Length()};
    }
    frame = {frame.x * half.x, frame.y * half.y, {}, own.origin};

    const Shading shading(SharedMaterial());
    const Color color = shading.Apply();
    sketch.GetCanvas().SetBlend(shading.GetBlend());
    if (Image) return DrawFilled(sketch, frame, *Image.picture, Image.area, amount, color);
    const Stamp stamp = *settings.stamp;
    if (amount == 1 || stamp == Stamp::Ring || stamp == Stamp::Slash) {
        // An arc is centred on the top of its frame, so rotate the frame to the middle of the filled part.
        const float middle = amount == 1 ? 0 : amount * std::numbers::pi_v<float>;
        // For an amount of 0.25, the frame turns 45 degrees clockwise, so the arc of 90 degrees
        // starts at the top.
        const Vector3 right = frame.Offset({std::cos(middle), -std::sin(middle), 0});
        const Vector3 up = frame.Offset({std::sin(middle), std::cos(middle), 0});
        return sketch.Flat(frame.origin, right, up, {stamp, color, settings.thickness, amount * 360});
    }
    const StampPicture& picture = PictureOf(stamp, frame.x.Length() * sketch.PixelsAt(sketch.Depth(frame.origin)));
    const Vector2 reach{picture.radius + 1, picture.radius + 1};
    DrawFilled(sketch, frame, *picture.page, Rect::Of(picture.center - reach, reach * 2), amount, color);
}

} // namespace platform
