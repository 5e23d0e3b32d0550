// 60 running figures: from their hooks to the pixels of a window without a graphics card.
#include "benchmarks/Bench.h"
#include "platform/Application.h"
#include "platform/draw/Painter.h"
#include "platform/scene/Animator.h"
#include "platform/scene/Camera.h"
#include "platform/scene/Figure.h"

using namespace platform;

namespace {

// A scene whose figures all play an animation, with a list that keeps the drawing commands. The
// benchmarks use it to time the three stages separately: stepping, filling the list and painting
// it.
struct Crowd {
    Application application{{.width = bench::WindowWidth, .height = bench::WindowHeight}};
    Camera* camera;
    DrawList list;

    Crowd() {
        SceneObject& eye = SceneObject::Create("Main Camera");
        eye.GetTransform().SetPosition({0, 20, -13});
        eye.GetTransform().LookAt({0, 0, 0});
        camera = &eye.Add<Camera>();
        for (int i = 0; i < 60; i++) {
            SceneObject& object = SceneObject::Create("Figure");
            // Six columns and ten rows, 1.6 apart: x runs from -4 to 4 and z from -8 to 6.4.
            object.GetTransform().SetPosition(
                {static_cast<float>(i % 6) * 1.6f - 4, 0, static_cast<float>(i / 6) * 1.6f - 8});
            // Heroes and monsters alternate, and each figure has its own name.
            object.Add<Figure>().settings =
                Figure::Named(std::to_string(i), i % 2 ? FigureKind::Monster : FigureKind::Hero);
            auto& animator = object.Add<Animator>();
            animator.SetController(AnimatorController::MakeOpen("Any"));
            animator.Play("Move");
        }
    }
    void Draw() {
        // Without this, repeated calls would pile up the commands of earlier frames.
        list.Clear();
        Canvas canvas(list, {bench::WindowWidth, bench::WindowHeight});
        camera->Draw(canvas, {bench::WindowWidth, bench::WindowHeight});
    }
};

} // namespace

BENCH("figures_60_step_ms", "ms") {
    Crowd crowd;
    return bench::Fastest(50, [&] { crowd.application.Step(); }) * 1e3;
}

BENCH("figures_60_list_ms", "ms") {
    Crowd crowd;
    return bench::Fastest(50, [&] { crowd.Draw(); }) * 1e3;
}

BENCH("figures_60_paint_ms", "ms") {
    Crowd crowd;
    // Fills the list once beforehand, so that the rounds time nothing but painting the same
    // commands onto the same picture.
    crowd.Draw();
    const auto picture = base::Make<Picture>(bench::WindowWidth, bench::WindowHeight);
    return bench::Fastest(50, [&] { PaintOn(*picture, crowd.list); }) * 1e3;
}
