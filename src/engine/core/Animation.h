// The timing of animation clips. The presentation plays the clips; the battle only needs the times of hits and casts,
// in the same logic frame on every machine.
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

    // The time of the last event, at least the clip's length.
    FP EventMaxLength() const { return eventMaxLength_; }
    // If several events share a name, only the first that is due fires in each pass.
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

    // Fires the events that are due and haven't fired. Returns false if a callback removed events.
    bool TriggerEvent(FP elapsedTime, const AnimationPlayer& player, std::vector<int64_t>& triggered);

    FP eventMaxLength_;
    std::vector<Event> events_;
    bool breakLooping_ = false;
};

class AnimationPlayer {
public:
    FP speed = 1;

    // Throws ArgumentException if there is a clip with this name.
    void AddClip(base::Ref<Animation> anim);
    void RemoveClip(const std::string& animName) { animations_.Remove(animName); }
    base::Maybe<Animation> GetClip(const std::string& animName) const;

    // Starts from the beginning, even if the clip is playing. An unknown name stops the current clip.
    void Play(const std::string& animName);
    void Stop();
    bool IsPlaying() const { return playingAnim_ != nullptr; }
    bool IsPlaying(const std::string& animName) const { return playingAnim_ && playingAnim_->name == animName; }
    FP LocalTimeline() const { return localTimeline_; }
    // Set while the clip changes: its remaining events are skipped.
    bool BreakSignal() const { return breakSignal_; }
    void ResetLocalTime() { localTimeline_ = 0; }

    void Tick(FP deltaTime);
    // Fires the events that are due at a time of the clip, without changing the play position.
    void FlushEvent(FP time);
    void ClearEvents();
    void Reset();

private:
    base::OrderedMap<std::string, base::Ref<Animation>> animations_;
    std::vector<int64_t> triggeredEvents_;
    base::Ref<Animation> playingAnim_;
    FP localTimeline_;
    bool clearFlag_ = false; // clears the record of fired events in the next tick; an aborted pass may have added some
    bool breakSignal_ = false;
};

class Animator final : public Component {
public:
    AnimationPlayer player;

    void OnTick(FP deltaTime) override { player.Tick(deltaTime); }
};

} // namespace engine
