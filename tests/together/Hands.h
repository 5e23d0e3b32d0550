// A person's two hands in a shared run: the stick moves the hero, and everything else is a tap on what the screen
// shows.
#pragma once

#include "client/support/TouchPlayer.h"
#include "together/Bargains.h"
#include "together/Journal.h"
#include "together/Plan.h"

#include <functional>
#include <random>
#include <string_view>

namespace client {

class Hands {
public:
    Hands(TestGame& game, const Journal& journal, const Temper& temper, uint32_t seed);

    // Before each frame of a run.
    void Act();
    void Rest() { fingers_.Steer({}); }
    // After each frame.
    void CheckBargains() { bargains_.Check(); }
    bool IsSteering() const { return fingers_.IsSteering(); }
    bool IsReadingResult() const { return window_ == "BattleResultView" && !hasReadResult_; }
    void EnterRoom();

    // Taps something in a view, without waiting for replies.
    void TapSomething(std::string_view view);

    // Runs before a tap that decides something: a purchase, or a way back after a death.
    std::function<void()> onDecision;

private:
    using Controls = std::vector<std::pair<Ref<ui::Element>, Vector2>>;

    void AnswerWindow(const std::string& view);
    size_t Choose(std::string_view view, const Controls& controls);
    bool IsHesitating(std::string_view view);
    void OpenPausePage();
    bool WaitsForTheLastSecond();
    bool HelpsSomebody();
    bool Is(double chance) { return std::uniform_real_distribution<>()(random_) < chance; }

    TestGame& game_;
    const Journal& journal_;
    const Temper temper_;
    std::mt19937 random_;
    TouchPlayer fingers_;
    Bargains bargains_;

    std::string keeper_; // the latest window of one in this room
    std::string window_; // the frontmost one that wants an answer
    double windowTime_ = 0;
    double tapTime_ = 0;
    int taps_ = 0;              // in this window
    double hesitatesUntil_ = 0; // in this window
    bool hasHesitated_ = false; // in this room
    double tradeTime_ = 0;      // when the player was last seen at a keeper
    double walksAt_ = 0;        // to a keeper whom the others are leaving; 0: not yet
    double roomTime_ = 0;
    double pauseTime_ = 0; // when the pause button was tapped; 0: not yet in this room
    int pauseTaps_ = 0;
    bool hasPaused_ = false;
    bool hasReadResult_ = false;
};

} // namespace client
