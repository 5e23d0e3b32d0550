// Plays the client with random input while the server simulates faults (docs/testing.md).
#pragma once

#include "client/support/QuitVeto.h"
#include "client/support/TestGame.h"
#include "platform/math/Vector2.h"

#include <random>
#include <set>
#include <string>

namespace client {

class Monkey {
public:
    // The seed also determines the account and the language.
    explicit Monkey(uint32_t seed);

    // Stops at the first fault. Reports to ChildProcesses: "step", "note", "view" and "fault".
    void Play(int steps);

private:
    struct Target {
        std::string name;
        platform::Vector2 point;
    };

    void TakeStep();
    void Tap();
    void TapTwice();
    void Hold();
    void Drag();
    void Type();
    void PressBack();
    void Wait();
    void ChangeMischief();
    void CutConnection();
    void PassDays();
    void RestartClient();

    // Each of these returns false after reporting a fault.
    bool CheckLog();
    bool CheckWayHomeAndHoldings();

    bool FindWayHome();
    bool IsHome() const;
    std::vector<Target> ReachableControls() const;
    Target PickTarget();
    void Press(platform::Vector2 point, double seconds);
    void Run(double seconds);
    void NoteViews();
    int Below(size_t count);
    platform::Vector2 AnyPoint();

    std::mt19937 random_;
    TestGame game_;
    QuitVeto quit_{game_};
    bool isHasty_ = false; // the clock advances even while replies are pending
    bool hasSeenHall_ = false;
    std::set<std::string> views_;
    std::set<std::string> tapped_;
};

} // namespace client
