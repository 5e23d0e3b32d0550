// A reference-counted switch: the first AddOne turns it on, the last RemoveOne turns it off.
#pragma once

#include "base/Delegate.h"
#include "battle/Names.h"

#include <cstdint>

namespace battle {

class ReferenceCounteredFunction {
public:
    int32_t counter = 0;

    ReferenceCounteredFunction() = default;
    ReferenceCounteredFunction(Action addEvent, Action removeEvent)
        : addEvent_(std::move(addEvent)), removeEvent_(std::move(removeEvent)) {}

    void AddOne() {
        if (counter++ == 0 && addEvent_) addEvent_();
    }
    void RemoveOne() {
        if (counter == 0) return;
        if (--counter == 0 && removeEvent_) removeEvent_();
    }
    void Clear(bool triggerEvent) {
        const bool isOn = std::exchange(counter, 0) > 0;
        if (isOn && triggerEvent && removeEvent_) removeEvent_();
    }

private:
    Action addEvent_;
    Action removeEvent_;
};

} // namespace battle
