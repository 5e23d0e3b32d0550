// Lives in one account for many days, in fast motion: the server's clock moves on, the player claims what the red dots
// lead to, uses the features, and plays some runs, which are won by command. Faults are printed as they are found.
#pragma once

#include "year/Life.h"
#include "year/RedDots.h"
#include "year/Unclaimed.h"

#include <functional>
#include <map>
#include <random>
#include <set>
#include <string>
#include <vector>

namespace client {

class Year final : public Life {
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
    void CheckHoldings();
    void CheckDots();
    void CheckLog();
    void CheckGrowth();

    void KeepLog() override;
    int Below(size_t count) { return static_cast<int>(random_() % count); }

    const std::string storage_;
    std::mt19937 random_;
    RedDots dots_{game_};
    int64_t lateBy_ = 0;                             // seconds
    bool isLazy_ = false;                            // claims nothing for a while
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
