// A warning on the ground that fills up: a rectangle, a circle or a fan from the fill-shape table.
#pragma once

#include "client/Names.h"
#include "client/presentation/PresentationTables.h"
#include "framework/resource/EffectResource.h"

#include <optional>

namespace platform {
class Material;
}

namespace client {

class FillShapeEffect final : public Behaviour {
public:
    std::optional<FillShape> filleShape;

    void Reshape();
    void AutoFilling(float duration);
    void ResetFilling();
    // From 0, empty, to 1.
    void Fill(float value);

private:
    void OnUpdate() override;
    Material* GetMaterial() const;

    bool filling_ = false;
    float timer_ = 0;
    float duration_ = 0;
};

// The marker is full 0.1 s before the time that it is played for ends.
class FillShapeEffectResource final : public EffectResource {
public:
    // Loaded at once. An unknown id is logged, and gives an effect in the error state.
    static Ref<FillShapeEffectResource> Create(int32_t shapeID);
    // Empty for an unknown id.
    static std::string GetTemplateName(int32_t shapeID);

private:
    void OnPlay(float duration) override;
};

} // namespace client
