/*
 * Keeps the phase and boot option of the current run, which together answer whether a
 * single-player battle is coming or on.
 */
#include "client/run/CurrentRun.h"

#include "battle/levels/Mode.h"
#include "battle/rundata/BreakPoint.h"

namespace client {

CurrentRun::CurrentRun() = default;
CurrentRun::~CurrentRun() = default;

bool CurrentRun::IsAboutToBattle() const {
    if (phase_ == RunPhase::Requested) return true;
    return phase_ >= RunPhase::Booting && phase_ <= RunPhase::Playing && IsStartedForSinglePlayerMode();
}

int32_t CurrentRun::InfiniteModeID() const {
    return Breakpoint ? Breakpoint->Basic.LevelConstData.InfiniteModeID : 0;
}

void CurrentRun::Forget() {
    LevelID = ModeID = TicketsCostNum = ResumeCount = FinalRoomRechallengeCount = 0;
    PlayMode = {};
    GameStatus = {};
    IsPrivilegeArchive = false;
    Mode = nullptr;
    Breakpoint = nullptr;
    DpTaskArchive = nullptr;
    FightID.clear();
    Key.clear();
}

void CurrentRun::MoveTo(RunPhase phase) {
    phase_ = phase;
}

Subscription CurrentRun::Request() {
    phase_ = RunPhase::Requested;
    // Once Boot has moved the phase on, ending the handle changes nothing; only a request that is
    // still pending falls back to None, which makes IsBusy false again.
    return Subscription([this] {
        if (phase_ == RunPhase::Requested) phase_ = RunPhase::None;
    });
}

void CurrentRun::Boot(BootGameOption option) {
    phase_ = RunPhase::Booting;
    option_ = option;
}

} // namespace client
