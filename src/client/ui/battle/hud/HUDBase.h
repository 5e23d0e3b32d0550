// An element of BattleHUDView: a component that follows an object of the scene.
#pragma once

#include "client/ui/battle/hud/WorldAnchor.h"
#include "platform/ui/Component.h"

#include <bitset>
#include <vector>

namespace client {

class HUDBase : public Object {
public:
    // An element is visible while no reason hides it.
    enum class HideReason { Presentation, Range, Preference, Speech };

    void SetEnable(bool enabled, HideReason reason);
    // In the root's coordinates.
    Rect Box() const { return Rect::Of(comp_->LocalToRoot(), comp_->Size()); }
    // False without a target.
    bool IsWithinDistance(Vector3 centerWorldPos, float sqrDistance) const;
    ui::Component& Comp() const { return *comp_; }
    bool IsEnded() const { return destroyed_; }

protected:
    // `pivot` is the point of the component, as a share of its size, that lies over the target.
    HUDBase(Ref<ui::Component> comp, Vector2 pivot);

    virtual void OnUninit() {}
    virtual void OnLateUpdate() {}
    // Called after OnLateUpdate with the places of all other creatures and of the controls above this layer, in the
    // layer's coordinates.
    virtual void KeepClearOf([[maybe_unused]] const std::vector<Rect>& bodies,
                             [[maybe_unused]] const std::vector<Rect>& controls) {}
    virtual void OnVisiabilityChanged(bool visible);

private:
    friend class BattleHUDView;

    void Init(SceneObject* target, Vector3 offset);
    void Uninit();
    void LateUpdate();
    // An element hidden by a speech bubble keeps moving, so that it can reappear beside it.
    bool IsFollowing() const { return (hiddenBy_ & ~Bit(HideReason::Speech)).none(); }
    static std::bitset<4> Bit(HideReason reason) { return 1u << static_cast<unsigned>(reason); }

    Ref<ui::Component> comp_;
    WorldAnchor anchor_;
    std::bitset<4> hiddenBy_;
    bool destroyed_ = false;
};

} // namespace client
