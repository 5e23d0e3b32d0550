// The warning ray: shows where an attack will go, up to the first enemy or wall.
#pragma once

#include "client/Names.h"
#include "framework/resource/EffectResource.h"

namespace battle {
enum class CharacterGroup : int32_t;
}
namespace platform {
class LineRenderer;
}

namespace client {

class LineEffectResource final : public EffectResource {
public:
    // Loaded and hidden. It passes through the creatures of `selfGroup`.
    static Ref<LineEffectResource> Create(battle::CharacterGroup selfGroup);

    // Does nothing while the ray is shown.
    void ShowRay(Vector3 center, Vector3 forward);
    void UpdateRay(Vector3 center, Vector3 forward);
    // With the highlight it flashes white and fades.
    void HideRay(bool withHighlight);
    bool IsShown() const { return isShown_; }

private:
    void OnUpdate() override;
    void UpdateLine();
    void SetLook(float whiteness, float opacity);

    battle::CharacterGroup selfGroup_{};
    WeakRef<LineRenderer> lineRenderer_;
    Vector3 center_;
    Vector3 forward_;
    bool isShown_ = false;
};

} // namespace client
