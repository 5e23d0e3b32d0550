/*
 * Turns elapsed time into eased steps. Run and Make enter a tween in the running_ list of the
 * Tweens service; Update calls Advance, which handles delay and loops and leaves the step itself
 * to Seek. A Sequence overrides Seek to drive its own tweens, which leave running_ when they are
 * joined. Ending a tween only clears isRunning_, and Update removes it from the list after its
 * loop.
 */
#include "platform/tween/Tween.h"

#include "base/EngineLog.h"
#include "platform/Application.h"
#include "platform/tween/Tweens.h"

#include <algorithm>
#include <cmath>

namespace platform {

Tween& Tween::Run(float seconds, std::function<void(float)> step) {
    auto tween = Ref<Tween>::Adopt(new Tween());
    tween->seconds_ = std::max(seconds, 0.0f);
    tween->step_ = std::move(step);
    // The list holds a reference that keeps the returned tween alive until Update drops it. A
    // caller that needs it longer must hold its own Ref.
    Application::Service<Tweens>().running_.push_back(tween);
    return *tween;
}

void Tween::KillAllOf(const base::Object* owner, bool completes) {
    // Iterates over a copy, since completing a tween runs callbacks that may change the list.
    const auto running = Application::Service<Tweens>().running_;
    for (const auto& tween : running)
        if (tween->owner_ == owner && owner) tween->Kill(completes);
}

Tween& Tween::SetEase(Ease ease) {
    ease_ = ease;
    // Seek prefers curve_, so an old curve would hide the new ease.
    curve_ = nullptr;
    return *this;
}
Tween& Tween::SetEase(std::function<float(float)> curve) {
    curve_ = std::move(curve);
    return *this;
}
Tween& Tween::SetDelay(float seconds) {
    delay_ = seconds;
    return *this;
}
Tween& Tween::SetLoops(int times) {
    loops_ = times;
    return *this;
}
Tween& Tween::SetUnscaled(bool isUnscaled) {
    isUnscaled_ = isUnscaled;
    return *this;
}
Tween& Tween::BindTo(base::Object* owner) {
    owner_ = owner;
    // Tells a tween whose owner was destroyed from one that never had any; owner_ is null in both
    // cases.
    hasOwner_ = owner != nullptr;
    return *this;
}
Tween& Tween::OnStart(Action call) {
    start_ = std::move(call);
    return *this;
}
Tween& Tween::OnDone(Action call) {
    done_ = std::move(call);
    return *this;
}

void Tween::Restart() {
    Rewind();
    isPaused_ = false;
    if (std::exchange(isRunning_, true)) return;
    auto& running = Application::Service<Tweens>().running_;
    // A killed tween stays in the list until Update cleans up, and a second entry would advance it
    // twice per frame.
    if (std::find(running.begin(), running.end(), this) == running.end()) running.push_back(this);
}

void Tween::Rewind() {
    elapsed_ = 0;
    share_ = 0;
    hasStarted_ = false;
}

void Tween::Kill(bool completes) {
    // Clearing the flag first turns a further Kill from the step or OnDone into a no-op. If the
    // owner is gone, no callback runs.
    if (!std::exchange(isRunning_, false) || !completes || (hasOwner_ && !owner_)) return;
    const Ref<Tween> hold(this);
    Seek(seconds_);
    if (done_) done_();
}

bool Tween::Seek(float time) {
    // A length of 0 counts as complete. Otherwise 0.5 of 2 seconds gives 0.25, which OutQuad turns
    // into 1 - 0.75² = 0.4375.
    const float at = seconds_ > 0 ? std::clamp(time / seconds_, 0.0f, 1.0f) : 1;
    share_ = curve_ ? curve_(at) : Eased(ease_, at);
    if (step_) step_(share_);
    return at >= 1;
}

void Tween::Advance(float seconds) {
    if (hasOwner_ && !owner_) isRunning_ = false;
    if (isPaused_ || !isRunning_) return;
    elapsed_ += seconds;
    if (elapsed_ < delay_) return;
    if (!std::exchange(hasStarted_, true) && start_) start_();

    const float time = elapsed_ - delay_;
    const float rounds = seconds_ > 0 ? std::floor(time / seconds_ + 1e-4f) : 1; // tolerates rounding errors
    if (loops_ < 0 || rounds < static_cast<float>(loops_)) {
        // With a length of 1, 3 loops and time 2.5, two rounds are over: the last step runs once,
        // loops_ drops to 1 and the new round starts at 0.5. Adding delay_ to elapsed_ keeps the
        // delay from applying again, and hasStarted_ keeps OnStart from repeating.
        if (rounds > 0) {
            Seek(seconds_); // runs the last callbacks of the round
            if (!isRunning_) return;
            Rewind();
            hasStarted_ = true;
            if (loops_ > 0) loops_ -= static_cast<int>(rounds);
            elapsed_ = delay_ + std::max(0.0f, time - rounds * seconds_);
        }
        Seek(elapsed_ - delay_);
        return;
    }
    isRunning_ = false;
    Seek(seconds_);
    if (!isRunning_ && done_) done_(); // the step may have restarted the tween
}

void Tweens::Update(float scaledSeconds, float realSeconds) {
    // Tweens added by callbacks lie beyond this count and wait for the next frame. The size is
    // checked as well because joining a sequence removes entries.
    const size_t count = running_.size();
    for (size_t i = 0; i < count && i < running_.size(); i++) {
        // The copied reference keeps the tween alive and stays valid if a callback makes the list
        // reallocate.
        const Ref<Tween> tween = running_[i];
        if (!tween->isRunning_) continue;
        try {
            tween->Advance(tween->isUnscaled_ ? realSeconds : scaledSeconds);
        } catch (...) {
            tween->isRunning_ = false;
            base::EngineLog::CurrentException("A tween failed");
        }
    }
    std::erase_if(running_, [](const auto& tween) { return !tween->isRunning_; });
}

Sequence& Sequence::Make() {
    auto sequence = Ref<Sequence>::Adopt(new Sequence());
    sequence->ease_ = Ease::Linear;
    Application::Service<Tweens>().running_.push_back(sequence);
    return *sequence;
}

Sequence& Sequence::Append(Tween& tween) {
    // seconds_ is the end of the longest tween so far: after Append(1 s) and Join(2 s), the next
    // one starts at 2.
    lastStart_ = seconds_;
    return Join(tween);
}

Sequence& Sequence::Join(Tween& tween) {
    // The item must take its reference before the list gives up its own. From here on only Seek is
    // called on the tween, not Advance, so its own loops and unscaled setting don't apply.
    items_.push_back({&tween, lastStart_});
    std::erase(Application::Service<Tweens>().running_, &tween);
    seconds_ = std::max(seconds_, lastStart_ + tween.delay_ + tween.seconds_);
    return *this;
}

// Each tween gets its last step and its OnDone once, even if a long frame skips it.
bool Sequence::Seek(float time) {
    for (size_t i = 0; i < items_.size(); i++) {
        // Items are reached by index because a callback may append to items_ and move its
        // contents.
        const Ref<Tween> tween = items_[i].tween;
        const float start = items_[i].start + tween->delay_;
        if (items_[i].isDone || time < start) continue;
        if (!std::exchange(tween->hasStarted_, true) && tween->start_) tween->start_();
        if (!tween->Seek(time - start)) continue;
        if (i < items_.size()) items_[i].isDone = true;
        if (tween->done_) tween->done_();
    }
    return time >= seconds_;
}

void Sequence::Rewind() {
    Tween::Rewind();
    // Without this reset, finished items would be skipped in the next round. Rewinding the tweens
    // also lets their OnStart run again.
    for (Item& item : items_) {
        item.isDone = false;
        item.tween->Rewind();
    }
}

} // namespace platform
