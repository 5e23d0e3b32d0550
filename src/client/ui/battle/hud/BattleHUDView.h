// The layer of all elements that follow objects of the battle scene: state bars, drop titles and the rift prompt.
//
//   bar_ = BattleHUDView::AddHud<HUDMonsterState>(anchor, {0, 0.4f, 0});
//   BattleHUDView::Remove(bar_);
//
// The static operations do nothing while the view has no window.
#pragma once

#include "client/ui/battle/hud/HUDBase.h"
#include "client/ui/common/FGUIBase.h"

#include <optional>
#include <vector>

namespace client {

class BattleHUDView final : public FGUIBase {
public:
    static void Show();
    static Maybe<BattleHUDView> Instance() { return instance_.Get(); }

    // Returns null without the view.
    template <std::derived_from<HUDBase> T>
    static Ref<T> AddHud(SceneObject* followTarget, Vector3 offset) {
        if (!instance_) return nullptr;
        const Ref<T> hud = Make<T>();
        instance_->Add(*hud, followTarget, offset);
        return hud;
    }
    static void Remove(HUDBase* hud);
    static void Clear();
    // Hides every element that is `distance` or farther from the centre, until CancelRange.
    static void SetRange(SceneObject* center, float distance);
    static void CancelRange();
    // Hides the state bars that would cover a speech bubble, until EndSpeech. `bubble` is in the root's coordinates.
    static void SetSpeech(const Rect& bubble);
    static void EndSpeech();
    // Reports where a creature stands in this frame, so that the player's own bars keep clear of it.
    static void AddBody(Vector3 feet, float height, float radius);
    // Reports a control that hides what lies below it in this frame, so that the player's own bars keep clear of it.
    static void AddControl(const ui::Element& control);

    // Runs once a frame, after the scene and the camera have moved.
    void LateUpdate();
    bool OnEscapeButtonDown() override { return true; }

private:
    void OnBind(ui::Component& pane) override;
    void OnUnbind() override;
    void OnShow() override;
    void Add(HUDBase& hud, SceneObject* followTarget, Vector3 offset);
    void OnEnableBattleHUD(bool enabled);
    void OnHideStateBarChanged();

    static inline WeakRef<BattleHUDView> instance_;
    Maybe<ui::Component> main_;
    std::vector<Ref<HUDBase>> huds_;
    WorldAnchor center_; // without a target while there is no range
    float sqrDistance_ = 0;
    std::optional<Rect> speech_;
    std::vector<Rect> bodies_; // of this frame, in the layer's coordinates
    std::vector<Rect> controls_;
};

} // namespace client
