// Changes that take time.
//
//   Tween::Value(0.0f, 1.0f, 0.3f, [this](float alpha) { SetAlpha(alpha); })
//       .SetEase(Ease::Linear).SetUnscaled().BindTo(this).OnDone([this] { Close(); });
//
//   Ref<Tween> flight = &Tween::Value(from, to, 1, move);    flight->Kill();   stops in place, without OnDone
//
// A tween takes its first step in the next frame, also one of no length. Bound to an object, it ends when that is gone.
// Callbacks may do anything, even kill or restart their own tween. What throws is logged and ends the tween.
#pragma once

#include "base/Delegate.h"
#include "platform/math/Color.h"
#include "platform/math/Quaternion.h"
#include "platform/tween/Ease.h"

#include <functional>
#include <vector>

namespace platform {

using base::Action;
using base::Ref;
using base::WeakRef;

class Tween : public base::Object {
public:
    // Floats, vectors, rotations and colours.
    template <class T, class Step>
    static Tween& Value(T from, T to, float seconds, Step step) {
        Tween& tween = Run(seconds, [from, to, step](float share) { step(Between(from, to, share)); });
        if constexpr (std::is_same_v<T, float>) {
            tween.from_ = from;
            tween.to_ = to;
        }
        return tween;
    }
    // The step gets the eased share of the way, 0 to 1.
    static Tween& Run(float seconds, std::function<void(float)> step);
    static void KillAllOf(const base::Object* owner, bool completes = false);

    Tween& SetEase(Ease ease);
    Tween& SetEase(std::function<float(float)> curve);
    Tween& SetDelay(float seconds);
    Tween& SetLoops(int times); // -1: endless
    Tween& SetUnscaled(bool isUnscaled = true);
    Tween& BindTo(base::Object* owner);
    Tween& OnStart(Action call);
    Tween& OnDone(Action call); // replaces the one before

    void Pause() { isPaused_ = true; }
    void Resume() { isPaused_ = false; }
    void Restart();
    // In place; or at its end, with its last step and OnDone.
    void Kill(bool completes = false);
    bool IsRunning() const { return isRunning_; }
    // Where a tween between two floats is now.
    float Current() const { return from_ + (to_ - from_) * share_; }
    float Seconds() const { return seconds_; }

protected:
    friend class Tweens;
    friend class Sequence;
    Tween() = default;

    // Brings it to a time since its start; true once all is done.
    virtual bool Seek(float time);
    virtual void Rewind();
    void Advance(float seconds);

    template <class T>
    static T Between(T from, T to, float share) {
        if constexpr (std::is_same_v<T, Quaternion>) return Quaternion::Slerp(from, to, share);
        else if constexpr (std::is_arithmetic_v<T>) return static_cast<T>(from + (to - from) * share);
        else return T::Lerp(from, to, share);
    }

    float seconds_ = 0;
    float delay_ = 0;
    float elapsed_ = 0;
    int loops_ = 1;
    bool isUnscaled_ = false;
    bool isPaused_ = false;
    bool isRunning_ = true;
    bool hasStarted_ = false;
    bool hasOwner_ = false;
    float from_ = 0;
    float to_ = 1;
    float share_ = 0;
    Ease ease_ = Ease::OutQuad;
    std::function<float(float)> curve_;
    std::function<void(float)> step_;
    Action start_;
    Action done_;
    WeakRef<base::Object> owner_;
};

// Tweens one after another, or side by side.
//
//   Sequence::Make().Append(rise).Join(fade).Append(Tween::Run(0.5f, nullptr)).Append(fall).SetLoops(-1);
class Sequence final : public Tween {
public:
    static Sequence& Make();
    // After all that is there; a tween that was added is driven by the sequence.
    Sequence& Append(Tween& tween);
    // Together with the last one appended.
    Sequence& Join(Tween& tween);

private:
    bool Seek(float time) override;
    void Rewind() override;

    struct Item {
        Ref<Tween> tween;
        float start;
        bool isDone = false;
    };
    std::vector<Item> items_;
    float lastStart_ = 0;
};

} // namespace platform
