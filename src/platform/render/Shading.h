// Applies a material to a renderer's colours. All shaders are implemented here, on vertex colours, so the graphics card
// and the software painter give the same result.
#pragma once

#include "platform/draw/DrawList.h"
#include "platform/render/Material.h"

namespace platform {

class Shading {
public:
    explicit Shading(const Material& material);

    Color Apply(Color color = {}) const { return isNeutral_ ? color : Change(color); }
    Blend GetBlend() const { return material_.shader == Shader::Additive ? Blend::Add : Blend::Normal; }
    // Whether solids get shading and outlines.
    bool IsLit() const;

private:
    Color Change(Color color) const;

    const Material& material_;
    bool isNeutral_;
};

} // namespace platform
