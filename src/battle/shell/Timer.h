// A countdown on the battle's clock.
//
//   Timer timer;
//   timer.Startup(3);
//   if (timer.ToNextTime()) ...        every 3 seconds
//   if (timer.TimeOver()) ...          once
#pragma once

#include "base/math/FP.h"
#include "battle/Names.h"

namespace battle {

class Timer {
public:
    void Startup(FP seconds);
    void Update(); // starts again
    void Disable();
    bool IsEnable() const { return startTime_ != FP::NaN; }

    bool IsTimeOut() const;
    bool IsTimeOut(FP secs) const; // since the start, enabled and paused or not
    // Starts again when the time is out.
    bool ToNextTime();
    bool ToNextTime(FP secs);
    // Ends when the time is out.
    bool TimeOver();

    // The length changes to no less, and to no more, than the limit.
    void IncInterval(FP secs, FP limit);
    void DecInterval(FP secs, FP limit);
    FP GetRemain() const;

    void Pause();
    void UnPause();

private:
    bool IsPaused() const { return pauseStartTime_ != FP::NaN; }

    FP totalTime_ = FP::NaN;
    FP startTime_ = FP::NaN;
    FP pauseStartTime_ = FP::NaN;
};

} // namespace battle
