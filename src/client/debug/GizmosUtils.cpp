/*
 * Draws the battle core's shapes as gizmos and text as glyph images. The fixed-point overloads put
 * their points on the ground plane and pass them to the Vector3 ones, and both kinds of box end in
 * DrawBox. Each function that draws opens a Gizmos::Scope before it changes the colour or the
 * transform, so no setting leaks into the next drawing. TexturedGUILabel stands apart and places
 * its letters in ImGui's foreground list.
 */
#include "client/debug/GizmosUtils.h"

#include "base/Utf8.h"
#include "client/run/FixedPointExtension.h"
#include "engine/core/MathExtensions.h"

#include <imgui/imgui.h>

namespace client {

using base::FPVector2;
using FixedPointExtension::ToEngineVector3XZ;

void GizmosUtils::DrawPoint(const FPVector2& point, Color color) {
    DrawPoint(ToEngineVector3XZ(point), color);
}

void GizmosUtils::DrawPoint(Vector3 point, Color color) {
    const Gizmos::Scope scope;
    Gizmos::SetColor(color);
    Gizmos::DrawSphere(point, 0.05f);
}

void GizmosUtils::DrawLine(Vector3 from, Vector3 to, Color color) {
    const Gizmos::Scope scope;
    Gizmos::SetColor(color);
    Gizmos::DrawLine(from, to);
}

void GizmosUtils::DrawVector(Vector3 center, Vector3 direction, Color color) {
    constexpr float WingLength = 0.15f;
    constexpr float WingAngle = 15;
    const float length = direction.Length();
    // Written so that a NaN length is turned away too; the division below needs a length above
    // zero.
    if (!(length > 0)) return;
    const Vector3 tip = center + direction;
    const Vector3 forward = direction / length;
    // The two wings start at the tip and point backwards, turned by the same angle to either side;
    // a third line closes them to a triangle.
    const Vector3 left = tip + FixedPointExtension::RotateYaw(-forward, WingAngle) * WingLength;
    const Vector3 right = tip + FixedPointExtension::RotateYaw(-forward, -WingAngle) * WingLength;
    const Gizmos::Scope scope;
    Gizmos::SetColor(color);
    Gizmos::DrawLine(tip, left);
    Gizmos::DrawLine(tip, right);
    Gizmos::DrawLine(left, right);
    // The dot product is negative, so the shaft ends at the triangle's base and not at its tip.
    // With wings at 15 degrees, a vector of length 1 gets a shaft of about 0.855.
    Gizmos::DrawLine(center, center + forward * (length + Vector3::Dot(left - tip, forward)));
}

void GizmosUtils::DrawVector(const FPVector2& center, const FPVector2& direction, Color color) {
    DrawVector(ToEngineVector3XZ(center), ToEngineVector3XZ(direction), color);
}

void GizmosUtils::DrawAxis(const FPVector2& center, const FPVector2& heading) {
    DrawVector(center, heading, Blue);
    DrawVector(center, engine::Right(heading), Red);
}

namespace {

void DrawBox(const Frame& transform, Vector3 size, Color color, bool isWire) {
    const Gizmos::Scope scope;
    Gizmos::SetColor(color);
    // The box is drawn around the origin, and the transform alone brings it to its place and
    // heading.
    Gizmos::SetTransform(transform);
    if (isWire)
        Gizmos::DrawWireCube({}, size);
    else
        Gizmos::DrawCube({}, size);
}

} // namespace

void GizmosUtils::DrawObb(const engine::Obb2D& box, Color color, bool isWire) {
    // Look turns the z axis to the heading, so the shape's Height lies along it and its Width
    // across. The 0.1 is the thickness above the ground plane.
    DrawBox(Frame::Of(ToEngineVector3XZ(box.center), Quaternion::Look(ToEngineVector3XZ(box.heading))),
            {box.Width().ToFloat(), 0.1f, box.Height().ToFloat()}, color, isWire);
}

void GizmosUtils::DrawAABB(const engine::AABB2D& box, Color color, bool isWire, float height) {
    // Here `height` is the vertical extent, while box.Height() is the size along z. The box stays
    // unrotated.
    DrawBox(Frame::Of(ToEngineVector3XZ(box.center), {}), {box.Width().ToFloat(), height, box.Height().ToFloat()},
            color, isWire);
}

void GizmosUtils::DrawCircle(const engine::Circle& circle, Color color, bool isWire) {
    const Gizmos::Scope scope;
    Gizmos::SetColor(color);
    if (isWire)
        Gizmos::DrawWireSphere(ToEngineVector3XZ(circle.center), circle.radius.ToFloat());
    else
        Gizmos::DrawSphere(ToEngineVector3XZ(circle.center), circle.radius.ToFloat());
}

void TexturedGUILabel(const Rect& rect, std::string_view text, const ImFont& font) {
    // Until the font atlas has a texture there is nothing to draw from.
    if (!font.ContainerAtlas || !font.ContainerAtlas->TexID) return;
    float pen = 0;
    // Only the rectangle's corner is used: the text is neither wrapped nor cut at its width.
    for (const char32_t letter : base::ToLetters(text)) {
        // The range is checked before the cast, which could otherwise cut a large code point down
        // to another letter's. Without the fallback, a letter that the font lacks gives null and
        // is skipped.
        const ImFontGlyph* glyph =
            letter <= IM_UNICODE_CODEPOINT_MAX ? font.FindGlyphNoFallback(static_cast<ImWchar>(letter)) : nullptr;
        if (!glyph) continue;
        // A space needs no image but still moves the pen.
        if (letter != ' ')
            ImGui::GetForegroundDrawList()->AddImage(
                font.ContainerAtlas->TexID, {rect.x + pen + glyph->X0, rect.y + glyph->Y0},
                {rect.x + pen + glyph->X1, rect.y + glyph->Y1}, {glyph->U0, glyph->V0}, {glyph->U1, glyph->V1});
        // After advances of 7 and 5 the third letter starts at rect.x + 12.
        pen += glyph->AdvanceX;
    }
}

} // namespace client
