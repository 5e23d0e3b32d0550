// How a run ends: why, what the server is told, and how everything is taken down.
#include "base/EngineLog.h"
#include "base/Logger.h"
#include "base/NotBuilt.h"
#include "battle/config/ConfigData.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/levels/IRoomInfo.h"
#include "battle/levels/Mode.h"
#include "battle/rundata/BreakPoint.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "battle/shell/GameEnvironment.h"
#include "client/app/Stages.h"
#include "client/archive/Archive.h"
#include "client/debug/LogTag.h"
#include "client/features/adventure/AdventureController.h"
#include "client/features/adventure/BattleBreakPointController.h"
#include "client/features/shows/ShowSystemRefactor.h"
#include "client/presentation/GameEventHandler.h"
#include "client/run/MultiFightController.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/RoguelikePlaybackManager.h"
#include "client/run/RoguelikeRecordUploader.h"
#include "client/services/BuildInfoUtility.h"
#include "client/session/PlayerController.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/TransitionView.h"
#include "config/DefineExtensions.h"
#include "config/enums/Gameplay.h"
#include "config/enums/MessageType.h"
#include "config/enums/PlayMode.h"
#include "config/records/LevelDefine.h"
#include "config/records/ModeDefine.h"
#include "config/records/RegionDefine.h"
#include "config/records/RelicDefine.h"
#include "framework/event/EventDef.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/ModelManager.h"
#include "framework/mvc/UIID.h"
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

constexpr float LongestFarewell = 10; // seconds

// Whether the next night of the region's endless level begins with what the player has now.
bool HandsRelicsOn(PlayMode playMode, int32_t levelID, bool isPassed) {
    if (playMode != PlayMode::Infinite && !(playMode == PlayMode::Adventure && isPassed)) return false;
    for (const config::RegionDefine& region : battle::ConfigData().Region)
        if (region.InfiniteLevelNumber > 0 && region.LevelID.Get(region.InfiniteLevelNumber - 1) == levelID)
            return true;
    return false;
}

} // namespace

QuitReason RogueLikeGame::GetQuitReason() const {
    int living = 0;
    for (const battle::IPlayerCreatureInfo* player : GameCoreFacade::Creature.GetPlayerList()) {
        if (player->LifeRate() == 0 && player->DeadReason() == battle::PlayerDeadReason::Quit)
            return QuitOption == BootQuitOption::Drop ? QuitReason::Drop : QuitReason::Manual;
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
    if (option_ == BootGameOption::MultiPlayer) {
        MultiFightController::Instance().RequestMultiBattleStateChange(protocol::MultiFightState::Quit);
        // A server that is gone holds nobody.
        scope_.Add(CallLater(
            LongestFarewell, [this] { Quit(false, true); }, TimeKind::Unscaled));
        return;
    }
    if (isQuitting_) return; // the result window and the death show may both ask
    isQuitting_ = true;
    NotBuilt("SettlementController.Reset");
    IsAboutToBattle = false;
    ShowSystemRefactor::Instance().StopAll();
    quitReason_ = reason;
    saveQuitResult_ = saveQuitResult;
    if (option_ == BootGameOption::Playback) return Quit(false, false);
    EventDispatcher::TriggerEvent(EventDef::QuitingBattle, reason);
    BattleBreakPointController::Instance().RequestUploadFightDataBeforeStopFight(
        scope_.Guard([this] { scope_.Run(StopFight()); }));
}

// --- with the server

Task<> RogueLikeGame::StopFight() {
    BattleBreakPointController& breakPoints = BattleBreakPointController::Instance();
    const BattleBreakPointModel& model = breakPoints.Model();
    const battle::RoomTopologyLocation location = breakPoints.LocationInfo();
    const bool isRacing = GameCoreFacade::Racing.HasModeEnabled(config::Gameplay::Racing);
    protocol::StopFightC2S request{
        .BossRoomExchangedIndex = isRacing ? GameCoreFacade::Racing.GetBossFloorIndex() : -1,
        .PlayMode = static_cast<int32_t>(model.PlayMode),
        .QuitType = static_cast<int32_t>(quitReason_),
        .Location = protocol::RoomLocation{.MainPathFloorIndex = location.mainPathFloorIndex,
                                           .RiftId = location.riftID,
                                           .RiftFloorIndex = location.riftFloorIndex,
                                           .Cycle = location.Cycle,
                                           .InfiniteModeFloorIndex = breakPoints.GetInfiniteModeFloor() - 1},
        .Status = battle::GameEnvironment::Status() < GameStatus::Cleared ? protocol::FightRoomStatus::Die
                                                                          : protocol::FightRoomStatus::Clean,
        .LevelId = model.LevelID,
        .Version = BuildInfoUtility::GetExtendedHash()};
    if (quitReason_ == QuitReason::None) GAME_ERROR("传入了未被处理的QuitReason");
    if (HandsRelicsOn(model.PlayMode, model.LevelID, quitReason_ == QuitReason::Pass)) {
        for (const Ref<battle::RelicProto>& relic : run_->MyOwnPlayer()->Relics)
            request.Relics.push_back({.Id = relic->Cfg() ? relic->Cfg()->ID : 0,
                                      .AttributeType = static_cast<int32_t>(relic->Attribute),
                                      .AttributeValue = relic->AttributeParam.ToInt(),
                                      .Level = relic->Level});
        if (request.Relics.empty())
            GAME_LOG_T(LogTag::InfiniteMode, "无尽模式相关关卡需要拥有至少一个风物卡才能正常无尽模式流程");
    }
    const network::CallOptions options{.timeoutSeconds = 0};
    const auto reply = co_await NetManager::CallAsync<MessageID::StopFight>(request, options);
    if (!reply) {
        GAME_ERROR("退出游戏出错, code: {0}", static_cast<int32_t>(reply.Code));
        MessageBoxView::ShowTips(config::MessageType::SaveFightFailed);
        co_await LeaveUnsettled();
        co_return;
    }
    const PlayMode playMode = run_->InfiniteModeID() != 0 ? PlayMode::Infinite : run_->GetPlayMode();
    if (!reply->RecordUploadUrl.empty())
        RoguelikeRecordUploader::Instance().AddUploadTask(model.LevelID, playMode, reply->LogUploadUrl,
                                                          reply->RecordUploadUrl, reply->UploadValidDuration);
    if (playMode == PlayMode::Beat || playMode == PlayMode::Infinite) NotBuilt("QuestController.SyncOccasion");
    if (!saveQuitResult_) NotBuilt("SettlementController.AddFightResult");
    Quit(false, false);
}

// The battle can't go on, not even to let its hero give up.
void RogueLikeGame::Abandon() {
    TransitionView::Close();
    MessageBoxView::ShowTips(config::MessageType::StartFightFailed);
    if (option_ == BootGameOption::MultiPlayer)
        RequestQuit(QuitReason::Manual, false); // or the others would wait
    else
        scope_.Run(LeaveUnsettled());
}

// What the server doesn't settle can be resumed: the player is free to go.
Task<> RogueLikeGame::LeaveUnsettled() {
    co_await Frames(1); // the one that runs may be the battle's own
    Quit(true, true);
    GoToHall();
}

// --- taking it down

void RogueLikeGame::Quit(bool forceQuit, bool quitDirectly) {
    if (!run_) return;
    if (IsStartedForSinglePlayerMode()) NotBuilt("RoomTrackController.Unregister");
    if (gameMode_) gameMode_->Release();
    TimeScale::Reset();
    AdventureController::Instance().IsMultiPlayers = false;
    if (forceQuit) {
        Continue(PauseReason::Normal);
        CloseAndRelease();
        return;
    }
    NotBuilt("PlayerRecordController.RecordResult");

    BattleBreakPointController& breakPoints = BattleBreakPointController::Instance();
    BattleBreakPointModel& model = breakPoints.Model();
    StageManager& stages = StageManager::Instance();
    const auto definition = mode_->ModeDefine();
    const PlayMode playMode = model.PlayMode;
    stages.SetData(StageDataKeyDef::LevelID, model.LevelID);
    stages.SetData(StageDataKeyDef::Mode, mode_);
    stages.SetData(StageDataKeyDef::AllFloorNum,
                   definition ? config::ModeDefineExtension::GetTotalFloorCount(*definition) : 0);
    stages.SetData(StageDataKeyDef::FloorIndex, playMode == PlayMode::Infinite ? breakPoints.GetInfiniteModeFloor() - 1
                                                                               : breakPoints.PassedFloorIndex());
    stages.SetData(StageDataKeyDef::IsPassed, quitReason_ == QuitReason::Pass);
    stages.SetData(StageDataKeyDef::PlayMode, playMode);
    if (IsStartedForSinglePlayerMode()) {
        model.ClearBattleBreakPoint(playMode, model.LevelID, quitDirectly);
        PlayerController::SaveArchive();
    }

    TransitionView::Show(true, scope_.Guard([this, quitDirectly] { scope_.Run(FinishQuit(quitDirectly)); }));
    Continue(PauseReason::Normal);
}

// What it ends with ends this driver, too.
Task<> RogueLikeGame::FinishQuit(bool quitDirectly) {
    co_await Frames(1);
    if (!run_) co_return;
    const bool isPlayback = option_ == BootGameOption::Playback;
    const bool isLostCatch = run_->GetPlayMode() == PlayMode::Catch && quitReason_ != QuitReason::Pass;
    const bool isSaved = IsStartedForSinglePlayerMode();
    CloseAndRelease();
    if (isSaved) Archive::Save(ModelManager::Instance());
    if (isPlayback) {
        if (RoguelikePlaybackManager::HasNext()) {
            RoguelikePlaybackManager::PlayNext();
            co_return;
        }
        RoguelikePlaybackManager::Clear();
    }
    if (isPlayback || quitDirectly || isLostCatch)
        GoToHall();
    else
        GoToBattleBalance();
}

void RogueLikeGame::CloseAndRelease() {
    if (eventHandler_) std::exchange(eventHandler_, nullptr)->Release();
    if (option_ == BootGameOption::Playback) battle::GameCoreProcessRecorder::SaveLog();
    GameCoreFacade::Quit();
    UIManager& views = UIManager::Instance();
    for (const int32_t view : {UIID::BattleFigureView, UIID::ChatBubbleView, UIID::StoryChoiceMainView,
                               UIID::StoryBlackView, UIID::StoryClose_0View, UIID::StoryClose_1View,
                               UIID::StoryOpen_0View, UIID::StoryOpen_1View, UIID::StoryTitleView})
        views.CloseAndDestroyImmediately(view);
    views.CloseAllInStack(true);
    PoolManager::Instance().ReleaseAll();
    ResLoaderManager::Instance().ReleaseUnusedAssets();
    run_ = nullptr;
    snapshot_ = nullptr;
}

} // namespace client
