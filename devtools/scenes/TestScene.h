// A small scene that tries out one mechanism. Its source file registers it:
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
    float seconds; // that it runs before its picture is taken

    // By name.
    static std::vector<const TestScene*> All();
};

// An object that marks a place. In the window it can be dragged over the ground, and turned with the wheel.
SceneObject& Handle(const std::string& name, Vector3 position, Vector3 scale = Vector3::One(), float yaw = 0);

// A unit cube at a place.
SceneObject& Cube(const std::string& name, Vector3 position, float scale = 1, SceneObject* parent = nullptr);
void SetColor(SceneObject& cube, Color color);

// Moves the camera, which looks at the origin.
void LookFrom(Vector3 eye);

// While it lives, ImGui calls go into the scene's panel, one under another from the top left.
class ScenePanel {
public:
    ScenePanel();
    ~ScenePanel();
    ScenePanel(const ScenePanel&) = delete;
    ScenePanel& operator=(const ScenePanel&) = delete;

    static void Label(const std::string& text);
};

} // namespace scenes
