/*
 * Drives the current game mode: it passes ticks, inputs and synchronised frames on to it, and
 * handles pauses, failing frames and the teardown. The forwarding methods do nothing, or return an
 * empty value, while there is no gameMode_. Pauses are a set of reasons, and time goes on only
 * when the last one has been removed. EnterFloor resets the failure count that RunFrame raises,
 * and both give the run up through Abandon.
 */
#include "client/run/RogueLikeGame.h"

#include "base/EngineLog.h"
#include "battle/levels/IRoomInfo.h"
#include "battle/levels/Mode.h"
#include "battle/rundata/BreakPoint.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreFacade.h"
#include "client/features/items/fly/CharacterFlyExpShow.h"
#include "client/features/items/fly/FlyTokenDataManager.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/presentation/GameEventHandler.h"
#include "client/run/RunContext.h"
#include "client/run/tracking/RoomTrackController.h"
#include "client/services/AudioManager.h"
#include "client/services/shows/ShowSysManager.h"
#include "client/services/shows/ShowSystemRefactor.h"
#include "client/ui/battle/HudEvents.h"
#include "config/enums/PlayMode.h"
#include "framework/event/EventDispatcher.h"
#include "platform/time/TimeScale.h"

namespace client {

using battle::GameCoreFacade;
using config::PlayMode;

namespace {

constexpr int32_t MaxFailedFrames = 60; // in one room
constexpr std::string_view PausedBy = "RogueLikeGame";

} // namespace

RogueLikeGame::RogueLikeGame() = default;
RogueLikeGame::~RogueLikeGame() = default;

void RogueLikeGame::OnUninitialize() {
    if (eventHandler_) {
        // Quit runs in the battle's context. The scope ends with this block, before the mode is
        // released and the context is left.
        const Context::Scope inside(RunContext::Battle());
        Quit(true, false);
    }
    if (gameMode_) gameMode_->Release();
    // Lifts the pause directly, because Continue returns early when there is no run data, and time
    // would then stay stopped after the run.
    TimeScale::SetPaused(PausedBy, false);
    scope_.End();
    run_.MoveTo(RunPhase::None);
    RunContext::Leave();
}

PlayMode RogueLikeGame::RunPlayMode() const {
    // An infinite mode ID other than 0 takes precedence over the play mode stored in the data.
    return data_->InfiniteModeID() != 0 ? PlayMode::Infinite : data_->GetPlayMode();
}

void RogueLikeGame::StopHallShows() {
    ShowSystemRefactor::Instance().StopAll();
    TokenController::Instance().ClearFlyData();
    FlyTokenDataManager::Instance().ClearAll();
    ShowSysManager::Instance().RemoveSys<CharacterFlyExpShow>();
}

void RogueLikeGame::EnterFloor(const battle::RoomTopologyLocation& location, bool hasDoneWaves) {
    failedFrames_ = 0;
    // The callback is bound to scope_, which OnUninitialize ends.
    GameCoreFacade::Level.EnterFloor(location, hasDoneWaves, scope_.Guard([this] { Abandon(); }));
}

// --- running

void RogueLikeGame::Tick() {
    if (IsGamePaused() || !gameMode_) return;
    RunContext::Enter();
    gameMode_->Tick();
}

// An exception costs only the frame that threw it, and the run goes on. Frames that succeed don't
// lower the count, so the failures need not follow each other: the 60th in a room gives the run
// up.
void RogueLikeGame::RunFrame(const std::function<void()>& frame) {
    try {
        frame();
    } catch (const std::exception& error) {
        EngineLog::Error(std::string("A frame of the battle failed: ") + error.what());
        // Compares for equality so that Abandon is called once, even if a 61st frame fails before
        // the run is gone.
        if (++failedFrames_ == MaxFailedFrames) Abandon();
    }
}

namespace {

// Other players would not wait. The team of an idle fight is the player's own.
bool CanPause() {
    const auto& run = battle::RGDataManager::Instance().RGData;
    return run && (run->IsSinglePlayerMode() || run->GetPlayMode() == PlayMode::AfkCombat);
}

} // namespace

void RogueLikeGame::Pause(PauseReason reason) {
    if (!CanPause()) return;
    // Adding a reason that is already held changes nothing, so a single Continue with it undoes
    // several calls of Pause.
    pauseReasonSet_.insert(reason);
    TimeScale::SetPaused(PausedBy, true);
    AudioManager::Instance().PauseSounds();
    if (GameCoreFacade::Racing.IsBeatMode()) AudioManager::Instance().PauseMusic();
    // Reached on each call, so the tracker may hear true several times before the one false from
    // Continue.
    RoomTrackController::Instance().OnRunPaused(true);
}

void RogueLikeGame::Continue(PauseReason reason) {
    if (!CanPause()) return;
    // Continue may be called without a pause, as EndPauses does. The tracker is told only if a
    // pause has really ended.
    const bool wasPaused = IsGamePaused();
    pauseReasonSet_.erase(reason);
    // With Held and Normal both set, removing Held stops here, and only removing Normal lets time
    // and sounds go on.
    if (IsGamePaused()) return;
    TimeScale::SetPaused(PausedBy, false);
    AudioManager::Instance().ContinueSounds();
    if (GameCoreFacade::Racing.IsBeatMode()) AudioManager::Instance().ContinueMusic();
    if (wasPaused) RoomTrackController::Instance().OnRunPaused(false);
}

// Windows that hold a pause may still be open.
void RogueLikeGame::EndPauses() {
    // Removes just these two reasons. A further PauseReason would have to be added here, or its
    // pause would outlast this call.
    Continue(PauseReason::Held);
    Continue(PauseReason::Normal);
}

void RogueLikeGame::ShowBattleUI(bool showJoystick, bool showSpecialButton, bool showOtherUI) {
    // Follows showOtherUI alone: a joystick shown without the rest doesn't count as a showing
    // battle UI.
    isBattleUIShowing_ = showOtherUI;
    EventDispatcher::TriggerEvent(EventDef::SetGameMainViewEnable, showOtherUI);
    EventDispatcher::TriggerEvent(EventDef::ShowVirtualJoystickSpecifically, showJoystick, showSpecialButton);
    EventDispatcher::TriggerEvent(EventDef::EnableBattleHUD, showOtherUI);
}

void RogueLikeGame::HandleInput(battle::GameInputType inputType, const battle::InputArguments& arguments) {
    if (gameMode_) gameMode_->HandleInput(inputType, arguments);
}
void RogueLikeGame::BattleReady(bool hasBossPerformance, battle::IRoomInfo* room, bool hasDoneWaves) {
    if (gameMode_) gameMode_->GameLoadingReady(hasBossPerformance, room, hasDoneWaves);
}
void RogueLikeGame::SyncFrame(const SyncFrameData& frame) {
    if (gameMode_) gameMode_->SyncFrame(frame);
}
void RogueLikeGame::HandleEnterDoor(battle::IRoomInfo* room, bool passed, bool hasDoneWaves,
                                    const battle::RoomTopologyLocation& nextLocation) {
    if (gameMode_) gameMode_->RequestEnterDoor(room, passed, hasDoneWaves, nextLocation);
}
bool RogueLikeGame::IsInputPending(battle::GameInputType inputType) const {
    return gameMode_ && gameMode_->IsInputPending(inputType);
}
void RogueLikeGame::FinishEnterDoor() {
    if (gameMode_) gameMode_->FinishEnterDoor();
}
void RogueLikeGame::AllPlayerReady() {
    if (gameMode_) gameMode_->AllPlayerReady();
}
Task<> RogueLikeGame::AwaitingStartGame() {
    if (gameMode_) co_await gameMode_->AwaitingStartGame();
}
// The mode's support is not enough, as the run must also be a single-player one.
bool RogueLikeGame::IsTimeShowsSupported() const {
    return gameMode_ && gameMode_->IsTimeShowsSupported() && battle::RGDataManager::Instance().IsSinglePlayerMode();
}
// Gives two zeros without a mode, so a time derived from it is 0 then.
std::pair<uint64_t, uint64_t> RogueLikeGame::GetFrame() const {
    return gameMode_ ? gameMode_->GetFrame() : std::pair<uint64_t, uint64_t>();
}
std::vector<int32_t> RogueLikeGame::GetPlayedHeroIDList() const {
    return GameEventHandler::GetPlayedHeroList();
}

} // namespace client
