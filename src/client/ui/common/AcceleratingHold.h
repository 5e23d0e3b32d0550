// A button that repeats while it is held, faster and in larger steps the longer it is held. The speeds are the global
// constants FodderUseFrequency and FodderUseNum; the last entry of each list serves all higher levels.
//
//   add_ = Make<AcceleratingHold>(main_->m_BtnAdd, [this](int32_t amount) { if (!Add(amount)) add_->Stop(); });
//   add_->OnEnd = Bind<&BagView::Send>(this);
//
// A short tap stays an ordinary click; a hold suppresses the click. Dropping the object ends the gesture.
#pragma once

#include "client/Names.h"
#include "platform/ui/Event.h"

#include <functional>

namespace platform::ui {
class LongPress;
}

namespace client {

enum class HoldPace {
    // The level rises every second. Steps of FodderUseNum[level] come every FodderUseFrequency[level] seconds.
    PerSecond,
    // The same, but levels end at the times in FodderUseTime, the first step comes at once, and the hold begins after
    // LongPressResponseTime.
    ByUseTime,
    // The level rises every second, up to the last index of FodderUseNum. Every 0.1 s brings a step of `level`.
    ByLevel,
};

class AcceleratingHold final : public Object {
public:
    using Step = Delegate<void(int32_t amount)>;

    // The hold ends when the finger moves further than `radius` units.
    AcceleratingHold(ui::Element* button, Step onStep, HoldPace pace = HoldPace::PerSecond, float radius = 50);
    ~AcceleratingHold() override;

    Action OnBegin;
    // Runs once for each OnBegin: on release, when the finger slides away, when the button leaves the screen, or on
    // Stop.
    Action OnEnd;

    // Ends the current hold, for example at a limit.
    void Stop();
    bool IsHeld() const { return isHeld_; }

private:
    void Begin();
    void Tick();
    int32_t Level() const;

    WeakRef<ui::Element> button_;
    Ref<ui::LongPress> gesture_;
    Step onStep_;
    HoldPace pace_;
    bool isHeld_ = false;
    int32_t heldMs_ = 0;
    int32_t sinceStepMs_ = 0;
};

// The minus and the plus button of a number: a tap steps by 1, a hold repeats with growing steps until the limit.
//
//   buttons_.Attach(main_->m_BtnReduce, main_->m_BtnAdd, [this](int32_t step) { return Change(step); });
class StepButtons {
public:
    // `step` gets a positive or negative number, and returns false at the limit.
    void Attach(ui::Element* decrease, ui::Element* increase, std::function<bool(int32_t)> step,
                HoldPace pace = HoldPace::ByUseTime, float radius = 50);
    void Stop();

private:
    std::function<bool(int32_t)> step_;
    Ref<AcceleratingHold> decrease_;
    Ref<AcceleratingHold> increase_;
};

} // namespace client
