// Implemented by clients of the timer service (TimeEventController.h).
#pragma once

namespace framework {

class ITimeEvent {
public:
    virtual ~ITimeEvent() = default;
    // Called after a calibration with the server: the clock may have jumped.
    virtual void CalibrateTime() {}
    // Called before each run of an interval action; returning false removes the action.
    virtual bool CheckValid() { return true; }
};

} // namespace framework
