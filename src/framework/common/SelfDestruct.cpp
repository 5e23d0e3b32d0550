/*
 * Ends or hides scene objects after a delay. SelfDestruct compares the clock with a deadline on
 * every update, while SelfDisable schedules a delayed call to Hide. Enabling either one restarts
 * its countdown from settings, except for a SelfDisable whose Delay is 0.
 */
#include "framework/common/SelfDestruct.h"

#include "platform/time/Time.h"

namespace framework {

using platform::Time;

SelfDestruct& SelfDestruct::YiKu(platform::SceneObject& object, float delayTime, bool inactiveOnDestroy) {
    auto& self = object.GetOrAdd<SelfDestruct>();
    self.settings = {inactiveOnDestroy, delayTime};
    // Set here as well as in OnEnable, because the component may already exist and be enabled with
    // an older deadline.
    self.dieTime_ = Time::Now() + delayTime;
    return self;
}

void SelfDestruct::OnEnable() {
    dieTime_ = Time::Now() + settings.lifeTime;
}

void SelfDestruct::OnUpdate() {
    if (Time::Now() < dieTime_) return;
    if (settings.inactiveOnDestroy)
        Owner().SetActive(false);
    else
        Owner().Destroy();
}

SelfDisable& SelfDisable::Go(platform::SceneObject& object, float delay) {
    auto& self = object.GetOrAdd<SelfDisable>();
    self.settings.Delay = delay;
    self.CancelLater();
    self.CallLater(delay, base::Bind<&SelfDisable::Hide>(&self));
    return self;
}

void SelfDisable::OnEnable() {
    // A zero Delay starts nothing here, although Go schedules Hide even then.
    if (settings.Delay == 0) return;
    const base::Action hide = base::Bind<&SelfDisable::Hide>(this);
    CancelLater(hide);
    CallLater(settings.Delay, hide);
}

void ReEnable::OnStart() {
    Owner().SetActive(false);
    Owner().SetActive(true);
}

} // namespace framework
