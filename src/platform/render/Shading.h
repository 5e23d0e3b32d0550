// What a material does to the colours of its renderer. Every shader is implemented here, on vertex colours, so the
// graphics card and the software painter show the same.
#pragma once

#include "platform/draw/DrawList.h"
#include "platform/render/Material.h"

namespace platform {

class Shading {
public:
    explicit Shading(const Material& material);

    Color Apply(Color color = {}) const { return isNeutral_ ? color : Change(color); }
    Blend GetBlend() const { return material_.shader == Shader::Additive ? Blend::Add : Blend::Normal; }
    // Solids are shaded and outlined.
    bool IsLit() const;

private:
    Color Change(Color color) const;

    const Material& material_;
    bool isNeutral_;
};

} // namespace platform
