// A band through points in the world that always faces the camera: beams, aiming rays, paths.
#pragma once

#include "platform/render/Renderer.h"

namespace platform {

class LineRenderer final : public Renderer {
public:
    struct Settings : RendererSettings {
        float width = 0.12f;
        float dash = 0;       // length of each dash and gap; 0: solid. The texture offset moves the dashes
        float jitter = 0;     // amplitude of the zigzag, for lightning
        bool hasCore = false; // white core with soft edges
        void Read(const base::Json& json);
    } settings;

    std::vector<Vector3> Points; // in the world

    void Draw(Sketch& sketch) const override;
    int Order() const override { return Orders::Effects; }

private:
    const Material& InitialMaterial() const override;
};

} // namespace platform
