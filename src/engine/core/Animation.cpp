/*
 * Fires the events of animation clips as time passes. The player advances its timeline and hands
 * it to the current clip, which calls the due events and records their names so that they don't
 * fire again in the same pass. Callbacks may switch clips or remove events, so two flags tell the
 * running loop to stop.
 */
#include "engine/core/Animation.h"

#include <algorithm>

namespace engine {

void Animation::AddEvent(int64_t eventName, FP time, Callback callback, base::Value param) {
    events_.push_back({eventName, time, std::move(callback), std::move(param)});
    // With length 1, events at 0.3 and 1.4 give 1 and then 1.4.
    eventMaxLength_ = Max(length, Max(eventMaxLength_, time));
}

void Animation::RemoveEvent(int64_t eventName) {
    const auto at =
        std::find_if(events_.begin(), events_.end(), [=](const Event& one) { return one.name == eventName; });
    if (at == events_.end()) return;
    events_.erase(at);
    // Erasing shifts the later events, so a running TriggerEvent must not go on with its index.
    // Due events it didn't reach can fire in the next tick.
    breakLooping_ = true;
}

void Animation::ClearEvents() {
    events_.clear();
    breakLooping_ = true;
}

bool Animation::TriggerEvent(FP elapsedTime, const AnimationPlayer& player, std::vector<int64_t>& triggered) {
    breakLooping_ = false;
    for (size_t i = 0; i < events_.size() && !player.BreakSignal(); i++) {
        const int64_t eventName = events_[i].name;
        if (events_[i].time > elapsedTime) continue;
        if (std::find(triggered.begin(), triggered.end(), eventName) != triggered.end()) continue;
        if (events_[i].callback) {
            const Event event = events_[i]; // the callback may remove it
            event.callback(event.param);
        }
        if (breakLooping_) return false;
        triggered.push_back(eventName);
    }
    return true;
}

void AnimationPlayer::AddClip(base::Ref<Animation> anim) {
    animations_.Add(anim->name, anim);
}

base::Maybe<Animation> AnimationPlayer::GetClip(const std::string& animName) const {
    const base::Ref<Animation>* const found = animations_.Find(animName);
    return found ? found->Get() : nullptr;
}

void AnimationPlayer::Play(const std::string& animName) {
    playingAnim_ = GetClip(animName).Get();
    if (!playingAnim_) return;
    clearFlag_ = true;
    // Ends a running pass of the old clip. That pass still records the name of the event that
    // called Play, which is why clearFlag_ is set too.
    breakSignal_ = true;
    triggeredEvents_.clear();
    ResetLocalTime();
}

void AnimationPlayer::Stop() {
    playingAnim_ = nullptr;
    ResetLocalTime();
    triggeredEvents_.clear();
    clearFlag_ = true;
}

void AnimationPlayer::Tick(FP deltaTime) {
    breakSignal_ = false;
    if (std::exchange(clearFlag_, false)) triggeredEvents_.clear();
    if (!playingAnim_) return;

    localTimeline_ += deltaTime * speed;
    base::Ref<Animation> clip = playingAnim_;
    if (!clip->TriggerEvent(localTimeline_, *this, triggeredEvents_)) return;
    // A callback may have started another clip.
    clip = playingAnim_;
    if (!clip) return;
    const bool isPastEvents = localTimeline_ >= clip->EventMaxLength();
    if (!triggeredEvents_.empty() && isPastEvents) {
        clearFlag_ = true;
        triggeredEvents_.clear();
    }
    // Events may lie behind the end: with length 1 and an event at 1.4, the clip plays until 1.4.
    // The length is tested as well because only AddEvent sets the event limit.
    if (!clip->isLooping && localTimeline_ >= clip->length && isPastEvents) {
        ResetLocalTime();
        playingAnim_ = nullptr;
    }
}

void AnimationPlayer::FlushEvent(FP time) {
    if (!playingAnim_) return;
    // A Play since the last tick leaves the signal set, and no event would fire. Events fired here
    // are recorded, so the next tick doesn't repeat them unless Play has asked for a clear.
    breakSignal_ = false;
    const base::Ref<Animation> clip = playingAnim_;
    clip->TriggerEvent(time * speed, *this, triggeredEvents_);
}

void AnimationPlayer::ClearEvents() {
    for (const auto& [name, clip] : animations_) clip->ClearEvents();
}

// Unlike Stop, this also drops the clips and sets the speed back to 1.
void AnimationPlayer::Reset() {
    *this = {};
}

} // namespace engine
