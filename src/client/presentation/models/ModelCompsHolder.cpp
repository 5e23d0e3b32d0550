#include "client/presentation/models/ModelCompsHolder.h"

#include "client/presentation/GameShows.h"
#include "client/presentation/LevelShows.h"

#include <algorithm>

namespace client {

namespace {

// Null outside a run.
Ref<Material> CopyOfLevelMaterial(Material* (LevelShows::*shared)() const) {
    const auto level = GameShows::Find<LevelShows>();
    const Material* material = level ? (level.Get()->*shared)() : nullptr;
    return material ? material->Clone() : nullptr;
}

} // namespace

RendererAttribute::RendererAttribute(Renderer& renderer, int32_t supportsFlag)
    : renderer_(&renderer), supportsFlag_(supportsFlag), own_(renderer.Materials()) {
    for (const Ref<Material>& material : own_) defaults_.push_back(material->Clone());
}

std::vector<Ref<Material>> RendererAttribute::ColouredMaterials() const {
    std::vector<Ref<Material>> materials = own_;
    if (frozen_) materials.push_back(frozen_);
    return materials;
}

void RendererAttribute::SetShader(Shader shader) {
    for (const Ref<Material>& material : own_) material->shader = shader;
}

void RendererAttribute::RestoreShaders() {
    for (size_t i = 0; i < own_.size(); i++) {
        own_[i]->shader = defaults_[i]->shader;
        own_[i]->renderQueue = defaults_[i]->renderQueue;
        own_[i]->values.tint = defaults_[i]->values.tint;
    }
}

void RendererAttribute::SetOutline(bool isOn) {
    outline_ = isOn ? CopyOfLevelMaterial(&LevelShows::SharedOutlineMat) : nullptr;
    ApplyMaterials();
}

void RendererAttribute::SetFrozen(bool isOn) {
    frozen_ = isOn ? CopyOfLevelMaterial(&LevelShows::SharedFrozenMat) : nullptr;
    ApplyMaterials();
}

void RendererAttribute::ApplyMaterials() {
    if (!renderer_) return;
    std::vector<Ref<Material>> materials = frozen_ ? std::vector(own_.size(), frozen_) : own_;
    if (outline_) materials.push_back(outline_);
    renderer_->SetMaterials(std::move(materials));
}

std::vector<RendererAttribute>& ModelCompsHolder::Renderers() {
    if (std::exchange(hasCollected_, true)) return renderers_;
    shadow_ = Owner().FindChild(settings.shadow).Get();
    shadowAnchor_ = Owner().FindChild(settings.shadowAnchor).Get();
    if (shadow_) shadowHeight_ = shadow_->GetTransform().LocalPosition().y;
    const std::vector<Renderer*> ofShadow = shadow_ ? shadow_->GetAll<Renderer>(true) : std::vector<Renderer*>();
    for (Renderer* renderer : Owner().GetAll<Renderer>(true)) {
        if (std::ranges::count(ofShadow, renderer) > 0) continue;
        const auto listed = std::ranges::find(settings.renderers, renderer->Owner().Name(), &Supported::renderer);
        renderers_.emplace_back(*renderer, listed == settings.renderers.end() ? -1 : listed->supportsFlag);
    }
    return renderers_;
}

void ModelCompsHolder::EnableRendering(bool enabled) {
    for (const RendererAttribute& one : Renderers())
        if (Renderer* renderer = one.GetRenderer()) renderer->SetEnabled(enabled);
    if (shadow_) shadow_->SetActive(enabled);
}

void ModelCompsHolder::OnLateUpdate() {
    if (!shadow_ || !shadowAnchor_) return;
    const Vector3 anchor = shadowAnchor_->GetTransform().Position();
    // In a battle the ground is at height 0, also under a levitating creature.
    const bool isInBattle = Owner().Tag() == "BattleActor";
    const float height = isInBattle ? shadowHeight_ : shadow_->GetTransform().Position().y;
    shadow_->GetTransform().SetPosition({anchor.x, height, anchor.z});
}

} // namespace client
