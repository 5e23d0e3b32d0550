// Covers the camera's picture with its material's "_TintColor", except for a transparent centre: blood, flashes,
// darkness. "_Scope" is the size of the centre, from 0 (none) to 1 (the whole picture); "_Smooth" is the width of its
// soft edge.
#pragma once

#include "platform/render/Renderer.h"

namespace platform {

class ScreenVeil final : public Renderer {
public:
    struct Settings : RendererSettings {
        bool isAroundObject = false; // a circle around the object, instead of an ellipse in the centre of the picture
        void Read(const base::Json& json);
    } settings;

    void Draw(Sketch& sketch) const override;
    int Order() const override { return Orders::Screen; }

private:
    const Material& InitialMaterial() const override;
};

} // namespace platform
