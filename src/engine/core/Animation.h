// The timing of animation clips: the presentation plays them, the battle only needs to know when they reach a hit or a
// cast, in the same logic frame everywhere.
//
//   auto clip = base::Make<Animation>("Attack1", length);
//   clip->AddEvent(key, 0.3, Bind<&Skill::OnFrame>(skill), frame);
//   animator->player.AddClip(clip);
//   animator->player.Play("Attack1");
#pragma once

#include "base/Delegate.h"
#include "base/OrderedMap.h"
#include "base/Value.h"
#include "engine/core/Component.h"

#include <string>
#include <vector>

namespace engine {

class AnimationPlayer;

class Animation final : public Identified {
public:
    using Callback = base::Delegate<void(const base::Value& param)>;

    const std::string name;
    const FP length;
    bool isLooping = false;

    Animation(std::string name, FP length) : name(std::move(name)), length(length) {}

    // The latest moment at which anything happens.
    FP EventMaxLength() const { return eventMaxLength_; }
    // Of events with one name, a pass fires the first that is due.
    void AddEvent(int64_t eventName, FP time, Callback callback, base::Value param = {});
    void RemoveEvent(int64_t eventName);
    void ClearEvents();

private:
    friend class AnimationPlayer;
    struct Event {
        int64_t name;
        FP time;
        Callback callback;
        base::Value param;
    };

    // Fires what is due and hasn't fired. False when an event changed the events.
    bool TriggerEvent(FP elapsedTime, const AnimationPlayer& player, std::vector<int64_t>& triggered);

    FP eventMaxLength_;
    std::vector<Event> events_;
    bool breakLooping_ = false;
};

class AnimationPlayer {
public:
    FP speed = 1;

    // A second clip of one name throws ArgumentException.
    void AddClip(base::Ref<Animation> anim);
    void RemoveClip(const std::string& animName) { animations_.Remove(animName); }
    base::Maybe<Animation> GetClip(const std::string& animName) const;

    // From the start, also when it plays already. A clip that isn't there stops what plays.
    void Play(const std::string& animName);
    void Stop();
    bool IsPlaying() const { return playingAnim_ != nullptr; }
    bool IsPlaying(const std::string& animName) const { return playingAnim_ && playingAnim_->name == animName; }
    Animation* PlayingAnim() const { return playingAnim_; }
    // Unlike Play, these leave what has fired as it is.
    void SetPlayingAnim(Animation* anim) { playingAnim_ = anim; }
    FP LocalTimeline() const { return localTimeline_; }
    void SetLocalTimeline(FP time) { localTimeline_ = time; }
    // Set by an event, it ends the pass that is running.
    bool BreakSignal() const { return breakSignal_; }
    void SetBreakSignal(bool isSet) { breakSignal_ = isSet; }
    void ResetLocalTime() { localTimeline_ = 0; }

    void Tick(FP deltaTime);
    // Fires what is due up to a time of the clip, and stays where it is.
    void FlushEvent(FP time);
    void ClearEvents();
    void Reset();

private:
    base::OrderedMap<std::string, base::Ref<Animation>> animations_;
    std::vector<int64_t> triggeredEvents_;
    base::Ref<Animation> playingAnim_;
    FP localTimeline_;
    bool clearFlag_ = false; // a pass that was broken off may still have noted events
    bool breakSignal_ = false;
};

class Animator final : public Component {
public:
    AnimationPlayer player;

    void OnTick(FP deltaTime) override { player.Tick(deltaTime); }
};

} // namespace engine
