// How a run ends: the quit reason, the stop-fight request and the tear-down.
#include "base/EngineLog.h"
#include "base/Logger.h"
#include "battle/combat/ICreatureProperty.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/levels/IRoomInfo.h"
#include "battle/levels/Mode.h"
#include "battle/rundata/BreakPoint.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "battle/shell/GameEnvironment.h"
#include "client/app/Stages.h"
#include "client/debug/ConsoleController.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/pointsrace/PointsRaceController.h"
#include "client/features/adventure/racing/BaseRacingController.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/presentation/GameEventHandler.h"
#include "client/presentation/GameShowsUtils.h"
#include "client/presentation/scene/SceneSkinManager.h"
#include "client/run/CurrentRun.h"
#include "client/run/FightSettlement.h"
#include "client/run/MultiFightController.h"
#include "client/run/PlayerRecordController.h"
#include "client/run/RetryPrompt.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/RoguelikePlaybackManager.h"
#include "client/run/RoguelikeRecordUploader.h"
#include "client/run/RunEvents.h"
#include "client/run/UnsettledResults.h"
#include "client/run/breakpoints/BattleBreakPointController.h"
#include "client/run/quests/DPTaskEventHandler.h"
#include "client/run/tracking/RoomTrackController.h"
#include "client/session/PlayerController.h"
#include "client/ui/battle/hud/BattleHUDView.h"
#include "client/ui/common/LoadingView.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/TransitionView.h"
#include "client/ui/common/WaitingMaskView.h"
#include "client/utility/RenderFeatures.h"
#include "config/DefineExtensions.h"
#include "config/enums/Attribute.h"
#include "config/enums/Gameplay.h"
#include "config/enums/MessageType.h"
#include "config/enums/PlayMode.h"
#include "config/enums/QuestOccasion.h"
#include "config/records/GameplayScoreDefine.h"
#include "config/records/ModeDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/UIManager.h"
#include "framework/resource/PoolManager.h"
#include "framework/resource/ResLoaderManager.h"
#include "framework/stage/StageDataKeyDef.h"
#include "framework/stage/StageManager.h"
#include "network/NetManager.h"
#include "platform/time/TimeScale.h"
#include "platform/time/Waits.h"

namespace client {

using battle::GameCoreFacade;
using battle::GameStatus;
using config::PlayMode;
using network::NetManager;
using protocol::MessageID;

namespace {

// How long a multi-player run waits for the battle server to confirm the quit.
constexpr float QuitTimeoutSeconds = 5;

void SyncQuitQuests(PlayMode playMode) {
    if (playMode == PlayMode::Beat) QuestController::Instance().RequestSyncQuest(config::QuestOccasion::QuitBeat);
    if (playMode == PlayMode::Infinite)
        QuestController::Instance().RequestSyncQuest(config::QuestOccasion::QuitInfinite);
}

void HandOverScoreBonus(PlayMode playMode) {
    const auto handOver = [](auto& race) {
        const auto player = GameCoreFacade::Creature.GetPlayerCreatureInfo();
        const auto rules = GameCoreFacade::Racing.GetScoreDefine();
        race.SettlementPerceptionValue =
            player ? player->VarietyProperty()->Get(config::Attribute::Perception).ToInt() : 0;
        race.SettlementPerceptionExtraRate = rules ? rules->ExtraRate : 0;
    };
    if (const auto race = BaseRacingController::Find(playMode)) handOver(*race);
    if (playMode == PlayMode::Trophy) handOver(PointsRaceController::Instance());
}

int32_t FloorCount(const battle::Mode& mode) {
    const auto definition = mode.ModeDefine();
    return definition ? config::ModeDefineExtension::GetTotalFloorCount(*definition) : 0;
}

// Multi-player runs have no snapshots, so the core is asked.
int32_t LastPassedFloor() {
    BattleBreakPointController& breakPoints = BattleBreakPointController::Instance();
    if (!RogueLikeGame::IsStartedWithOption(BootGameOption::MultiPlayer))
        return CurrentRun::Instance().PlayMode == PlayMode::Infinite ? breakPoints.GetInfiniteModeFloor() - 1
                                                                     : breakPoints.PassedFloorIndex();
    const auto room = GameCoreFacade::Level.GetCurrentRoomInfo();
    const bool isLostDuel = battle::RGDataManager::Instance().IsPVP() && !AdventureController::Instance().IsPassed;
    if (!room || isLostDuel) return -1;
    return room->Location().mainPathFloorIndex - (room->IsCurrentRoomPasssed() ? 0 : 1);
}

} // namespace

QuitReason RogueLikeGame::GetQuitReason() const {
    int living = 0;
    for (const battle::IPlayerCreatureInfo* player : GameCoreFacade::Creature.GetPlayerList()) {
        if (player->LifeRate() == 0 && player->DeadReason() == battle::PlayerDeadReason::Quit)
            return quitOption_ == BootQuitOption::Drop ? QuitReason::Drop : QuitReason::Manual;
        if (player->LifeRate() > 0 && !player->IsGhost()) living++;
    }
    const auto room = GameCoreFacade::Level.GetCurrentRoomInfo();
    if (living == 0 && !(room && room->IsCurrentRoomPasssed())) return QuitReason::Die;
    const bool isPassed =
        BattleBreakPointController::Instance().PassedFloorIndex() >= GameCoreFacade::Level.GetPassFloorIndex() ||
        GameCoreFacade::Level.IsLevelPass();
    return isPassed ? QuitReason::Pass : QuitReason::Die;
}

void RogueLikeGame::RequestQuit(QuitReason reason, bool saveQuitResult) {
    // The result view and the death show may both ask.
    if (!run_.IsRunning() || run_.Phase() >= RunPhase::Settling) return;
    run_.MoveTo(RunPhase::Settling);
    if (run_.Option() == BootGameOption::MultiPlayer) {
        if (MultiFightController::Instance().IsRunFinished()) return Quit(false, false);
        MultiFightController::Instance().RequestMultiBattleStateChange(protocol::MultiFightState::Quit);
        const auto leave = [this] {
            NetManager::StopBattleConnection();
            Quit(false, battle::GameEnvironment::Status() != GameStatus::End); // a finished run has results
        };
        scope_.Add(WaitingMaskView::ShowWhile("MultiBattleQuit"));
        return scope_.Add(CallLater(QuitTimeoutSeconds, leave, TimeKind::Unscaled));
    }
    FightSettlement::Instance().ResetModel();
    StopHallShows();
    quitReason_ = reason;
    if (run_.Option() == BootGameOption::Playback) return Quit(false, false);
    if (DPTaskEventHandler* quests = QuestHandler()) quests->OnQuitAdventure(reason);
    EventDispatcher::TriggerEvent(EventDef::QuitingBattle, reason);
    scope_.Run(Settle(saveQuitResult));
}

// --- settling with the server

// Each step returns false if its request was refused and the player chose to leave.
Task<> RogueLikeGame::Settle(bool saveQuitResult) {
    UnsettledResults::KeepCurrent(quitReason_);
    bool goesOn = co_await BattleBreakPointController::Instance().RequestUploadFightDataBeforeStopFight();
    if (goesOn && IsRunning()) goesOn = co_await CheckSyncDpProgress();
    if (goesOn && IsRunning()) {
        UnsettledResults::KeepCurrent(quitReason_, true);
        goesOn = co_await SendStopFight(saveQuitResult);
    }
    if (!goesOn) LeaveUnsettled();
}

protocol::StopFightC2S RogueLikeGame::MakeStopFightRequest() const {
    return UnsettledResults::MakeStopFightRequest(quitReason_);
}

Task<bool> RogueLikeGame::SendStopFight(bool saveQuitResult) {
    const protocol::StopFightC2S request = MakeStopFightRequest();
    co_await ConsoleController::Instance().CheckIfSend(request.LevelId, config::PlayMode{request.PlayMode});
    const network::CallOptions options{.timeoutSeconds = 0};
    for (bool retries = true; retries; retries = co_await AskToRetryRunRequest()) {
        const auto reply = co_await NetManager::CallAsync<MessageID::StopFight>(request, options);
        if (reply) {
            ReceiveQuit(*reply, saveQuitResult);
            co_return true;
        }
        GAME_ERROR("退出游戏出错, code: {0}", static_cast<int32_t>(reply.Code));
    }
    co_return false;
}

void RogueLikeGame::ReceiveQuit(const protocol::StopFightS2C& reply, bool saveQuitResult) {
    UnsettledResults::Forget(run_.LevelID, run_.PlayMode);
    if (!data_) return;
    try {
        if (!reply.RecordUploadUrl.empty())
            RoguelikeRecordUploader::Instance().AddUploadTask(data_->LevelConstData.LevelID, RunPlayMode(),
                                                              reply.LogUploadUrl, reply.RecordUploadUrl,
                                                              reply.UploadValidDuration);
        SyncQuitQuests(RunPlayMode());
        if (!saveQuitResult) FightSettlement::Instance().AddFightResult(&reply);
    } catch (const std::exception&) { // the server has ended the run, so it must end here too
        EngineLog::CurrentException("Settling the run");
    }
    Quit(false, false);
}

// --- leaving without a settlement

// The battle can't go on, not even far enough for the player to give up.
void RogueLikeGame::Abandon() {
    TransitionView::Close();
    LoadingView::CloseImmediately();
    // The others go on, and their battle may well be sound.
    if (run_.Option() == BootGameOption::MultiPlayer) return MultiFightController::Instance().LeaveLostRun();
    MessageBoxView::ShowTips(config::MessageType::StartFightFailed);
    if (quitOption_ == BootQuitOption::Drop)
        BattleBreakPointController::Instance().RequestDropFight(run_.LevelID, run_.PlayMode);
    LeaveUnsettled();
}

// The hall would resume the run at once, and it would fail in the same way.
void RogueLikeGame::Suspend() const {
    BattleBreakPointController::Instance().Model().SuspendedBps.push_back({run_.PlayMode, run_.LevelID});
}

void RogueLikeGame::LeaveUnsettled() {
    if (!run_.IsRunning() || run_.Phase() == RunPhase::Leaving) return;
    run_.MoveTo(RunPhase::Leaving);
    if (run_.IsStartedForSinglePlayerMode()) Suspend();
    scope_.Run(LeaveInNextFrame());
}

// The caller may be inside a logic frame.
Task<> RogueLikeGame::LeaveInNextFrame() {
    co_await Frames(1);
    if (!IsRunning()) co_return;
    if (run_.Option() == BootGameOption::MultiPlayer) NetManager::StopBattleConnection();
    Quit(true, true);
    FightSettlement::Instance().LastPlayedMode = PlayMode::Others; // the hall would return to an earlier run's window
    GoToHall();
}

// --- the tear-down

void RogueLikeGame::Quit(bool forceQuit, bool quitDirectly) {
    if (!data_ || (run_.Phase() == RunPhase::Closing && !forceQuit)) return;
    run_.MoveTo(RunPhase::Closing);
    if (IsStartedForSinglePlayerMode()) {
        const bool isEndless = RunPlayMode() == PlayMode::Infinite;
        const bool willResume = forceQuit || (isEndless && quitDirectly); // also after a new login
        RoomTrackController::Instance().Unregister(data_->LevelConstData.LevelID, RunPlayMode(), willResume);
    }
    if (gameMode_) gameMode_->Release();
    TimeScale::Reset();
    SceneSkinManager::SetGroundSkinConfig({});
    if (forceQuit) {
        EndPauses();
        CloseAndRelease();
        if (run_.Option() == BootGameOption::Playback) RoguelikePlaybackManager::Clear();
        return;
    }
    if (run_.Option() == BootGameOption::MultiPlayer) {
        FightSettlement::Instance().ResetModel(); // results of an earlier run that weren't shown
        quitReason_ = LastPassedFloor() + 1 >= FloorCount(*run_.Mode) ? QuitReason::Pass : QuitReason::Die;
    }
    PlayerRecordController::Instance().RecordPlayerData(data_);
    WriteResultForStages();
    if (IsStartedForSinglePlayerMode())
        EndSinglePlayerRun(quitDirectly);
    else
        FightSettlement::Instance().LastPlayedMode = PlayMode::Others;
    TransitionView::Show(true, scope_.Guard([this, quitDirectly] { scope_.Run(FinishQuit(quitDirectly)); }));
    EndPauses();
}

// Reads the snapshot, so it must come before EndSinglePlayerRun.
void RogueLikeGame::WriteResultForStages() const {
    StageManager& stages = StageManager::Instance();
    stages.SetData(StageDataKeyDef::LevelID, PlayerRecordController::Instance().ChallengeLevelID());
    stages.SetData(StageDataKeyDef::Mode, run_.Mode);
    stages.SetData(StageDataKeyDef::AllFloorNum, FloorCount(*run_.Mode));
    stages.SetData(StageDataKeyDef::FloorIndex, LastPassedFloor());
    stages.SetData(StageDataKeyDef::IsPassed, quitReason_ == QuitReason::Pass);
    stages.SetData(StageDataKeyDef::PlayMode, run_.PlayMode);
    stages.SetData(StageDataKeyDef::BeatBalance, Value());
    if (const battle::BeatResult beat = GameCoreFacade::Racing.GetBeatResult(); beat.Define)
        stages.SetData(StageDataKeyDef::BeatBalance, GameShowsUtils::GetBeatModeBalance(beat));
}

void RogueLikeGame::EndSinglePlayerRun(bool quitDirectly) const {
    HandOverScoreBonus(run_.PlayMode);
    SyncQuitQuests(run_.PlayMode);
    FightSettlement::Instance().LastPlayedMode = run_.PlayMode;
    FightSettlement::Instance().LastLevelID = run_.LevelID;
    BattleBreakPointModel& saved = BattleBreakPointController::Instance().Model();
    saved.ClearBattleBreakPoint(run_.PlayMode, run_.LevelID, quitDirectly);
    saved.ClearQuickResumeBp();
    run_.DpTaskArchive = nullptr;
}

// The change of stage at its end releases this driver.
Task<> RogueLikeGame::FinishQuit(bool quitDirectly) {
    co_await Frames(1);
    if (!data_) co_return;
    const bool isPlayback = run_.Option() == BootGameOption::Playback;
    const bool isLostCatch = data_->GetPlayMode() == PlayMode::Catch && quitReason_ != QuitReason::Pass;
    CloseAndRelease();
    if (IsStartedForSinglePlayerMode()) PlayerController::SaveArchive();
    if (isPlayback) {
        if (RoguelikePlaybackManager::HasNext()) co_return RoguelikePlaybackManager::PlayNext();
        RoguelikePlaybackManager::Clear();
    }
    if (isPlayback || quitDirectly || isLostCatch)
        GoToHall();
    else
        GoToBattleBalance();
}

void RogueLikeGame::CloseAndRelease() {
    if (const Ref<GameEventHandler> handler = std::exchange(eventHandler_, nullptr)) handler->Release();
    if (run_.Option() == BootGameOption::Playback) battle::GameCoreProcessRecorder::SaveLog();
    Utility::EnableRenderFeature(ScanlinesRenderPassFeature::FeatureName, false);
    GameCoreFacade::Quit(); // also cleans up the behaviour-tree runtime
    BattleHUDView::Clear();
    UIManager::Instance().CloseAndDestroyImmediately(ViewFlags::EndsWithRun);
    UIManager::Instance().CloseAllInStack(true);
    PoolManager::Instance().ReleaseAll();
    ResLoaderManager::Instance().ReleaseUnusedAssets();
    data_ = nullptr;
    run_.MoveTo(RunPhase::Closed);
}

} // namespace client
