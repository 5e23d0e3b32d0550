// Plays the states of a controller and animates the nodes below its object.
//
//   animator.Play("Attack_01");
//   animator.OnClipEvent.Add(Bind<&Doll::OnStep>(this));
//   if (animator.IsInState("Idle")) ...
//
// Without a controller, or for an unknown state, calls do nothing. Disabling its object resets it to the first state.
#pragma once

#include "base/Multicast.h"
#include "platform/scene/AnimatorController.h"
#include "platform/scene/Behaviour.h"
#include "platform/scene/Pose.h"

#include <map>
#include <string>
#include <string_view>

namespace platform {

class Animator final : public Behaviour {
public:
    struct Settings {
        Ref<AnimatorController> Controller;
        std::string ControllerAsset;        // asset location, used if Controller is null
        std::vector<AnimationState> Always; // loops that play on top of any state, such as wings or a pendulum
        BASE_RECORD(Settings, Controller, ControllerAsset, Always)
    } settings;

    void SetController(Ref<AnimatorController> controller);
    Maybe<AnimatorController> Controller() const { return settings.Controller; }

    // `from` is the start position as a fraction of the state's length. Playing the current state again restarts it.
    void Play(std::string_view state, float from = 0);
    void CrossFade(std::string_view state, float seconds);

    void SetFloat(std::string_view name, float value) { parameters_[std::string(name)] = value; }
    void SetInt(std::string_view name, int value) { SetFloat(name, static_cast<float>(value)); }
    void SetBool(std::string_view name, bool value);
    void SetTrigger(std::string_view name) { triggers_[std::string(name)] = true; }
    float GetFloat(std::string_view name) const;

    void SetSpeed(float speed) { speed_ = speed; }
    float Speed() const { return speed_; }
    // Speed factor of one state, on top of its own. Only the last call is kept.
    void SetStateSpeed(std::string_view state, float speed) { adjusted_ = {std::string(state), speed}; }

    // Empty if there is no controller.
    const std::string& CurrentState() const;
    bool IsInState(std::string_view state) const { return state_ && state_->Name == state; }
    float StateSeconds() const { return state_ ? state_->Seconds : 0; }
    // Time since the state began, in multiples of its length: 1 and more after its end.
    float NormalizedTime() const { return state_ && state_->Seconds > 0 ? time_ / state_->Seconds : 0; }
    // The previous state, and its remaining weight from 1 to 0.
    float FadingShare() const { return fadeSeconds_ > 0 ? fadeLeft_ / fadeSeconds_ : 0; }

    // Raised for the events of clips, such as "Step".
    base::Multicast<std::string_view> OnClipEvent;

private:
    void OnCreate() override;
    void OnDisable() override;
    void OnUpdate() override;
    void Enter(const AnimationState& state, float time);
    bool Holds(const AnimationRule& rule) const;
    void FollowRules();
    void FollowOpenRules();
    void RaiseEvents(float from, float to);

    const AnimationState* state_ = nullptr; // owned by the controller
    Pose pose_;
    std::string held_; // the last parameter that was set to true, until it is reset
    float time_ = 0;
    float alwaysTime_ = 0;
    float speed_ = 1;
    float fadeSeconds_ = 0;
    float fadeLeft_ = 0;
    std::map<std::string, float, std::less<>> parameters_;
    std::map<std::string, bool, std::less<>> triggers_;
    struct {
        std::string state;
        float speed = 1;
    } adjusted_;
};

} // namespace platform
