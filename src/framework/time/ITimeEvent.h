// Who has work done later by the timer service (TimeEventController.h).
#pragma once

namespace framework {

class ITimeEvent {
public:
    virtual ~ITimeEvent() = default;
    // The server's time was taken anew: the clock may have jumped.
    virtual void CalibrateTime() {}
    // Asked before each run of an interval action; false drops the action.
    virtual bool CheckValid() { return true; }
};

} // namespace framework
