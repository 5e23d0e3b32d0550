/*
 * Plays one state at a time and rebuilds the pose of the nodes each frame. OnUpdate first lets the
 * controller's rules change the state, then advances the time, raises the clip events it passed,
 * and builds the pose from the state and the extra loops. Since state_ points into the controller,
 * a controller is replaced through SetController, which drops that pointer.
 */
#include "platform/scene/Animator.h"

#include "platform/assets/AssetPackage.h"
#include "platform/scene/SceneObject.h"
#include "platform/time/Time.h"

#include <algorithm>

namespace platform {

void Animator::OnCreate() {
    if (!settings.Controller && !settings.ControllerAsset.empty()) {
        settings.Controller = AssetPackage::Default().Load(settings.ControllerAsset)->As<AnimatorController>();
        if (!settings.Controller) settings.Controller = AnimatorController::MakeOpen(settings.ControllerAsset);
    }
    if (!state_) SetController(settings.Controller);
    alwaysTime_ = static_cast<float>(Owner().Id() % 97) * 0.173f; // so that the loops of a crowd aren't synchronised
}

// Resets the state, so that a pooled model isn't reused dead or running.
void Animator::OnDisable() {
    // Only a deactivated object is reset; disabling just this behaviour keeps its state and
    // parameters.
    if (Owner().IsActive()) return;
    parameters_.clear();
    triggers_.clear();
    held_.clear();
    adjusted_ = {};
    SetController(settings.Controller);
    pose_.Clear();
    pose_.Apply(0);
}

void Animator::SetBool(std::string_view name, bool value) {
    SetFloat(name, value ? 1 : 0);
    // False leaves held_ alone: FollowOpenRules must still find the name, now with the value 0, to
    // leave that state.
    if (value) held_ = name;
}

void Animator::SetController(Ref<AnimatorController> controller) {
    settings.Controller = std::move(controller);
    state_ = nullptr;
    fadeLeft_ = 0;
    if (!settings.Controller) return;
    const auto& states = settings.Controller->States;
    // With no listed states, an open controller makes up an "Idle"; any other logs it as missing
    // and no state is entered.
    if (const AnimationState* first = states.empty() ? settings.Controller->Find("Idle") : &states.front())
        Enter(*first, 0);
}

void Animator::Play(std::string_view state, float from) {
    const AnimationState* found = settings.Controller ? settings.Controller->Find(state) : nullptr;
    if (!found) return;
    fadeLeft_ = 0;
    Enter(*found, from * found->Seconds);
}

void Animator::CrossFade(std::string_view state, float seconds) {
    const Ref<AnimatorController> controller = settings.Controller;
    if (!controller || !controller->Find(state)) return;
    Play(state);
    // Play clears the fade, so the new one is set after it. It doesn't touch pose_, which still
    // holds the last update's pose.
    pose_.Snapshot();
    fadeSeconds_ = fadeLeft_ = std::max(0.0f, seconds);
}

void Animator::Enter(const AnimationState& state, float time) {
    state_ = &state;
    time_ = time;
}

float Animator::GetFloat(std::string_view name) const {
    const auto found = parameters_.find(name);
    return found == parameters_.end() ? 0 : found->second;
}

const std::string& Animator::CurrentState() const {
    static const std::string none;
    return state_ ? state_->Name : none;
}

void Animator::OnUpdate() {
    if (state_) {
        FollowRules();
        const float adjustment = IsInState(adjusted_.state) ? adjusted_.speed : 1;
        const float before = time_;
        time_ += Time::Delta() * speed_ * state_->Speed * adjustment;
        fadeLeft_ = std::max(0.0f, fadeLeft_ - Time::Delta());
        RaiseEvents(before, time_);
    }
    alwaysTime_ += Time::Delta() * speed_;
    pose_.Clear();
    // An event handler may have removed the controller, so state_ is tested again.
    if (state_) pose_.Add(Owner(), *state_, time_);
    for (const AnimationState& loop : settings.Always) pose_.Add(Owner(), loop, alwaysTime_);
    pose_.Apply(FadingShare());
}

// Bounds are exclusive: with Above 0.1, a value of 0.1 fails. A bounded rule ignores triggers, and
// one without a parameter can hold only through AtEnd.
bool Animator::Holds(const AnimationRule& rule) const {
    if (rule.AtEnd && NormalizedTime() < 1) return false;
    if (rule.Parameter.empty()) return rule.AtEnd;
    const float value = GetFloat(rule.Parameter);
    if (rule.Above || rule.Below) return (!rule.Above || value > *rule.Above) && (!rule.Below || value < *rule.Below);
    const auto trigger = triggers_.find(rule.Parameter);
    return value != 0 || (trigger != triggers_.end() && trigger->second);
}

void Animator::FollowRules() {
    for (const AnimationRule& rule : settings.Controller->Rules) {
        const bool applies = rule.From.empty() ? state_->Name != rule.To : state_->Name == rule.From;
        if (!applies || !Holds(rule)) continue;
        triggers_.erase(rule.Parameter);
        CrossFade(rule.To, 0.1f);
        return;
    }
    if (settings.Controller->IsOpen) FollowOpenRules();
}

void Animator::FollowOpenRules() {
    constexpr float Blending = 0.1f;
    // Triggers come first, even in a death state. One is used per frame, in alphabetical order.
    if (!triggers_.empty()) return CrossFade(triggers_.extract(triggers_.begin()).key(), Blending);
    if (state_->Name.find("Dead") != std::string::npos || state_->Name.find("Die") != std::string::npos) return;
    const std::string_view resting = GetFloat("Speed") > 0.01f ? "Move" : "Idle";
    if (!held_.empty()) {
        const bool isShown = IsInState(held_);
        if (GetFloat(held_) != 0) return isShown ? void() : CrossFade(held_, Blending);
        held_.clear();
        if (isShown) return CrossFade(resting, Blending);
    }
    const bool isResting = IsInState("Idle") || IsInState("Move");
    // Idle and Move follow the speed at once. Another state must reach its end first, so a looping
    // one stays until a trigger or a held parameter ends it.
    if (isResting ? !IsInState(resting) : !state_->IsLoop && NormalizedTime() >= 1) CrossFade(resting, Blending);
}

// Raises each event once per round, even if a frame is longer than the clip.
void Animator::RaiseEvents(float from, float to) {
    if (!state_ || state_->Events.empty() || state_->Seconds <= 0) return;
    const AnimationState* const playing = state_;
    const float length = playing->Seconds;
    // An event fires if its time lies in [from, to), so neighbouring frames never share one. With
    // a length of 0.5, from 0.45 and to 0.65, the rounds start at 0 and 0.5, and an event at 0.1
    // fires once, at 0.6.
    for (float round = std::floor(from / length) * length; round < to; round += length) {
        for (const ClipEvent& event : playing->Events) {
            const float at = round + event.Time;
            if (at < from || at >= to || (round > 0 && !playing->IsLoop)) continue;
            OnClipEvent.RaiseSafely(event.Function);
            // The handler changed the state, and the old one may be gone with its controller.
            if (state_ != playing) return;
        }
    }
}

} // namespace platform
