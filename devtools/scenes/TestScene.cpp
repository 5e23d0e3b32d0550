/*
 * Provides what the test scenes have in common. Each TestScene enters itself into a shared list
 * when it is constructed, and All hands that list out in order of name; build is only stored here
 * and runs when someone calls it. The other functions create handles and cubes, colour them and
 * place the camera, while ScenePanel ties an ImGui window to a C++ scope.
 */
#include "devtools/scenes/TestScene.h"

#include "platform/gui/Gizmos.h"
#include "platform/gui/Gui.h"
#include "platform/input/Input.h"
#include "platform/scene/Camera.h"
#include "platform/scene/Shape.h"
#include "platform/screen/Screen.h"

#include <imgui/imgui.h>

#include <algorithm>

namespace scenes {

namespace {

// A static inside the function exists from the first call on. Scenes register from constructors of
// globals in several source files, whose order is not fixed, so a plain global might not be ready
// yet.
std::vector<const TestScene*>& Registered() {
    static std::vector<const TestScene*> scenes;
    return scenes;
}

class DraggedHandle final : public Behaviour {
    void OnUpdate() override {
        constexpr float Reach = 14; // pixels
        const Camera& camera = *Camera::Main();
        const Vector2 pointer = Input::PointerPosition();
        // The distance is measured in pixels on the screen, so a handle is as easy to grab from
        // afar as from nearby. A pointer over the GUI does not count.
        const bool isUnder = !Gui::WantsTouch(pointer) &&
                             Vector2::Distance(camera.WorldToScreen(GetTransform().Position()), pointer) < Reach;
        // Decided only at the moment of the press. A fast pointer may therefore leave the handle
        // without losing it, and a pointer pressed elsewhere does not pick up handles on its way.
        if (Input::IsPointerDown()) isDragged_ = isUnder;
        if (!Input::IsPointerHeld()) isDragged_ = false;
        // Passes the handle's own height, so dragging moves it in its horizontal plane.
        if (isDragged_) GetTransform().SetPosition(camera.ScreenToGround(pointer, GetTransform().Position().y));
        constexpr float DegreesPerNotch = 15;
        // Needs no press, only the pointer on the handle; a wheel value of 2 turns it by 30
        // degrees.
        if (isUnder && Input::Wheel().y != 0)
            GetTransform().RotateLocal(Vector3::Up(), Input::Wheel().y * DegreesPerNotch);
    }
    void OnGui() override {
        const Gizmos::Scope scope;
        Gizmos::SetColor(Color::White().WithOpacity(0.5f));
        Gizmos::DrawSphere(GetTransform().Position(), 0.08f);
        // ImGui counts y from the top, so the camera's point is flipped first.
        const Vector2 place = Screen::Flip(Camera::Main()->WorldToScreen(GetTransform().Position()));
        ImGui::GetBackgroundDrawList()->AddText({place.x + 8, place.y + 4}, IM_COL32(255, 255, 255, 160),
                                                Owner().Name().c_str());
    }

    bool isDragged_ = false;
};

} // namespace

// The list keeps this address, and name and about are only views. The object and its texts must
// therefore last as long as the list is used, as globals with string literals do.
TestScene::TestScene(std::string_view name, std::string_view about, void (*build)(), float seconds)
    : name(name), about(about), build(build), seconds(seconds) {
    Registered().push_back(this);
}

// Sorts the shared list in place and returns a copy, so callers may change theirs freely.
std::vector<const TestScene*> TestScene::All() {
    std::ranges::sort(Registered(), {}, &TestScene::name);
    return Registered();
}

SceneObject& Handle(const std::string& name, Vector3 position, Vector3 scale, float yaw) {
    SceneObject& handle = SceneObject::Create(name);
    handle.GetTransform().SetPosition(position);
    handle.GetTransform().SetLocalScale(scale);
    handle.GetTransform().SetEuler({0, yaw, 0});
    handle.Add<DraggedHandle>();
    return handle;
}

// With a parent, position and scale are relative to it.
SceneObject& Cube(const std::string& name, Vector3 position, float scale, SceneObject* parent) {
    SceneObject& cube = SceneObject::Create(name, parent);
    cube.GetTransform().SetLocalPosition(position);
    cube.GetTransform().SetLocalScale(Vector3::One() * scale);
    cube.Add<Shape>();
    return cube;
}

void SetColor(SceneObject& cube, Color color) {
    // Packs the colour as 0xRRGGBB and drops its opacity: 255, 128, 0 becomes 0xFF8000. The object
    // needs a Shape, which Cube adds.
    cube.Get<Shape>()->settings.Color = uint32_t{color.r} << 16 | uint32_t{color.g} << 8 | color.b;
}

void LookFrom(Vector3 eye) {
    Transform& camera = Camera::Main()->GetTransform();
    // Must come before LookAt, which turns the camera from where it stands.
    camera.SetPosition(eye);
    camera.LookAt({});
}

ScenePanel::ScenePanel() {
    // Applies to the next Begin only, so it has to come first.
    ImGui::SetNextWindowPos({0, 0});
    ImGui::Begin("##scene", nullptr, ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_AlwaysAutoResize);
}

ScenePanel::~ScenePanel() {
    // ImGui wants an End for every Begin, whatever Begin returned, which is why its result is not
    // checked.
    ImGui::End();
}

void ScenePanel::Label(const std::string& text) {
    // Takes the text literally, so a percent sign in it does no harm.
    ImGui::TextUnformatted(text.c_str());
}

} // namespace scenes
