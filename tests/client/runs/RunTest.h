// A logged-in client that plays runs headless.
#pragma once

#include "client/debug/ConsoleController.h"
#include "client/debug/DebuggerManager.h"
#include "client/debug/HackController.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/run/RunEvents.h"
#include "client/run/breakpoints/BattleBreakPointController.h"
#include "client/support/GameTest.h"
#include "client/support/HeadlessRuns.h"
#include "client/ui/common/MessageBoxView.h"
#include "engine/shell/Settings.h"
#include "framework/event/EventDispatcher.h"

namespace client {

// The developers' tools must not change a playback or a run of several players, which would go another way then.
inline void TryToCheat() {
    DebuggerManager::EnableDebugger();
    ConsoleController::Instance().HandleAll("key.f2;dmg(50);buffAllE(21, 5)");
    ConsoleController::Instance().F1();
    HackController::Instance().IncreasePlayerProperty(HackController::PropertyType::Attack, 50);
    DebuggerManager::DisableDebugger();
}

// While it exists, players can't be hurt, so a run is won however strong its monsters are. A fall would end in an offer
// that nobody answers.
class UnhurtPlayers {
public:
    UnhurtPlayers() { engine::Settings::Instance().PlayerNoHurt = true; }
    ~UnhurtPlayers() { engine::Settings::Instance().PlayerNoHurt = false; }
    UnhurtPlayers(const UnhurtPlayers&) = delete;
};

class RunTest : public GameTest {
protected:
    explicit RunTest(TestAccount account = TestAccount::Beginner) : GameTest(account) {
        scope.Add(EventDispatcher::Listen(EventDef::QuitingBattle, [this](QuitReason why) { reason = why; }));
    }

    static BattleBreakPointController& BreakPoints() { return BattleBreakPointController::Instance(); }
    static bool IsFighting() { return battle::GameEnvironment::Status() == battle::GameStatus::Battle; }
    static int32_t Floor() {
        const auto room = battle::GameCoreFacade::Level.GetCurrentRoomInfo();
        return room ? room->Location().mainPathFloorIndex : -1;
    }

    // With a fixed seed, so that every test plays the same rooms.
    void Start(int32_t level) {
        AdventureController::Instance().RequestStartFight(level, 7);
        ASSERT_TRUE(game.RunUntil(IsInBattleStage));
    }
    void PlayToFight(int32_t floor = 0) {
        runs.Play([=] { return Floor() >= floor && IsFighting(); });
        ASSERT_TRUE(IsInBattleStage());
    }
    // The score screen is open then, and the settlement's results haven't been shown and cleared yet.
    void PlayToScore() {
        runs.Play();
        ASSERT_FALSE(IsInBattleStage()) << runs.Describe();
        game.Settle();
    }
    void PlayToEnd() {
        ASSERT_NO_FATAL_FAILURE(PlayToScore());
        LeaveScore();
    }
    void LeaveScore() {
        ASSERT_TRUE(game.BackOutUntil([] { return !IsInBattleBalanceStage(); }));
    }
    bool IsAsking() const { return game.IsOpen("MessageBoxView"); }
    void Answer(bool isYes) { game.Tap(isYes ? "MessageBoxView/btnYes" : "MessageBoxView/btnNo"); }

    virtual void Frame() { game.Run(1.0 / 30); }

    HeadlessRuns runs{[this] { Frame(); }};
    QuitReason reason = QuitReason::None;
    OwnerScope scope;
};

} // namespace client
