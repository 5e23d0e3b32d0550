// A visual with materials. Those in use are the first one, and a last one with the shader Outline.
#pragma once

#include "platform/render/Material.h"
#include "platform/scene/Visual.h"

#include <vector>

namespace platform {

// What the settings of all renderers have in common.
struct RendererSettings {
    Ref<const Material> material; // "Material": a renderer starts with a copy of it
    void Read(const base::Json& json, Shader usual);
};

class Renderer : public Visual {
public:
    // Its own instances: shared ones are replaced by copies. Never empty.
    const std::vector<Ref<Material>>& Materials();
    Material& GetMaterial() { return *Materials().front(); }
    // Null entries are left out.
    void SetMaterials(std::vector<Ref<Material>> materials);
    void SetMaterial(Ref<Material> material) { SetMaterials({std::move(material)}); }
    // The first one, without making a copy.
    const Material& SharedMaterial() const;

    // Meshes then throw a shadow in the shape of their pieces.
    bool CastsShadows = false;

protected:
    // What it is drawn with until it has materials of its own.
    virtual const Material& InitialMaterial() const = 0;
    // The settings' material, or a plain one with that shader.
    static const Material& InitialMaterial(const RendererSettings& settings, Shader usual);
    // Null without one.
    const Material* OutlineMaterial() const;

private:
    std::vector<Ref<Material>> materials_;
};

} // namespace platform
