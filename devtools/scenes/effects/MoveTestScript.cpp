/*
 * Moves its object over the ground from the two input axes, under a frame rate that it sets for as
 * long as it lives. OnStart keeps the earlier rate and OnDestroy puts it back, since the rate
 * belongs to the whole application.
 */
#include "devtools/scenes/TestScene.h"
#include "platform/Application.h"
#include "platform/input/Input.h"
#include "platform/time/Time.h"

namespace scenes {
namespace {

class MoveTestScript final : public Behaviour {
    static constexpr int FramesPerSecond = 30;
    static constexpr float Speed = 6; // units a second

    void OnStart() override {
        before_ = Application::Current().FrameRate();
        Application::Current().SetFrameRate(FramesPerSecond);
    }
    void OnDestroy() override { Application::Current().SetFrameRate(before_); }
    void OnUpdate() override {
        const Vector3 way{Input::Axis("Horizontal"), 0, Input::Axis("Vertical")};
        // Scaling by the time step makes the speed independent of the frame rate: a full axis at
        // 30 frames a second moves 6 / 30 = 0.2 units a frame.
        GetTransform().SetPosition(GetTransform().Position() + way * (Speed * Time::Delta()));
    }

    int before_ = 0;
};

const TestScene moveTestScript{"MoveTestScript", "The arrow keys move a cube, at 30 frames a second.",
                               [] { Cube("Mover", {}).Add<MoveTestScript>(); }};

} // namespace
} // namespace scenes
