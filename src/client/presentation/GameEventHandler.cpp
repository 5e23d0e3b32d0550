#include "client/presentation/GameEventHandler.h"

#include "base/Logger.h"
#include "battle/config/RoomData.h"
#include "battle/levels/IRoomInfo.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameEvents.h"
#include "battle/shell/IComplexShows.h"
#include "battle/shell/Shows.h"
#include "client/debug/ConsoleController.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/presentation/PlayerEvents.h"
#include "client/presentation/RoomEvents.h"
#include "client/presentation/RoomLoadEvents.h"
#include "client/presentation/ScoreEvents.h"
#include "client/run/CurrentRun.h"
#include "client/run/MultiFightController.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/RoguelikeRecorder.h"
#include "client/run/breakpoints/BattleBreakPointController.h"
#include "client/run/quests/DPTaskEventHandler.h"
#include "client/services/AudioManager.h"
#include "client/session/PlayerController.h"
#include "client/ui/battle/revive/RelaySelectionPopupView.h"
#include "client/ui/battle/revive/ReviveSelectionPopupView.h"
#include "client/ui/battle/rooms/NPCDialogView.h"
#include "client/ui/battle/story/StoryBookManager.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/enums/MessageType.h"
#include "config/records/FloorDefine.h"
#include "config/records/RoomDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/UIManager.h"
#include "platform/time/Waits.h"

namespace client {

class BattleResultView;
class FilmWndView;
class StoryBlackView;

using battle::BreakPointType;
using battle::GameCoreFacade;
using battle::GameStatus;

namespace {

constexpr float FilmFrameDelay = 2; // seconds

std::string DescribeRoom(const battle::IRoomInfo& room) {
    return Format("stageID:{0} roomID:{1} roomLayoutID:{2} location:{3}", room.FloorDef() ? room.FloorDef()->ID : 0,
                  room.ExtRoomDef()->ID, room.InrRoomDef() ? room.InrRoomDef()->ID : 0, room.Location());
}

// The rooms of a party or of a record aren't those of the selected level.
void RecordChallengeProgress(const battle::IRoomInfo& room) {
    if (!RogueLikeGame::IsStartedForSinglePlayerMode()) return;
    const Ref<LevelData> level = AdventureController::Instance().ChallengeLevelData();
    level->SetModeProgress(level->CurrentModeID, room.Location().mainPathFloorIndex + 1);
}

void PlayBothStories(const Action& then) {
    StoryBookManager::Instance().PlayOpeningStory([then] { StoryBookManager::Instance().PlayEndStory(then); });
}

} // namespace

GameEventHandler::GameEventHandler() {
    if (RogueLikeGame::IsStartedForSinglePlayerMode()) taskHandler_ = Make<DPTaskEventHandler>();
}

GameEventHandler::~GameEventHandler() = default;

void GameEventHandler::Release() {
    if (taskHandler_) taskHandler_->Release();
    scope_.End();
}

battle::IDPTaskEventHandler* GameEventHandler::DPTaskEvent() {
    return taskHandler_.Get();
}

bool GameEventHandler::IsPlayback() {
    return RogueLikeGame::IsStartedWithOption(BootGameOption::Playback);
}

void GameEventHandler::CloseRevivePopups() {
    ReviveSelectionPopupView::CloseRelayView();
    RelaySelectionPopupView::CloseRelayView();
}

// --- stories

void GameEventHandler::OnFirstMonsterCreated(battle::IRoomInfo*) {
    GAME_LOG_T(LogTag, "OnFirstMonsterCreated");
    StoryBookManager::Instance().PlayOpeningStory();
}

void GameEventHandler::OnStoryStageBegin() {
    EventDispatcher::TriggerEvent(EventDef::OnStoryStageChanged, true);
    scope_.Add(CallLater(FilmFrameDelay, [] {
        if (!IsPlayback() && battle::GameEnvironment::Status() == GameStatus::Story)
            UIManager::Instance().Show<FilmWndView>();
    }));
}

void GameEventHandler::OnStoryStageEnd() {
    EventDispatcher::TriggerEvent(EventDef::OnStoryStageChanged, false);
    if (!IsPlayback()) UIManager::Instance().Close<FilmWndView>();
}

// --- rooms

void GameEventHandler::OnRoomLoading(battle::IRoomInfo* room, bool, bool) {
    GAME_LOG_T(LogTag, "OnRoomLoading {0}", DescribeRoom(*room));
    CountMonsters(0);
    EventDispatcher::TriggerEvent(EventDef::RoomLoading, room);
    StoryBookManager::Instance().LoadStory(room->ExtRoomDef()->OpeningStory, room->ExtRoomDef()->EndStory);
}

void GameEventHandler::OnEnterFirstRoom() {
    RoguelikeRecorder::FlushDataAndFrames(GameCoreFacade::Level.GetKeyData(), false);
    BattleBreakPointController::Instance().SetBreakPoint(BreakPointType::Default, {}, {}, GameStatus::End);
}

void GameEventHandler::OnRoomLoaded(battle::IRoomInfo* room, bool hasDoneWaves, bool hasBossPerformance) {
    GAME_LOG_T(LogTag, "OnRoomLoaded {0} hasDoneWaves:{1} hasBossPerformance:{2}", DescribeRoom(*room), hasDoneWaves,
               hasBossPerformance);
    if (GameCoreFacade::Racing.GetBeatBGM().empty())
        AudioManager::Instance().PlayBgMusic(room->ExtRoomDef()->BGM, true);
    else
        AudioManager::Instance().StopBgMusic(false); // the beat mode plays its own
    EventDispatcher::TriggerEvent(EventDef::RoomLoaded, room, hasDoneWaves, hasBossPerformance);
    if (hasDoneWaves) RecordChallengeProgress(*room);
    RogueLikeGame::Instance().BattleReady(hasBossPerformance, room, hasDoneWaves);
}

void GameEventHandler::OnBattleStageBegin() {
    GAME_LOG_T(LogTag, "OnBattleStageBegin");
    UIManager::Instance().Close<StoryBlackView>(); // if no story has lifted it
    EventDispatcher::TriggerEvent(EventDef::OnBattleStageBegin);
}

void GameEventHandler::OnRoomWaveCleaned(battle::IRoomInfo* room, int32_t waveIndex, int32_t totalWave) {
    GAME_LOG_T(LogTag, "OnRoomWaveCleaned {0} waveIndex:{1} totalWave:{2}", DescribeRoom(*room), waveIndex, totalWave);
    EventDispatcher::TriggerEvent(EventDef::RoomWaveCleaned, room, waveIndex, totalWave);
}

void GameEventHandler::OnRoomCleaned(battle::IRoomInfo* room, bool passed, config::RoomClearEvent eventType,
                                     int32_t eventID) {
    GAME_LOG_T(LogTag, "OnRoomCleaned {0} passed:{1}", DescribeRoom(*room), passed);
    RecordChallengeProgress(*room);
    const auto raise =
        scope_.Guard([=] { EventDispatcher::TriggerEvent(EventDef::RoomCleaned, room, passed, eventType, eventID); });
    StoryBookManager::Instance().PlayEndStory(raise);
    if (passed) CloseRevivePopups();
    ReportDeveloperCommands();
}

void GameEventHandler::OnEnterDoor(battle::IRoomInfo* room, bool passed, bool hasDoneWaves,
                                   const battle::RoomTopologyLocation& nextLocation) {
    GAME_LOG_T(LogTag, "OnEnterDoor {0} passed:{1}", DescribeRoom(*room), passed);
    GuideManager::Trigger(GuideOccasion::EnterGate);
    EventDispatcher::TriggerEvent(EventDef::EnterDoor, room, passed);
    RogueLikeGame::Instance().HandleEnterDoor(room, passed, hasDoneWaves, nextLocation);
    NPCDialogView::Close();
    ReportDeveloperCommands();
}

void GameEventHandler::ReportDeveloperCommands() {
    const CurrentRun& run = CurrentRun::Instance();
    scope_.Run(ConsoleController::Instance().CheckIfSend(run.LevelID, run.PlayMode));
}

void GameEventHandler::OnRequestShowingGate() {
    EventDispatcher::TriggerEvent(EventDef::RequestShowingGate);
}

void GameEventHandler::OnShowGate() {
    PlayBothStories({});
    EventDispatcher::TriggerEvent(EventDef::OpenDoor);
}

void GameEventHandler::OnRoomTimeout() {
    if (RogueLikeGame::Instance().IsQuitting()) return; // the result waits for the server
    if (RogueLikeGame::IsStartedWithOption(BootGameOption::MultiPlayer))
        return MultiFightController::Instance().EndForgottenRun();
    if (UIManager::Instance().IsOpen<BattleResultView>()) return; // the run is over, and the page waits for a tap
    RogueLikeGame::Instance().Pause(PauseReason::Normal);
    MessageBoxView::Show(config::MessageType::RoomTimeout, [] { PlayerController::Instance().ReqLogout(); });
}

void GameEventHandler::OnGameEnd(const battle::BattleKeyData& data) {
    GAME_LOG_T(LogTag, "OnGameEnd CurHP:{0} Power:{1} Anger:{2}", data.CurHP, data.CurPower, data.CurAnger);
    RoguelikeRecorder::FlushDataAndFrames(data, true);
    battle::Shows::GameShows()->ComplexShows()->CloseAllUI();
}

// --- room events and play modes

void GameEventHandler::OnRogueEvent(int32_t eventIndex, battle::RogueEventStage eventStage, const engine::Table* args) {
    GAME_LOG_T(LogTag, "OnRogueEvent eventIndex:{0} eventStage:{1}", eventIndex, eventStage);
    const Action raise = scope_.Guard([=] {
        EventDispatcher::TriggerEvent(EventDef::RogueEvent, eventIndex, eventStage, const_cast<engine::Table*>(args));
    });
    if (eventStage == battle::RogueEventStage::KeeperAppear)
        PlayBothStories(raise);
    else
        raise();
}

void GameEventHandler::OnRacingEvent(battle::RacingEvent racingEvent, const engine::Table* args) {
    GAME_LOG_T(LogTag, "OnRacingEvent racingEvent:{0}", racingEvent);
    EventDispatcher::TriggerEvent(EventDef::RacingEvent, racingEvent, const_cast<engine::Table*>(args));
}

void GameEventHandler::OnRoomChallengeEvent(battle::RoomChallengeEvent challengeEvent, const engine::Table* args) {
    if (challengeEvent != battle::RoomChallengeEvent::UpdateTimer) // that comes with every tick
        GAME_LOG_T(LogTag, "OnRoomChallengeEvent challengeEvent:{0}", challengeEvent);
    EventDispatcher::TriggerEvent(EventDef::RoomChallengeEvent, challengeEvent, const_cast<engine::Table*>(args));
}

void GameEventHandler::OnLevelChallengeChanged() {
    EventDispatcher::TriggerEvent(EventDef::SumChallengeValueChanged);
}

void GameEventHandler::OnSettingsChanged(battle::SettingsField field) {
    EventDispatcher::TriggerEvent(EventDef::SettingsChanged, field);
}

void GameEventHandler::OnBeatUIEvent(config::BeatUIEffect uiEffect) {
    EventDispatcher::TriggerEvent(EventDef::OnBeatUIEvent, uiEffect);
}

void GameEventHandler::OnFeedbackEvent(battle::BeatOccasion occasion, bool wrongCmd,
                                       battle::BeatFeedbackType feedbackType) {
    EventDispatcher::TriggerEvent(EventDef::OnFeedbackEvent, occasion, wrongCmd, feedbackType);
}

void GameEventHandler::OnBeatModeScoreChanged(int32_t currentScore) {
    EventDispatcher::TriggerEvent(EventDef::OnBeatModeScoreChanged, currentScore);
}

void GameEventHandler::OnWaveGapTimeEnable(bool enabled, int32_t wave, int32_t totalWave) {
    EventDispatcher::TriggerEvent(EventDef::OnWaveGapTimeEnable, enabled, wave, totalWave);
}

void GameEventHandler::OnWaveCountdownUpdate(int32_t countdown) {
    EventDispatcher::TriggerEvent(EventDef::OnWaveCountdownUpdate, countdown);
}

} // namespace client
