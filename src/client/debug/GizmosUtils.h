// Draws the battle core's shapes as gizmos (platform/gui/Gizmos.h). A point (x, y) of the ground plane is drawn at
// (x, 0, y). The colour and the transform of the gizmos are left as they were.
#pragma once

#include "client/Names.h"
#include "engine/containers/QuadTree.h"
#include "engine/physics/Shapes.h"
#include "platform/gui/Gizmos.h"
#include "platform/math/Rect.h"

#include <string_view>

struct ImFont;

namespace client {

class GizmosUtils {
public:
    static constexpr Color Red = Color::Hex(0xFF0000);
    static constexpr Color Green = Color::Hex(0x00FF00);
    static constexpr Color Blue = Color::Hex(0x0000FF);
    static constexpr Color Cyan = Color::Hex(0x00FFFF);
    static constexpr Color Yellow = Color::Hex(0xFFEB04);

    static void DrawPoint(const base::FPVector2& point, Color color);
    static void DrawPoint(Vector3 point, Color color);
    static void DrawLine(Vector3 from, Vector3 to, Color color);
    // An arrow. A zero direction draws nothing.
    static void DrawVector(Vector3 center, Vector3 direction, Color color);
    static void DrawVector(const base::FPVector2& center, const base::FPVector2& direction, Color color);
    // The heading in blue and its right-hand perpendicular in red.
    static void DrawAxis(const base::FPVector2& center, const base::FPVector2& heading);
    static void DrawObb(const engine::Obb2D& box, Color color, bool isWire);
    static void DrawAABB(const engine::AABB2D& box, Color color, bool isWire, float height);
    static void DrawCircle(const engine::Circle& circle, Color color, bool isWire);

    // The bounds of a quad tree's node and of all below it. Null draws nothing.
    template <class T>
    static void DrawNode(const engine::QuadTreeNode<T>* node) {
        if (!node) return;
        DrawAABB(node->Bounds(), Blue, true, 0.1f);
        for (const auto* child : {node->LT(), node->RT(), node->LB(), node->RB()}) DrawNode(child);
    }
};

// Draws a line of text among the panels, straight from the font's glyph texture. Letters that the font doesn't have
// take no room.
void TexturedGUILabel(const Rect& rect, std::string_view text, const ImFont& font);

} // namespace client
