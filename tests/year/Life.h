// A player whose days pass in fast motion. A part of a day that fails is reported, and the life goes on from the hall.
#pragma once

#include "client/support/Errands.h"
#include "client/support/TestGame.h"

#include <functional>
#include <set>
#include <string>

namespace client {

class Life {
public:
    virtual ~Life() = default;

protected:
    Life(TestAccount account, const std::string& storage);

    void Try(const std::string& what, const std::function<void()>& part);
    // Prints each kind of fault once.
    void Report(const std::string& fault);
    // Whether there is a hunt, and enough Patience for it: a player who claims no daily quests runs out of that.
    static bool CanHunt();
    // To the hall, through the results.
    void LeaveRun();
    // Called before each part. The client's log ends with each restart.
    virtual void KeepLog() = 0;
    static std::string WithoutNumbers(const std::string& text);

    TestGame game_;
    Errands errands_;
    int day_ = 0;
    int faults_ = 0;

private:
    std::set<std::string> known_; // kinds of faults that were reported
};

} // namespace client
