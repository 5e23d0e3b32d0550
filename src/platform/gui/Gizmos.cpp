/*
 * Draws debug shapes by projecting their points through the main camera and adding lines, circles
 * and quads in pixels to ImGui's background list, so the depth of the scene doesn't hide them. The
 * colour and the transform are shared state in an application service and apply to whatever is
 * drawn next. Nothing is clipped at the camera: a line, circle or cube with a point that can't be
 * projected is left out. ImGui needs a current context with a frame under way.
 */
#include "platform/gui/Gizmos.h"

#include "platform/Application.h"
#include "platform/scene/Camera.h"
#include "platform/screen/Screen.h"

#include <imgui/imgui.h>

#include <array>
#include <bit>
#include <cmath>
#include <numbers>
#include <optional>
#include <span>

namespace platform {

namespace {

struct GizmoState {
    Color color;
    Frame transform;
};

GizmoState& Gizmo() {
    return Application::Service<GizmoState>();
}

// Projects a point to the screen, y downwards. Returns nullopt if it is behind the camera or there is no camera.
std::optional<ImVec2> PlaceOf(Vector3 point) {
    const Camera* camera = Camera::Main();
    if (!camera) return {};
    const Vector3 world = Gizmo().transform.Point(point);
    // Written this way, the test also rejects NaN and points in the camera's own plane, where a
    // perspective projection would divide by zero.
    if (!(Vector3::Dot(world - camera->GetTransform().Position(), camera->GetTransform().Forward()) > 0)) return {};
    const Vector2 pixel = Screen::Flip(camera->WorldToScreen(world));
    return ImVec2{pixel.x, pixel.y};
}

// Takes the four bytes as they are, which relies on Color having the size and channel order of
// ImGui's packed colours.
ImU32 Ink() {
    return std::bit_cast<ImU32>(Gizmo().color);
}

// Joins the points in order and doesn't close the line, so a closed shape has to repeat its first
// point. One point without a place drops the whole line.
void Trace(std::span<const Vector3> points) {
    std::vector<ImVec2> pixels;
    for (const Vector3& point : points) {
        const auto place = PlaceOf(point);
        if (!place) return;
        pixels.push_back(*place);
    }
    constexpr float Width = 1.5f;
    ImGui::GetBackgroundDrawList()->AddPolyline(pixels.data(), static_cast<int>(pixels.size()), Ink(), ImDrawFlags_None,
                                                Width);
}

// Bits 0, 1 and 2 of the index select the positive side of x, y and z.
std::array<Vector3, 8> CornersOf(Vector3 center, Vector3 size) {
    // Index 5 is binary 101, so it is the corner at +x, -y, +z: for size (2, 1, 2) around the
    // origin, (1, -0.5, 1).
    std::array<Vector3, 8> corners;
    for (size_t i = 0; i < corners.size(); i++)
        corners[i] = center + Vector3{i & 1 ? size.x : -size.x, i & 2 ? size.y : -size.y, i & 4 ? size.z : -size.z} / 2;
    return corners;
}

} // namespace

void Gizmos::SetColor(Color color) {
    Gizmo().color = color;
}
Color Gizmos::GetColor() {
    return Gizmo().color;
}
void Gizmos::SetTransform(const Frame& transform) {
    Gizmo().transform = transform;
}
const Frame& Gizmos::GetTransform() {
    return Gizmo().transform;
}

void Gizmos::DrawLine(Vector3 from, Vector3 to) {
    Trace(std::array{from, to});
}

void Gizmos::DrawSphere(Vector3 center, float radius) {
    const Camera* camera = Camera::Main();
    const auto middle = PlaceOf(center);
    // There is no place without a camera either, so `camera` isn't null from here on.
    if (!middle) return;
    // Uses the camera's right axis, so that the transform's rotation doesn't matter.
    const Vector3 side =
        camera->GetTransform().Rotation() * Vector3::Right() * (radius * Gizmo().transform.MeanScale());
    // `side` is already in world space, scale included, so it is added after the transform. The
    // distance in pixels between the two projected points becomes the radius of a flat circle.
    const Vector2 edge = Screen::Flip(camera->WorldToScreen(Gizmo().transform.Point(center) + side));
    ImGui::GetBackgroundDrawList()->AddCircleFilled(*middle, std::hypot(edge.x - middle->x, edge.y - middle->y), Ink());
}

void Gizmos::DrawWireSphere(Vector3 center, float radius) {
    constexpr size_t Corners = 48;
    const std::pair<Vector3, Vector3> planes[] = {
        {Vector3::Right(), Vector3::Forward()}, {Vector3::Right(), Vector3::Up()}, {Vector3::Forward(), Vector3::Up()}};
    for (const auto& [one, other] : planes) {
        // One point more than there are corners: the last, at a full turn, meets the first and
        // closes the circle. The steps are 7.5 degrees, so point 12 is at a quarter turn.
        std::array<Vector3, Corners + 1> circle;
        for (size_t i = 0; i <= Corners; i++) {
            const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / Corners;
            circle[i] = center + (one * std::cos(angle) + other * std::sin(angle)) * radius;
        }
        // The circles are traced separately, so one that reaches behind the camera doesn't take
        // the others with it.
        Trace(circle);
    }
}

void Gizmos::DrawCube(Vector3 center, Vector3 size) {
    // In the order -z, +z, -y, +y, -x, +x. The corners go around each face; in the order 0, 1, 2,
    // 3 its outline would cross itself.
    constexpr size_t Faces[6][4] = {{0, 1, 3, 2}, {4, 5, 7, 6}, {0, 1, 5, 4}, {2, 3, 7, 6}, {0, 2, 6, 4}, {1, 3, 7, 5}};
    const std::array<Vector3, 8> corners = CornersOf(center, size);
    std::array<ImVec2, 8> pixels;
    // All corners are projected before anything is drawn, so the cube appears whole or not at all.
    for (size_t i = 0; i < corners.size(); i++) {
        const auto place = PlaceOf(corners[i]);
        if (!place) return;
        pixels[i] = *place;
    }
    // Faces turned away are drawn too, so with a translucent colour the front and the back add up.
    for (const auto& face : Faces)
        ImGui::GetBackgroundDrawList()->AddQuadFilled(pixels[face[0]], pixels[face[1]], pixels[face[2]],
                                                      pixels[face[3]], Ink());
}

void Gizmos::DrawWireCube(Vector3 center, Vector3 size) {
    const std::array<Vector3, 8> corners = CornersOf(center, size);
    // An edge joins two corners whose indices differ in one bit. Starting only where that bit is
    // clear gives each of the 12 edges once: corner 0 leads to 1, 2 and 4, corner 7 to none.
    for (size_t i = 0; i < corners.size(); i++)
        for (const size_t axis : {1u, 2u, 4u})
            if (!(i & axis)) DrawLine(corners[i], corners[i | axis]);
}

} // namespace platform
