// Lives in one account for many days, in fast motion: the server's clock moves on, the player claims what the red dots
// lead to, uses the features, and plays some runs, which are won by command. Faults are printed as they are found.
#pragma once

#include "client/support/Errands.h"
#include "client/support/TestGame.h"
#include "year/RedDots.h"
#include "year/Unclaimed.h"

#include <functional>
#include <map>
#include <random>
#include <set>
#include <string>
#include <vector>

namespace client {

class Year {
public:
    // Every third seed starts with everything at its maximum.
    Year(uint32_t seed, std::string storage);

    // Returns the number of faults.
    int Live(int days);

private:
    struct LitTime {
        int firstDay = 0;
        int lastDay = 0;
        int checks = 0;
    };

    void LiveDay();
    // Sleeps until the next day, sometimes for weeks. What the player left unclaimed has to come by mail.
    void Sleep();
    void LogOut();
    void OpenPages();
    void RunErrands();
    void PlayRuns();
    void PlayRun(const std::string& name, const std::function<void()>& start);
    void StartLevel();
    // Follows the message that a bag is full, and uses things up.
    void MakeRoom();
    void LeaveRun();
    void CheckHoldings();
    void CheckDots();
    void CheckLog();
    void CheckGrowth();

    // Runs a part of the day. If it fails, reports it and goes on from the hall.
    void Try(const std::string& what, const std::function<void()>& part);
    void Report(const std::string& fault);
    int Below(size_t count) { return static_cast<int>(random_() % count); }

    const uint32_t seed_;
    const std::string storage_;
    std::mt19937 random_;
    TestGame game_;
    Errands errands_;
    RedDots dots_{game_};
    int day_ = 0;
    int64_t lateBy_ = 0; // seconds
    int faults_ = 0;
    bool isLazy_ = false;                            // claims nothing for a while
    std::set<std::string> known_;                    // faults that were reported
    std::set<std::string, std::less<>> openedPages_; // by their buttons
    std::map<std::string, LitTime> lit_;             // the red dots that were lit at the last check
    std::map<std::string, LitTime> longestLit_;
    size_t linesRead_ = 0;
    struct Size {
        double loginSeconds = 0; // of the processor
        size_t memory = 0;
        size_t files = 0;
    };
    std::vector<Size> sizes_; // after each day
};

} // namespace client
