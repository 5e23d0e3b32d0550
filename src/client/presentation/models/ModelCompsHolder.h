// The renderers of a character's model, and its blob shadow.
//
//   { "Type": "ModelCompsHolder" }        on the model's root
//
// It lists every renderer below it but those of the child "Shadow", which follows the child "Mesh/Root" on the ground.
#pragma once

#include "base/TypeInfo.h"
#include "client/Names.h"
#include "platform/render/Renderer.h"
#include "platform/scene/SceneObject.h"

#include <vector>

namespace client {

// The treatments that a renderer takes part in; they add up.
enum class RendererSupports : int32_t { CastShadow = 1, Color = 2, Outline = 4, Rim = 8, Avoid = 16 };

// One renderer with its own materials. The outline and the frozen look are built from them and lead back to them.
class RendererAttribute {
public:
    RendererAttribute(Renderer& renderer, int32_t supportsFlag);

    Renderer* GetRenderer() const { return renderer_.Get(); }
    bool Supports(RendererSupports flag) const { return (supportsFlag_ & static_cast<int32_t>(flag)) != 0; }
    const std::vector<Ref<Material>>& OwnMaterials() const { return own_; }
    // Its own, and the frozen one while that is shown. Never the outline.
    std::vector<Ref<Material>> ColouredMaterials() const;

    void SetShader(Shader shader);
    // Also restores the render queues and tints.
    void RestoreShaders();
    void SetOutline(bool isOn);
    void SetFrozen(bool isOn);

private:
    void ApplyMaterials();

    WeakRef<Renderer> renderer_;
    int32_t supportsFlag_;
    std::vector<Ref<Material>> own_;
    std::vector<Ref<Material>> defaults_; // copies of own_, as the model came
    Ref<Material> outline_;
    Ref<Material> frozen_;
};

class ModelCompsHolder final : public Behaviour {
public:
    struct Supported {
        std::string renderer; // the name of its object
        int32_t supportsFlag = -1;
        BASE_RECORD(Supported, renderer, supportsFlag)
    };
    struct Settings {
        std::vector<Supported> renderers; // those that don't support everything
        std::string shadow = "Shadow";
        std::string shadowAnchor = "Mesh/Root";
        BASE_RECORD(Settings, renderers, shadow, shadowAnchor)
    } settings;

    // Collected on first use, so accessories that are attached later are not among them.
    std::vector<RendererAttribute>& Renderers();
    // Switches them and the shadow on or off.
    void EnableRendering(bool enabled);

private:
    void OnCreate() override { Renderers(); }
    void OnLateUpdate() override;

    std::vector<RendererAttribute> renderers_;
    bool hasCollected_ = false;
    WeakRef<SceneObject> shadow_;
    WeakRef<SceneObject> shadowAnchor_;
    float shadowHeight_ = 0;
};

} // namespace client
