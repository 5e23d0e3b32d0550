// The scene after the player's defeat: only the hero stays visible, the camera closes in, and then the run ends.
#pragma once

#include "client/presentation/GameShowsBase.h"
#include "platform/math/Vector3.h"

namespace battle {
class IPlayerCreatureInfo;
}
namespace platform {
class Camera;
}

namespace client {

class DeathShows final : public GameShowsBase {
public:
    // Whether the hero died because the time of a timed run was over.
    static bool HasTimeLimitEndedRun();
    // Whether the scene is dark around the fallen hero.
    static bool IsOnlyHeroShown();

    void OnInit() override;
    void OnUninit() override;

private:
    void OnPlayerDieEvent(battle::IPlayerCreatureInfo* player);
    void MoveCamera(Camera& camera, Vector3 body);

    bool handledDeathMsg_ = false;
    WeakRef<Camera> camera_; // while it shows only the hero
    uint32_t cameraDefaultCullingMask_ = 0;
};

} // namespace client
