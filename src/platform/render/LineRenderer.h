// A band through points of the world that always faces the eye: beams, aiming rays, paths.
#pragma once

#include "platform/render/Renderer.h"

namespace platform {

class LineRenderer final : public Renderer {
public:
    struct Settings : RendererSettings {
        float width = 0.12f;
        float dash = 0;       // the length of a dash and its gap; 0: solid. The texture offset moves them
        float jitter = 0;     // how far it zigzags, like lightning
        bool hasCore = false; // soft edges around a white middle
        void Read(const base::Json& json);
    } settings;

    std::vector<Vector3> Points; // in the world

    void Draw(Sketch& sketch) const override;
    int Order() const override { return Orders::Effects; }

private:
    const Material& InitialMaterial() const override;
};

} // namespace platform
