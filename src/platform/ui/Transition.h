// A designed animation of a component's children: tracks of values over time, with labels that code hooks onto.
//
//   window->m_show->SetHook("ItemIn", Bind<&RewardView::ShowNext>(this));
//   window->m_show->Play(Bind<&RewardView::OnShown>(this));
//
// Transitions run in real time, also while the game is paused. Each label's hook runs once a pass, even if a long frame
// skips it, and all hooks run before the completion callback. The completion callback runs from the frame loop, even
// for a zero-length transition; it may close the window or replay the transition. A new Play replaces the running one,
// whose completion callback is then never called.
#pragma once

#include "platform/tween/Ease.h"
#include "platform/ui/Element.h"

#include <map>
#include <string>
#include <vector>

namespace platform::ui {

enum class TrackKind : uint8_t { Position, Size, Scale, Alpha, Rotation, Color, Visible, Text, Icon, Shake };

struct TransitionKey {
    float time = 0;
    std::array<float, 2> numbers{};
    platform::Color color;
    std::string text;
    Ease ease = Ease::OutQuad; // for the interval that ends at this key
    std::string label;
};

struct TransitionTrack {
    WeakRef<Element> target; // null: the component itself
    TrackKind kind = TrackKind::Alpha;
    bool isRelative = false; // numbers are added to the element's position at the start of the play
    std::vector<TransitionKey> keys;
    Vector2 base; // start values for relative numbers
};

class Transition final : public base::Object {
public:
    explicit Transition(std::string name) : name_(std::move(name)) {}

    const std::string& Name() const { return name_; }
    Maybe<Component> Owner() const { return owner_; }

    void Play(Action done = {}) { Play(1, 0, std::move(done)); }
    void Play(int times, float delay, Action done = {}); // -1: endless
    void PlayLoop() { Play(-1, 0); }
    void PlayReverse(Action done = {});
    // Leaves the elements at the end of the animation, or where they are. The completion callback is dropped unless
    // requested.
    void Stop(bool toEnd = true, bool runsCallbacks = false);
    void SetPaused(bool isPaused) { isPaused_ = isPaused; }
    bool IsPlaying() const { return isPlaying_; }
    float TotalDuration() const { return duration_; }
    // Applies the state at a time without playing.
    void EvaluateAt(float time);
    // Restores the elements to their state before the first play. Does nothing if it never played.
    void RecoverStateFromRestoreTargetState();

    bool HasLabel(std::string_view label) const;
    float LabelTime(std::string_view label) const; // throws if there is none, as SetHook does
    // Replaces the label's hook for all future plays.
    void SetHook(std::string_view label, Action hook);
    bool TrySetHook(std::string_view label, Action hook);
    void SetHookOnAll(std::string_view label, Action hook);
    void ClearHooks();
    // Sets the value of the key that carries the label.
    void SetValue(std::string_view label, float a, float b = 0);

    // Does nothing, because drawing is always batched.

    // Used when the transition is built from its design.
    void AddTrack(TransitionTrack track);
    void AddLabel(std::string label, float time);
    void SetDuration(float seconds) { duration_ = seconds; }
    void PlayWhenShown(int times, float delay) {
        autoTimes_ = times;
        autoDelay_ = delay;
    }

private:
    friend class Component;
    friend class Root;

    struct Label {
        std::string name;
        float time;
        int track; // -1: only a point in time
        int key;
        Action hook;
        bool isDone = false;
    };
    struct State {
        WeakRef<Element> element;
        Vector2 position;
        Vector2 size;
        Vector2 scale;
        float rotation;
        float alpha;
        bool isVisible;
        std::optional<platform::Color> color;
    };

    void Begin(int times, float delay, bool isReverse, Action done);
    void Advance(float seconds);
    void Show(float time);
    void RunHooks(float until);
    void Finish(bool runsCallbacks);
    void Remember();
    const Label* Find(std::string_view label) const;
    Label* Find(std::string_view label) { return const_cast<Label*>(std::as_const(*this).Find(label)); }

    std::string name_;
    Component* owner_ = nullptr;
    std::vector<TransitionTrack> tracks_;
    std::vector<Label> labels_;
    std::vector<State> before_;
    float duration_ = 0;
    int autoTimes_ = 0;
    float autoDelay_ = 0;

    Action done_;
    float time_ = 0;
    float delay_ = 0;
    int timesLeft_ = 0;
    uint32_t play_ = 0; // counts plays, to detect that a callback started another
    bool isReverse_ = false;
    bool isPlaying_ = false;
    bool isPaused_ = false;
};

} // namespace platform::ui
