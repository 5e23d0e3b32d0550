/*
 * Plays keyed tracks on elements and calls hooks at labelled times. Begin records the start
 * values, shows the first state and enters the transition in Root's list; Advance then moves the
 * time on, applies it with Show and calls the due hooks with RunHooks, until Finish ends the play
 * and calls the completion callback. Hooks and callbacks may start or stop this same transition,
 * so play_ changes with each start and finish, and code that has just called a hook compares it
 * before touching the state again.
 */
#include "platform/ui/Transition.h"

#include "base/EngineLog.h"
#include "base/Exceptions.h"
#include "base/Text.h"
#include "platform/ui/Component.h"
#include "platform/ui/FrameDrawing.h"
#include "platform/ui/Gears.h"
#include "platform/ui/Root.h"

#include <algorithm>
#include <cmath>

namespace platform::ui {

namespace {

// Logs an exception instead of passing it on, so a failing hook neither keeps later hooks from
// running nor interrupts Advance or Finish.
void CallSafely(const Action& call, const std::string& name) {
    if (!call) return;
    try {
        call();
    } catch (...) {
        base::EngineLog::CurrentException("A callback of the transition " + name);
    }
}

} // namespace

void Transition::AddTrack(TransitionTrack track) {
    const int index = static_cast<int>(tracks_.size());
    for (size_t i = 0; i < track.keys.size(); i++) {
        duration_ = std::max(duration_, track.keys[i].time);
        // The label stores the indices of its track and key, through which SetValue finds the
        // numbers to change. Tracks must therefore keep their order once added.
        if (!track.keys[i].label.empty())
            labels_.push_back({track.keys[i].label, track.keys[i].time, index, static_cast<int>(i), {}});
    }
    tracks_.push_back(std::move(track));
    // RunHooks stops at the first label that isn't due, so labels must be sorted by time. The
    // stable sort keeps labels with equal times in the order they were added.
    std::stable_sort(labels_.begin(), labels_.end(), [](const Label& a, const Label& b) { return a.time < b.time; });
}

void Transition::AddLabel(std::string label, float time) {
    labels_.push_back({std::move(label), time, -1, 0, {}});
    std::stable_sort(labels_.begin(), labels_.end(), [](const Label& a, const Label& b) { return a.time < b.time; });
}

void Transition::Play(int times, float delay, Action done) {
    Begin(times, delay, false, std::move(done));
}

void Transition::PlayReverse(Action done) {
    Begin(1, 0, true, std::move(done));
}

void Transition::Begin(int times, float delay, bool isReverse, Action done) {
    // A replay during a running play keeps the old start values. Taking them anew would add
    // relative numbers to a position that is already animated.
    if (!isPlaying_) Remember();
    play_++;
    done_ = std::move(done);
    time_ = 0;
    delay_ = delay;
    // Zero counts as one pass. A negative number never reaches zero in Advance and so repeats
    // endlessly.
    timesLeft_ = times == 0 ? 1 : times;
    isReverse_ = isReverse;
    isPaused_ = false;
    for (Label& label : labels_) label.isDone = false;
    if (!isPlaying_) {
        isPlaying_ = true;
        auto& running = Root::Inst().transitions_; // a transition that was just stopped may still be in the list
        if (std::ranges::none_of(running, [this](const auto& one) { return one.Get() == this; }))
            running.emplace_back(this);
    }
    // The first state is applied at once, even if a delay follows.
    Show(isReverse ? duration_ : 0);
}

void Transition::Advance(float seconds) {
    if (!isPlaying_ || isPaused_) return;
    if (delay_ > 0) {
        delay_ -= seconds;
        if (delay_ > 0) return;
        // The part of the frame beyond the delay counts as playing time: with 0.1 s of delay left
        // and a frame of 0.25 s, the animation advances by 0.15 s.
        seconds = -delay_;
        delay_ = 0;
    }
    time_ += seconds;
    const uint32_t play = play_;
    // One round per pass, so a long frame can complete several. With a duration of 1, three passes
    // left and time_ at 2.5, two passes end with all their hooks, and the third is shown at 0.5.
    while (true) {
        const float reached = std::min(time_, duration_);
        Show(isReverse_ ? duration_ - reached : reached);
        // Labels may come after the last key, so the end runs all of them.
        RunHooks(time_ >= duration_ ? std::numeric_limits<float>::infinity() : time_);
        // A hook has started or ended a play, so time_ and timesLeft_ no longer belong to this
        // one.
        if (play != play_) return;
        if (time_ < duration_) return;
        if (timesLeft_ > 0 && --timesLeft_ == 0) return Finish(true);
        for (Label& label : labels_) label.isDone = false;
        time_ -= duration_;
        // An endless transition skips the passes missed in a long frame.
        if (duration_ <= 0 || (timesLeft_ < 0 && time_ >= duration_)) {
            time_ = 0;
            return;
        }
    }
}

void Transition::RunHooks(float until) {
    const uint32_t play = play_;
    for (size_t i = 0; i < labels_.size(); i++) {
        // In reverse, the labels are walked from the last to the first and their times mirrored:
        // with a duration of 1, a label at 0.2 is due at 0.8.
        Label& label = labels_[isReverse_ ? labels_.size() - 1 - i : i];
        if (label.isDone) continue;
        if ((isReverse_ ? duration_ - label.time : label.time) > until) return;
        // Marked before the call, because the hook may start a new play, which resets the marks.
        // The hook is called through a copy, so that it can replace itself with SetHook while
        // running.
        label.isDone = true;
        CallSafely(Action(label.hook), name_);
        if (play != play_) return;
    }
}

void Transition::Finish(bool runsCallbacks) {
    isPlaying_ = false;
    play_++;
    // The state is cleared before the call, so that the callback can start a new play with its own
    // callback, which nothing here overwrites afterwards.
    const Action done = std::exchange(done_, nullptr);
    if (runsCallbacks) CallSafely(done, name_);
}

void Transition::Stop(bool toEnd, bool runsCallbacks) {
    if (!isPlaying_) return;
    // Hooks and the callback may release the last other reference to this transition.
    const Ref<Transition> keep(this);
    if (toEnd) Show(isReverse_ ? 0 : duration_);
    if (runsCallbacks) {
        const uint32_t play = play_;
        RunHooks(std::numeric_limits<float>::infinity());
        // A hook has replaced or ended the play; finishing now would end the new one.
        if (play != play_) return;
    }
    Finish(runsCallbacks);
}

void Transition::EvaluateAt(float time) {
    if (!isPlaying_) Remember();
    Show(std::clamp(time, 0.0f, duration_));
}

// Updates the base of relative tracks at each call, but keeps the first recorded state of an
// element, also when several tracks share it. RecoverStateFromRestoreTargetState thus goes back to
// before the first play, not the latest.
void Transition::Remember() {
    for (TransitionTrack& track : tracks_) {
        Element* element = track.target ? track.target.Get() : owner_;
        if (!element) continue;
        if (track.kind == TrackKind::Size)
            track.base = element->Size();
        else
            track.base = element->Position();
        const auto known =
            std::find_if(before_.begin(), before_.end(), [&](const State& s) { return s.element == element; });
        if (known != before_.end()) continue;
        before_.push_back({element, element->Position(), element->Size(), element->Scale(), element->Rotation(),
                           element->Alpha(), element->IsVisible(), element->Color()});
    }
}

void Transition::RecoverStateFromRestoreTargetState() {
    // Emptying the list makes the next play record new states. A running play isn't stopped and
    // would overwrite the restored values in its next Advance.
    for (const State& state : std::exchange(before_, {})) {
        const Ref<Element> element = state.element.Lock();
        if (!element || element->IsDisposed()) continue;
        element->SetSize(state.size);
        element->SetPosition(state.position);
        element->SetScale(state.scale);
        element->SetRotation(state.rotation);
        element->SetAlpha(state.alpha);
        element->SetVisible(state.isVisible);
        if (state.color) element->SetColor(*state.color);
    }
}

void Transition::Show(float time) {
    for (const TransitionTrack& track : tracks_) {
        const Ref<Element> element = track.target ? track.target.Lock() : Ref<Element>(owner_);
        if (!element || track.keys.empty()) continue;
        // Keys must be in ascending order of time. Before the first key and after the last, from
        // and to are the same key, so length is 0 and share 1. With keys at 0 and 2, a time of 0.5
        // gives 0.25 before easing.
        size_t next = 0;
        while (next < track.keys.size() && track.keys[next].time <= time) next++;
        const TransitionKey& to = track.keys[std::min(next, track.keys.size() - 1)];
        const TransitionKey& from = track.keys[next == 0 ? 0 : next - 1];
        const float length = to.time - from.time;
        const float share = length > 0 ? Eased(to.ease, (time - from.time) / length) : 1;
        Vector2 value = Vector2::Lerp({from.numbers[0], from.numbers[1]}, {to.numbers[0], to.numbers[1]}, share);

        // Animated values must not be stored as the page's values.
        ui::Gears* gears = element->gears_.get();
        const bool wasApplying = gears && std::exchange(gears->isApplying_, true);
        switch (track.kind) {
        case TrackKind::Position: element->SetPosition(track.isRelative ? track.base + value : value); break;
        case TrackKind::Size: element->SetSize(track.isRelative ? track.base + value : value); break;
        case TrackKind::Scale: element->SetScale(value); break;
        case TrackKind::Alpha: element->SetAlpha(value.x); break;
        case TrackKind::Rotation: element->SetRotation(value.x); break;
        case TrackKind::Color: element->SetColor(platform::Color::Lerp(from.color, to.color, share)); break;
        // Visibility, text and icon can't be blended, so they change when their key's time is
        // reached.
        case TrackKind::Visible: element->SetVisible(from.numbers[0] != 0); break;
        case TrackKind::Text: element->SetText(from.text); break;
        case TrackKind::Icon: element->SetIcon(from.text); break;
        case TrackKind::Shake:
            // The value is the amplitude: 5 moves the element by up to 5 along each axis around
            // its base, and 0 puts it back there.
            element->SetPosition(track.base + Vector2{std::sin(time * 71), std::cos(time * 83)} * value.x);
            break;
        }
        if (gears) gears->isApplying_ = wasApplying;
        if (timesLeft_ < 0) FrameDrawing::SetFloating(*element);
    }
}

// If several labels share a name, this finds the earliest, so SetHook changes that one alone,
// while SetHookOnAll and SetValue reach all of them.
const Transition::Label* Transition::Find(std::string_view label) const {
    for (const Label& one : labels_)
        if (one.name == label) return &one;
    return nullptr;
}

bool Transition::HasLabel(std::string_view label) const {
    return Find(label) != nullptr;
}

float Transition::LabelTime(std::string_view label) const {
    if (const Label* found = Find(label)) return found->time;
    throw base::ArgumentException("label not exists");
}

void Transition::SetHook(std::string_view label, Action hook) {
    if (!TrySetHook(label, std::move(hook))) throw base::ArgumentException("label not exists");
}

bool Transition::TrySetHook(std::string_view label, Action hook) {
    Label* found = Find(label);
    if (found) found->hook = std::move(hook);
    return found != nullptr;
}

void Transition::SetHookOnAll(std::string_view label, Action hook) {
    if (!HasLabel(label)) return base::EngineLog::Error(base::Format("一个label:{0}都没有找到", label));
    for (Label& one : labels_)
        if (one.name == label) one.hook = hook;
}

void Transition::ClearHooks() {
    for (Label& label : labels_) label.hook = nullptr;
}

void Transition::SetValue(std::string_view label, float a, float b) {
    for (const Label& one : labels_) {
        // Labels from AddLabel have no key to change. Show reads the numbers afresh, so a running
        // play picks up the new value.
        if (one.name != label || one.track < 0) continue;
        tracks_[static_cast<size_t>(one.track)].keys[static_cast<size_t>(one.key)].numbers = {a, b};
    }
}

} // namespace platform::ui
