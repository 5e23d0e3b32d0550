// A small scene that demonstrates a single mechanism. Its source file registers it:
//
//   class SpinTest final : public Behaviour { void OnGui() override { ... } };
//   const TestScene spin{"SpinTest", "Turns a cube.", [] { SceneObject::Create("Spin").Add<SpinTest>(); }};
#pragma once

#include "client/Names.h"
#include "platform/math/Color.h"
#include "platform/scene/SceneObject.h"

#include <string>
#include <string_view>
#include <vector>

namespace scenes {

using namespace client;

class TestScene {
public:
    TestScene(std::string_view name, std::string_view about, void (*build)(), float seconds = 0.5f);

    std::string_view name;
    std::string_view about;
    void (*build)();
    float seconds; // running time before its picture is taken

    // Sorted by name.
    static std::vector<const TestScene*> All();
};

// An object that marks a position. In the window it can be dragged on the ground and rotated with the wheel.
SceneObject& Handle(const std::string& name, Vector3 position, Vector3 scale = Vector3::One(), float yaw = 0);

// A unit cube at a place.
SceneObject& Cube(const std::string& name, Vector3 position, float scale = 1, SceneObject* parent = nullptr);
void SetColor(SceneObject& cube, Color color);

// Moves the camera, which always faces the origin.
void LookFrom(Vector3 eye);

// While this object exists, ImGui calls draw into the scene's panel, from top to bottom.
class ScenePanel {
public:
    ScenePanel();
    ~ScenePanel();
    ScenePanel(const ScenePanel&) = delete;
    ScenePanel& operator=(const ScenePanel&) = delete;

    static void Label(const std::string& text);
};

} // namespace scenes
