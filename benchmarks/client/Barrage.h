// The load of the heaviest room besides its creatures: 150 projectiles, 1,000 particles and 10 ground warnings.
#pragma once

#include "platform/render/GroundMarker.h"
#include "platform/scene/Template.h"
#include "platform/time/Time.h"

namespace bench {

class Barrage final : public platform::Behaviour {
    static constexpr const char* Shot = R"({"Behaviours": [
        {"Type": "SpriteRenderer", "Stamp": "Ball", "Size": 0.45, "Material": {"_BaseColor": "#FF7060"}},
        {"Type": "TrailRenderer", "Width": 0.3, "Seconds": 0.15, "Material": {"_BaseColor": "#FFC080C0"}}]})";
    // About 20 particles alive per emitter.
    static constexpr const char* Sparks = R"({"Behaviours": [{"Type": "Particles", "Stamp": "Star", "IsLooping": true,
        "Rate": [40], "Lifetime": [0.5], "Speed": [1, 3], "Size": 0.16, "Spin": [-200, 200]}]})";
    static constexpr const char* Embers = R"({"Behaviours": [{"Type": "Particles", "Stamp": "Glow", "IsLooping": true,
        "Rate": [40], "Lifetime": [0.5], "Speed": [1, 3], "Size": 0.25, "IsAdditive": true}]})";
    static constexpr const char* Warning =
        R"({"Scale": 2, "Behaviours": [{"Type": "GroundMarker", "Material": {"_BaseColor": "#FF4A3C"}}]})";

    // Spread evenly over a room of 10 by 18 units around the object.
    static platform::Vector3 Place(float number) {
        return {std::fmod(number * 0.618f, 1.0f) * 10 - 5, 0, std::fmod(number * 0.2549f, 1.0f) * 18 - 9};
    }

    std::vector<platform::SceneObject*> Scatter(const char* text, int count) {
        const auto model = platform::Template::Parse(text, "Barrage");
        std::vector<platform::SceneObject*> made;
        for (int i = 0; i < count; i++) {
            made.push_back(&model->Instantiate(&Owner()));
            made.back()->GetTransform().SetLocalPosition(Place(static_cast<float>(Owner().ChildCount())));
        }
        return made;
    }

    void OnStart() override {
        shots_ = Scatter(Shot, 150);
        Scatter(Sparks, 25);
        Scatter(Embers, 25);
        warnings_ = Scatter(Warning, 10);
    }

    void OnUpdate() override {
        time_ += platform::Time::Delta();
        float number = 0;
        for (platform::SceneObject* shot : shots_) {
            const float angle = time_ * 4 + ++number;
            shot->GetTransform().SetLocalPosition(Place(number) +
                                                  platform::Vector3{std::sin(angle) * 2, 1, std::cos(angle) * 2});
        }
        for (platform::SceneObject* warning : warnings_)
            warning->Get<platform::GroundMarker>()->GetMaterial().SetFloat("_Scan",
                                                                           std::fmod(time_ + ++number * 0.1f, 1.0f));
    }

    std::vector<platform::SceneObject*> shots_; // children
    std::vector<platform::SceneObject*> warnings_;
    float time_ = 0;
};

} // namespace bench
