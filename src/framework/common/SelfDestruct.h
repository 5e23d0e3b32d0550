// Destroys its object after a span of game time.
//
//   SelfDestruct::YiKu(effect, 2);          destroyed, or switched off
//   SelfDisable::Go(marker, 0.5f);          switched off
#pragma once

#include "base/TypeInfo.h"
#include "platform/scene/SceneObject.h"

namespace framework {

class SelfDestruct final : public platform::Behaviour {
public:
    struct Settings {
        bool inactiveOnDestroy = false;
        float lifeTime = 0;
        BASE_RECORD(Settings, inactiveOnDestroy, lifeTime)
    } settings;

    static SelfDestruct& YiKu(platform::SceneObject& object, float delayTime, bool inactiveOnDestroy = false);

private:
    void OnEnable() override;
    void OnUpdate() override;

    double dieTime_ = 0;
};

class SelfDisable final : public platform::Behaviour {
public:
    struct Settings {
        float Delay = 0;
        BASE_RECORD(Settings, Delay)
    } settings;

    static SelfDisable& Go(platform::SceneObject& object, float delay);

private:
    void OnEnable() override;
    void Hide() { Owner().SetActive(false); }
};

// Deactivates and reactivates its object on start, so that the object's other behaviours are enabled again.
class ReEnable final : public platform::Behaviour {
    void OnStart() override;
};

} // namespace framework
