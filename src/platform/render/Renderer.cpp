/*
 * Keeps a renderer's own materials and creates them as late as possible. Until some are set or
 * Materials() is called, reading falls back to the initial material without a copy.
 */
#include "platform/render/Renderer.h"

#include "base/Json.h"

namespace platform {

void RendererSettings::Read(const base::Json& json, Shader usual) {
    // Without the member, `material` stays null and InitialMaterial picks a plain one.
    if (!json.Has("Material")) return;
    auto made = base::Make<Material>();
    made->shader = usual;
    made->Read(json["Material"]);
    material = std::move(made);
}

const std::vector<Ref<Material>>& Renderer::Materials() {
    if (materials_.empty()) materials_.push_back(InitialMaterial().Clone());
    for (Ref<Material>& material : materials_)
        if (material->IsShared()) material = material->Clone();
    return materials_;
}

void Renderer::SetMaterials(std::vector<Ref<Material>> materials) {
    // The other methods dereference entries unchecked, so nulls must go here. If nothing remains,
    // the initial material applies again.
    std::erase_if(materials, [](const Ref<Material>& material) { return !material; });
    materials_ = std::move(materials);
}

const Material& Renderer::SharedMaterial() const {
    return materials_.empty() ? InitialMaterial() : *materials_.front();
}

const Material& Renderer::InitialMaterial(const RendererSettings& settings, Shader usual) {
    if (settings.material) return *settings.material;
    static const Ref<Material> lit = Material::Parse(R"({"Shader": "Lit"})", "Default");
    static const Ref<Material> unlit = Material::Parse(R"({"Shader": "Unlit"})", "Default");
    return usual == Shader::Lit ? *lit : *unlit;
}

const Material* Renderer::OutlineMaterial() const {
    // A single material is the main one, even if its shader is Outline.
    return materials_.size() > 1 && materials_.back()->shader == Shader::Outline ? materials_.back().Get() : nullptr;
}

} // namespace platform
