// A fading trail behind a moving object. It restarts whenever it is enabled.
#pragma once

#include "platform/render/Renderer.h"

namespace platform {

class TrailRenderer final : public Renderer {
public:
    struct Settings : RendererSettings {
        float width = 0.25f;
        float seconds = 0.2f;
        void Read(const base::Json& json);
    } settings;

    void Clear() { marks_.clear(); }

    void Draw(Sketch& sketch) const override;
    int Order() const override { return Orders::Effects - 1; }

private:
    struct Mark {
        Vector3 place;
        float age;
    };
    const Material& InitialMaterial() const override;
    void OnEnable() override { Clear(); }
    void OnLateUpdate() override;

    std::vector<Mark> marks_; // oldest first
};

} // namespace platform
