// A visual with materials. Only the first one is used, and the last one if its shader is Outline.
#pragma once

#include "platform/render/Material.h"
#include "platform/scene/Visual.h"

#include <vector>

namespace platform {

// Settings common to all renderers.
struct RendererSettings {
    Ref<const Material> material; // JSON member "Material"; the renderer starts with a copy
    void Read(const base::Json& json, Shader usual);
};

class Renderer : public Visual {
public:
    // Returns the renderer's own materials; shared ones are replaced by copies. Never empty.
    const std::vector<Ref<Material>>& Materials();
    Material& GetMaterial() { return *Materials().front(); }
    // Null entries are ignored.
    void SetMaterials(std::vector<Ref<Material>> materials);
    void SetMaterial(Ref<Material> material) { SetMaterials({std::move(material)}); }
    // Returns the first material without copying it.
    const Material& SharedMaterial() const;

    // If set, meshes cast a shadow in the shape of their pieces.
    bool CastsShadows = false;

protected:
    // Used until the renderer has its own materials.
    virtual const Material& InitialMaterial() const = 0;
    // Returns the material of the settings, or a plain one with that shader.
    static const Material& InitialMaterial(const RendererSettings& settings, Shader usual);
    // Null if there is none.
    const Material* OutlineMaterial() const;

private:
    std::vector<Ref<Material>> materials_;
};

} // namespace platform
