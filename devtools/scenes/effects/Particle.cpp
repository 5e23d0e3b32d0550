/*
 * Shows a particle system at a moment chosen with a slider. The system is built while the
 * behaviour is constructed, and from then on only Simulate moves it.
 */
#include "devtools/scenes/TestScene.h"
#include "platform/scene/Particles.h"
#include "platform/time/TimeScale.h"

#include <imgui/imgui.h>

namespace scenes {
namespace {

// Pauses the time, so that the particles stay in the state selected by the slider.
class Particle final : public Behaviour {
    void OnStart() override {
        // Nothing in this class lifts the pause; the stage resets the time scale before it builds
        // another scene.
        TimeScale::SetPaused("Particle", true);
        ps_.Simulate(t_);
    }
    void OnGui() override {
        const ScenePanel panel;
        ImGui::SetNextItemWidth(200);
        // The slider returns true only when its value has changed, so an untouched slider costs no
        // simulation.
        if (ImGui::SliderFloat("##time", &t_, 0, ps_.settings.Duration)) ps_.Simulate(t_);
    }

    // Static, because it runs as the initializer of a member. Playing on awake is off, so that the
    // system does not start by itself.
    static Particles& MakeFountain() {
        Particles& fountain = SceneObject::Create("Particles").Add<Particles>();
        fountain.settings.Duration = 3;
        fountain.settings.PlayOnAwake = false;
        fountain.settings.Rate = {60};
        fountain.settings.Lifetime = {1, 1.6f};
        fountain.settings.Speed = {3, 5};
        fountain.settings.Spread = 25;
        fountain.settings.Gravity = 4;
        return fountain;
    }

    float t_ = 1.5f;
    Particles& ps_ = MakeFountain();
};

const TestScene particle{"Particle", "Moves particles to any time since their start.", [] {
                             LookFrom({0, 4, -14});
                             SceneObject::Create("Test").Add<Particle>();
                         }};

} // namespace
} // namespace scenes
