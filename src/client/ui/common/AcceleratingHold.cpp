/*
 * Turns a long press into repeated steps whose size and rate come from config tables. Begin resets
 * the clocks; each Tick looks up the level, advances the clocks by 100 ms and runs the steps that
 * are due; Stop ends the hold. StepButtons puts two such holds on one function, with opposite
 * signs, and stops both once it returns false.
 */
#include "client/ui/common/AcceleratingHold.h"

#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "platform/ui/Gesture.h"

#include <algorithm>
#include <cmath>

namespace client {

namespace {

constexpr int32_t HoldTickMs = 100;
constexpr int32_t ShortestStepMs = 10; // bounds the work of one tick when the table has an interval of 0

template <class List>
float EntryOfLevel(const List& list, int32_t level, float ifEmpty) {
    // The clamp lets Level return INT32_MAX for a hold beyond the last time: in a list of three,
    // that picks entry 2.
    return list.empty() ? ifEmpty : list[std::min(static_cast<size_t>(level), list.size() - 1)];
}

int32_t HoldMilliseconds(float seconds) {
    return static_cast<int32_t>(std::lround(seconds * 1000));
}

} // namespace

AcceleratingHold::AcceleratingHold(ui::Element* button, Step onStep, HoldPace pace, float radius)
    : button_(button), onStep_(std::move(onStep)), pace_(pace) {
    const float trigger = pace == HoldPace::ByUseTime ? config::Global::Define()->LongPressResponseTime : 0.5f;
    gesture_ = Make<ui::LongPress>(button, ui::LongPress::Settings{trigger, HoldTickMs / 1000.0f, radius});
    gesture_->OnBegin = Bind<&AcceleratingHold::Begin>(this);
    gesture_->OnStep = Bind<&AcceleratingHold::Tick>(this);
    gesture_->OnEnd = gesture_->OnMovedAway = Bind<&AcceleratingHold::Stop>(this);
}

AcceleratingHold::~AcceleratingHold() {
    gesture_->Dispose();
}

void AcceleratingHold::Begin() {
    // Keeps this object alive in case the handler drops the last reference to it.
    const Ref<AcceleratingHold> keep(this);
    isHeld_ = true;
    heldMs_ = sinceStepMs_ = 0;
    if (OnBegin) OnBegin();
}

void AcceleratingHold::Stop() {
    const Ref<AcceleratingHold> keep(this);
    gesture_->Cancel();
    // The flag is cleared before the call, so OnEnd runs once even if Stop is entered again from
    // within it.
    if (std::exchange(isHeld_, false) && OnEnd) OnEnd();
}

int32_t AcceleratingHold::Level() const {
    if (pace_ != HoldPace::ByUseTime) return heldMs_ / 1000;
    // The first tick is level 0 even if the table begins with a time of 0.
    if (heldMs_ == 0) return 0;
    int32_t level = 0;
    // With ends at 1 and 3 seconds, 900 ms is level 0, 1000 ms is level 1, and 3000 ms is past the
    // table.
    for (const float end : config::Global::Define()->FodderUseTime) {
        if (heldMs_ < HoldMilliseconds(end)) return level;
        level++;
    }
    return INT32_MAX;
}

void AcceleratingHold::Tick() {
    if (!button_ || !button_->IsOnScreen()) return Stop();
    const Ref<AcceleratingHold> keep(this);
    const auto global = config::Global::Define();
    // Read before the clock advances, so the first tick sees 0 ms.
    const int32_t level = Level();
    const bool isFirst = heldMs_ == 0;
    heldMs_ += HoldTickMs;

    if (pace_ == HoldPace::ByLevel) {
        // The step is the level itself, not a table entry. With four entries it stops growing at
        // 3, and during the first second, at level 0, there is no step.
        const int32_t amount = std::min(level, static_cast<int32_t>(global->FodderUseNum.size()) - 1);
        if (amount > 0) onStep_(amount);
        return;
    }
    const auto amount = static_cast<int32_t>(EntryOfLevel(global->FodderUseNum, level, 1));
    if (pace_ == HoldPace::ByUseTime && isFirst) return onStep_(amount);

    const int32_t interval =
        std::max(ShortestStepMs, HoldMilliseconds(EntryOfLevel(global->FodderUseFrequency, level, 0.1f)));
    sinceStepMs_ += HoldTickMs;
    while (isHeld_ && sinceStepMs_ >= interval) {
        // ByUseTime carries the remainder over: at an interval of 30 ms, a tick of 100 ms makes 3
        // steps and keeps 10 ms. PerSecond drops it, so it makes at most one step per tick. The
        // check of isHeld_ ends the loop once a step calls Stop.
        sinceStepMs_ = pace_ == HoldPace::ByUseTime ? sinceStepMs_ - interval : 0;
        onStep_(amount);
    }
}

void StepButtons::Attach(ui::Element* decrease, ui::Element* increase, std::function<bool(int32_t)> step, HoldPace pace,
                         float radius) {
    step_ = std::move(step);
    const auto attach = [&](ui::Element* button, int32_t direction) {
        button->OnClick().Set(Bind(button, [this, direction] { step_(direction); }));
        const auto repeat = [this, direction](int32_t amount) {
            if (!step_(direction * amount)) Stop();
        };
        return Make<AcceleratingHold>(button, repeat, pace, radius);
    };
    decrease_ = attach(decrease, -1);
    increase_ = attach(increase, 1);
}

void StepButtons::Stop() {
    if (decrease_) decrease_->Stop();
    if (increase_) increase_->Stop();
}

} // namespace client
