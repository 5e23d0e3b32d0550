// The local player's rage gauge: a ring on the ground that follows the hero.
#pragma once

#include "client/presentation/GameShowsBase.h"
#include "framework/resource/EffectResource.h"

namespace battle {
class IPlayerCreatureInfo;
}

namespace client {

// On the gauge effect, which has the children "Canvas/Fill" and "Canvas/Sparkle".
class RageBar final : public Behaviour {
public:
    void SetRatio(float ratio);
};

class RageShows final : public GameShowsBase {
public:
    void OnInit() override;
    void OnUninit() override;

private:
    void OnPlayerReady(battle::IPlayerCreatureInfo* player);
    void UpdateRage();
    void UpdateShowing();
    void LateUpdate();

    WeakRef<battle::IPlayerCreatureInfo> player_;
    Ref<EffectResource> rageBarEf_; // null after the player's death
};

} // namespace client
