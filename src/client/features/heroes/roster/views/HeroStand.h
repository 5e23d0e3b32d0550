// A hero who stands in a window with weapon and skin, and turns under a finger. ModelLoadController shows one hero at a
// time, so after another window has shown one, call Show again: a hero who is still there is only placed.
//
//   stand_.Show(*hero, hero->CurrentSkinID, [this] { stand_.TakeStance(true); });
#pragma once

#include "client/presentation/models/ModelData.h"
#include "client/ui/common/HostedModel.h"

namespace client {

class HeroData;

class HeroStand {
public:
    // Once. The graph's custom data "scale=" multiplies the hero's own scale.
    void Init(platform::ui::Graph* graph, platform::ui::Element* touchPad,
              ModelAnimatorType animator = ModelAnimatorType::NormalUI);

    // `onLoaded` runs after a load, not for a hero who is already there. Outside the hall nothing is shown.
    void Show(const HeroData& hero, int32_t skinID, Action onLoaded = {});
    // Any player's hero. Without a weapon the id is 0.
    void Show(int32_t heroID, int32_t skinID, int32_t weaponID, int32_t weaponMorphLv, Action onLoaded = {});
    // From the next Show on, on top of the other scales.
    void SetZoom(float zoom) { zoom_ = zoom; }
    void TakeStance(bool holdsWeapon);
    void SetVisible(bool isVisible);
    // Lights the hero up for a moment.
    void Flash();
    // Takes the hero out of the window.
    void Clear();

private:
    void Place(int32_t heroScale);
    // The hero that this stand shows; null while another window has the model.
    Maybe<HeroModelData> Model() const;

    Maybe<platform::ui::Graph> graph_;
    ModelAnimatorType animator_ = ModelAnimatorType::NormalUI;
    float zoom_ = 1;
    WeakRef<ModelData> shown_;
    HostedObject host_;
};

} // namespace client
