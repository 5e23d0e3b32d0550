// A marker beside the hero, in the direction that the joystick is pushed. The root doesn't create it by itself.
#pragma once

#include "client/presentation/GameShowsBase.h"
#include "framework/resource/EffectResource.h"
#include "platform/math/Vector2.h"

namespace battle {
class IPlayerCreatureInfo;
}

namespace client {

class DotShows final : public GameShowsBase {
public:
    void OnInit() override;
    void OnUninit() override;

private:
    void OnJoystickInput(Vector2 direction);

    WeakRef<battle::IPlayerCreatureInfo> player_;
    Ref<EffectResource> dot_;
};

} // namespace client
