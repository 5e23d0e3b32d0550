// Debug shapes in world space, drawn over the main camera's picture for one frame. Call them from OnGui or from a
// Gui::OnDraw callback.
//
//   const Gizmos::Scope scope;                   // restores the colour and the transform at its end
//   Gizmos::SetColor(Color::Hex(0xFF0000));
//   Gizmos::DrawWireCube({}, {2, 1, 2});
#pragma once

#include "platform/math/Color.h"
#include "platform/math/Frame.h"

namespace platform {

class Gizmos {
public:
    static void SetColor(Color color);
    static Color GetColor();
    // Applies to the shapes drawn from now on.
    static void SetTransform(const Frame& transform);
    static const Frame& GetTransform();

    class Scope {
    public:
        Scope() : color_(GetColor()), transform_(GetTransform()) {}
        ~Scope() {
            SetColor(color_);
            SetTransform(transform_);
        }
        Scope(const Scope&) = delete;
        Scope& operator=(const Scope&) = delete;

    private:
        Color color_;
        Frame transform_;
    };

    static void DrawLine(Vector3 from, Vector3 to);
    static void DrawSphere(Vector3 center, float radius);
    // Draws its three great circles along the axes.
    static void DrawWireSphere(Vector3 center, float radius);
    static void DrawCube(Vector3 center, Vector3 size);
    static void DrawWireCube(Vector3 center, Vector3 size);
};

} // namespace platform
