// A countdown in battle time.
//
//   Timer timer;
//   timer.Startup(3);
//   if (timer.ToNextTime()) ...        every 3 seconds
//   if (timer.TimeOver()) ...          once, after 3 seconds
#pragma once

#include "base/math/FP.h"
#include "battle/Names.h"

namespace battle {

class Timer {
public:
    void Startup(FP seconds);
    void Update(); // restarts it
    void Disable();
    bool IsEnable() const { return startTime_ != FP::NaN; }

    bool IsTimeOut() const;
    bool IsTimeOut(FP secs) const; // ignores whether the timer is enabled or paused
    // Restarts the timer if the time is over.
    bool ToNextTime();
    bool ToNextTime(FP secs);
    // Disables the timer if the time is over.
    bool TimeOver();

    // Change the duration: to at least `limit`, or to at most `limit`.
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
