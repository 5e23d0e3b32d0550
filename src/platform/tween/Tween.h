// Animates values over time.
//
//   Tween::Value(0.0f, 1.0f, 0.3f, [this](float alpha) { SetAlpha(alpha); })
//       .SetEase(Ease::Linear).SetUnscaled().BindTo(this).OnDone([this] { Close(); });
//
//   Ref<Tween> flight = &Tween::Value(from, to, 1, move);    flight->Kill();   stops in place, without calling OnDone
//
// A tween takes its first step in the next frame, even if its length is 0. If it is bound to an object, it ends when
// the object is destroyed. Callbacks may kill or restart their own tween. An exception is logged and ends the tween.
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
    // Supports floats, vectors, rotations and colours.
    template <class T, class Step>
    static Tween& Value(T from, T to, float seconds, Step step) {
        Tween& tween = Run(seconds, [from, to, step](float share) { step(Between(from, to, share)); });
        if constexpr (std::is_same_v<T, float>) {
            tween.from_ = from;
            tween.to_ = to;
        }
        return tween;
    }
    // `step` receives the eased progress, 0 to 1.
    static Tween& Run(float seconds, std::function<void(float)> step);
    static void KillAllOf(const base::Object* owner, bool completes = false);

    Tween& SetEase(Ease ease);
    Tween& SetEase(std::function<float(float)> curve);
    Tween& SetDelay(float seconds);
    Tween& SetLoops(int times); // -1: endless
    Tween& SetUnscaled(bool isUnscaled = true);
    Tween& BindTo(base::Object* owner);
    Tween& OnStart(Action call);
    Tween& OnDone(Action call); // replaces the previous callback

    void Pause() { isPaused_ = true; }
    void Resume() { isPaused_ = false; }
    void Restart();
    // Stops in place. With `completes` it jumps to the end instead, including the last step and OnDone.
    void Kill(bool completes = false);
    bool IsRunning() const { return isRunning_; }
    // Current value of a tween between two floats.
    float Current() const { return from_ + (to_ - from_) * share_; }
    float Seconds() const { return seconds_; }

protected:
    friend class Tweens;
    friend class Sequence;
    Tween() = default;

    // Applies the state at a time since the start; returns true once it is complete.
    virtual bool Seek(float time);
    virtual void Rewind();
    void Advance(float seconds);

    template <class T>
    static T Between(T from, T to, float share) {
        if constexpr (std::is_same_v<T, Quaternion>)
            return Quaternion::Slerp(from, to, share);
        else if constexpr (std::is_arithmetic_v<T>)
            return static_cast<T>(from + (to - from) * share);
        else
            return T::Lerp(from, to, share);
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

// Runs tweens in sequence or in parallel.
//
//   Sequence::Make().Append(rise).Join(fade).Append(Tween::Run(0.5f, nullptr)).Append(fall).SetLoops(-1);
class Sequence final : public Tween {
public:
    static Sequence& Make();
    // Appends a tween after all others. The sequence takes over its updates.
    Sequence& Append(Tween& tween);
    // Starts a tween together with the last appended one.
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
