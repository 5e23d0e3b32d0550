// A picture or a stamp in the world, optionally shown only in part.
#pragma once

#include "platform/draw/Picture.h"
#include "platform/render/Facing.h"
#include "platform/render/Renderer.h"
#include "platform/render/Stamp.h"

#include <optional>

namespace platform {

class SpriteRenderer final : public Renderer {
public:
    struct Settings : RendererSettings {
        std::optional<Stamp> stamp; // shown if there is no picture
        Vector2 size{1, 1};         // a picture is fitted into it
        Facing facing = Facing::Camera;
        int order = Orders::Effects;
        float thickness = 0.25f; // of a Ring, as a fraction of its radius
        void Read(const base::Json& json);
    } settings;

    Sprite Image;
    float FillAmount = 1; // visible fraction, clockwise from the top

    void Draw(Sketch& sketch) const override;
    int Order() const override { return settings.order; }

private:
    const Material& InitialMaterial() const override;
};

} // namespace platform
