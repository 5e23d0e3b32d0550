// The buttons of the idle screen, and the scene in which the team walks along and meets an event.
#pragma once

#include "base/Subscription.h"
#include "client/ui/common/HostedModel.h"
#include "ui/AfkSystem.h"

namespace platform::ui::AfkSystem {

class UI_BtnGainReward : public UI_BtnGainRewardBase {
public:
    void Refresh();
    void OnHide() { countdown_ = {}; }

private:
    base::Subscription countdown_;
};

class UI_BtnAccelerate : public UI_BtnAccelerateBase {
public:
    void Refresh();
};

class UI_AnimCom : public UI_AnimComBase {
public:
    void OnBind();
    void OnUnBind() { effect_.Clear(); }
    // The first time, the event arrives; later it is already there.
    void Refresh(bool firstTime);

private:
    void RefreshList();
    void TriggerAFKEvent();
    void SetAllAnimLoop();
    void EventSetAnimRoleStatus();

    client::HostedEffect effect_;
};

// "12.5", of a fraction.
std::string PercentText(double rate);
std::string SignedPercentText(double rate); // "+5.5" for more
// The bonuses of privileges and of the team.
void RefreshRateTips(UI_RateTips& tips);
// How far the player has come in the row of events.
void RefreshEventTip(UI_ComAFKEventTip& tip);

} // namespace platform::ui::AfkSystem
