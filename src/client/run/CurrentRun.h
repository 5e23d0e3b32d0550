// The run that is started, played, saved or resumed: which one it is, and how far it has come.
//
//   const CurrentRun& run = CurrentRun::Instance();
//   if (run.IsRunning() && run.PlayMode == config::PlayMode::Infinite) ...
//
// RogueLikeGame moves it from phase to phase; everything else asks. The data of a run stay until another one is started
// or loaded, so that the screens after it can show them, and at most until the logout.
#pragma once

#include "base/Object.h"
#include "base/Subscription.h"
#include "client/Names.h"
#include "client/run/RunOptions.h"
#include "config/enums/PlayMode.h"
#include "engine/core/Singleton.h"

#include <cstdint>
#include <memory>
#include <string>

namespace battle {
class BreakPoint;
class Mode;
enum class GameStatus : int32_t;
} // namespace battle

namespace client {

struct DPTaskArchive;

enum class RunPhase : int32_t {
    None,      // no run is on; an interrupted one may have been loaded
    Requested, // the server is asked for a new run
    Booting,   // its data are put together, and its quests are synced
    Loading,   // the battle stage loads the first room
    Playing,
    Settling, // the result is reported to the server
    Leaving,  // the run is left for the hall, and stays saved
    Closing,  // it is torn down behind the covered screen
    Closed,   // until the battle stage is left
};
BASE_ENUM(RunPhase, None, Requested, Booting, Loading, Playing, Settling, Leaving, Closing, Closed)

class CurrentRun final : public engine::Singleton<CurrentRun, engine::InClient> {
public:
    CurrentRun();
    ~CurrentRun() override;

    RunPhase Phase() const { return phase_; }
    // No other run can be started.
    bool IsBusy() const { return phase_ != RunPhase::None && phase_ != RunPhase::Closed; }
    // From the boot to the start of the tear-down.
    bool IsRunning() const { return phase_ >= RunPhase::Booting && phase_ < RunPhase::Closing; }
    // From the boot until the battle stage is left.
    bool IsBooted() const { return phase_ >= RunPhase::Booting; }
    // A single-player run from its start request until it is settled or left.
    bool IsAboutToBattle() const;

    // How the run was booted. Stays after it.
    BootGameOption Option() const { return option_; }
    bool IsStartedWithOption(BootGameOption option) const { return IsBooted() && option_ == option; }
    bool IsStartedForSinglePlayerMode() const {
        return IsStartedWithOption(BootGameOption::Single) || IsStartedWithOption(BootGameOption::SingleWithBreakPoint);
    }

    int32_t LevelID = 0;
    int32_t ModeID = 0;
    config::PlayMode PlayMode{};
    Ref<battle::Mode> Mode; // the layout; each start and each resume has its own
    std::string FightID;    // without the fight number
    std::string Key;        // encrypts the run's files; never stored
    int32_t TicketsCostNum = 0;
    int32_t ResumeCount = 0;
    int32_t FinalRoomRechallengeCount = 0;
    bool IsPrivilegeArchive = false; // resumed before its final boss

    // --- the last save

    Ref<battle::BreakPoint> Breakpoint; // saved or loaded
    battle::GameStatus GameStatus{};
    std::shared_ptr<const DPTaskArchive> DpTaskArchive; // the state of its quests; may be null

    int32_t InfiniteModeID() const; // of the last save; 0 for other runs

    // Drops the run's data. The next login may be another account's.
    void Forget();

private:
    friend class RogueLikeGame;

    void MoveTo(RunPhase phase);
    // Holds the phase Requested. If no run has been booted when the handle ends, for whatever reason, others can start.
    Subscription Request();
    void Boot(BootGameOption option);

    RunPhase phase_ = RunPhase::None;
    BootGameOption option_ = BootGameOption::Single;
};

} // namespace client
