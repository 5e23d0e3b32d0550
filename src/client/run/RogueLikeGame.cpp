#include "client/run/RogueLikeGame.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "battle/levels/IRoomInfo.h"
#include "battle/levels/Mode.h"
#include "battle/rundata/BreakPoint.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "battle/shell/IComplexShows.h"
#include "battle/shell/IGameShows.h"
#include "battle/shell/Shows.h"
#include "client/app/Stages.h"
#include "client/debug/ARPGDebugConfig.h"
#include "client/debug/ConsoleController.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/items/fly/CharacterFlyExpShow.h"
#include "client/features/items/fly/FlyTokenDataManager.h"
#include "client/features/items/stuff/DropController.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/quests/QuestData.h"
#include "client/features/social/character/CharacterController.h"
#include "client/presentation/GameEventHandler.h"
#include "client/presentation/GameShows.h"
#include "client/presentation/ScoreEvents.h"
#include "client/presentation/scene/SceneSkinManager.h"
#include "client/run/MsgTranslator.h"
#include "client/run/RoguelikeMultiplayerMode.h"
#include "client/run/RoguelikePlaybackManager.h"
#include "client/run/RoguelikePlaybackMode.h"
#include "client/run/RoguelikeRecorder.h"
#include "client/run/RoguelikeSingleplayerMode.h"
#include "client/run/RunContext.h"
#include "client/run/RunEvents.h"
#include "client/run/ScopedPause.h"
#include "client/run/breakpoints/BattleBreakPointController.h"
#include "client/run/quests/FightTasks.h"
#include "client/run/tracking/RoomTrackController.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/services/AudioManager.h"
#include "client/services/shows/ShowSysManager.h"
#include "client/services/shows/ShowSystemRefactor.h"
#include "client/session/PlayerController.h"
#include "client/ui/battle/HudEvents.h"
#include "client/ui/battle/story/StoryScreenView.h"
#include "client/ui/common/LoadingView.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/TransitionView.h"
#include "client/utility/RenderFeatures.h"
#include "config/Global.h"
#include "config/enums/Gameplay.h"
#include "config/enums/MessageType.h"
#include "config/enums/PlayMode.h"
#include "config/enums/QuestOccasion.h"
#include "config/enums/RoomTimeline.h"
#include "config/records/GameplayBeatDefine.h"
#include "config/records/GlobalDefine.h"
#include "config/records/InfiniteModeDefine.h"
#include "config/records/LevelDefine.h"
#include "config/records/RoomDefine.h"
#include "engine/shell/GameTime.h"
#include "engine/shell/Settings.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/UIManager.h"
#include "framework/resource/PoolManager.h"
#include "framework/stage/StageManager.h"
#include "platform/Application.h"
#include "platform/time/TimeScale.h"
#include "platform/time/Waits.h"

#include <algorithm>

namespace client {

class BattleFigureView;
class BattleHUDView;
class BeatMainView;
class BuffProgressView;
class ChatBubbleView;
class GameMainView;
class VirtualJoystickView;

using battle::GameCoreFacade;
using config::Gameplay;
using config::PlayMode;

namespace {

constexpr int32_t LogicFps = 30;
constexpr int32_t MultiPlayerLogicFps = 15;
constexpr int32_t MaxFailedFrames = 60; // in one room
constexpr std::string_view PausedBy = "RogueLikeGame";

} // namespace

RogueLikeGame::RogueLikeGame() = default;
RogueLikeGame::~RogueLikeGame() = default;

void RogueLikeGame::OnUninitialize() {
    if (eventHandler_) {
        const Context::Scope inside(RunContext::Battle());
        Quit(true, false);
    }
    if (gameMode_) gameMode_->Release();
    TimeScale::SetPaused(PausedBy, false);
    scope_.End();
    RunContext::Leave();
}

void RogueLikeGame::Setup(BootGameOption option, const GameSetupComplete& callback) {
    if (run_) return; // a booted run keeps its mode
    if (gameMode_) gameMode_->Release();
    switch (option) {
    case BootGameOption::Single:
    case BootGameOption::SingleWithBreakPoint: gameMode_ = std::make_unique<RoguelikeSingleplayerMode>(); break;
    case BootGameOption::MultiPlayer: gameMode_ = std::make_unique<RoguelikeMultiplayerMode>(); break;
    case BootGameOption::Playback: gameMode_ = std::make_unique<RoguelikePlaybackMode>(); break;
    }
    gameMode_->Setup(callback);
}

// --- booting

void RogueLikeGame::BootGame(BootRequest request) {
    if (IsInBattleStage() || run_) return MessageBoxView::ShowTips(config::MessageType::BattleProcessWhenWrong);
    Setup(request.option); // an earlier start that failed may have left another kind of mode
    gameMode_->Yield();
    QuitOption = request.quitOption;
    option_ = lastOption_ = request.option;
    if (option_ == BootGameOption::SingleWithBreakPoint) IsAboutToBattle = true; // as after a start request
    LastPlayedMode = BattleBreakPointController::Instance().Model().PlayMode;
    mode_ = std::move(request.mode);
    EventDispatcher::TriggerEvent(EventDef::BootGame);
    TimeScale::Reset();
    ConsoleController::Instance().Reset();
    ARPGBasicConfig::Instance().ApplySettings();
    RoguelikeRecorder::Reset();
    if (!FillRunData(request)) {
        run_ = nullptr;
        IsAboutToBattle = false;
        return MessageBoxView::ShowTips(config::MessageType::StartFightFailed);
    }
    run_->LocateMyOwnPlayer(PlayerController::Instance().PlayerID);
    GAME_LOG("BootGame level:{0} option:{1}", request.level, option_);
    if (IsStartedForSinglePlayerMode()) return scope_.Run(PrepareSinglePlayerRun(request.fightID, request.level));
    EnterGame(request.fightID);
}

Task<> RogueLikeGame::PrepareSinglePlayerRun(std::string fightID, int32_t levelID) {
    AdventureController::Instance().StartRecordLevelDpNum(levelID);
    AdventureController::Instance().TrackStartFight(levelID, *run_);
    std::vector<int32_t> questIDs;
    for (const Ref<QuestData>& quest : GetFightTasksByLevel(levelID)) questIDs.push_back(quest->ID);
    if (ShouldPlayStoryInFirstFloor())
        StoryScreenView::ShowBlack();
    else
        LoadingView::Show(false);
    // If the sync fails, the run starts with the progress that the client knows.
    if (!questIDs.empty()) co_await QuestController::Instance().SyncQuests(questIDs);
    if (IsRunning()) EnterGame(fightID);
}

bool RogueLikeGame::FillRunData(const BootRequest& request) {
    BattleBreakPointController& breakPoints = BattleBreakPointController::Instance();
    snapshot_ = nullptr;
    switch (option_) {
    case BootGameOption::Playback:
        if (!RoguelikePlaybackManager::IsRecordLoaded()) {
            GAME_ERROR("playbackData is not loaded.");
            return false;
        }
        run_ = RoguelikePlaybackManager::GetCurPlaybackData().rgdata;
        snapshot_ = RoguelikePlaybackManager::GetCurPlaybackData().breakpoint;
        break;
    case BootGameOption::SingleWithBreakPoint:
        run_ = breakPoints.GeneratePlayer();
        snapshot_ = breakPoints.Model().Breakpoint;
        break;
    default:
        // The translation adds one seat for each player, so that the core never meets an empty one.
        run_ = Make<battle::RGData>();
        if (request.data) MsgTranslator::RGDataTranslate(*request.data, *run_);
        if (const auto me = run_->MyOwnPlayer())
            breakPoints.Model().FinalRoomRechallengeCount = me->FinalRoomRechallengeCount;
    }
    if (!run_ || run_->Players.empty() || !mode_) return false;
    const int32_t partners = snapshot_ ? snapshot_->Basic.PartnerCount : request.partners;
    if (partners > 0) GenerateAIPlayers(1 + std::min(partners, MaxPartners), run_->Players);
    return true;
}

bool RogueLikeGame::ShouldPlayStoryInFirstFloor() const {
    const bool skipsStory = engine::Settings::Instance().SkipStory || ARPGDebugConfig::Instance()->SkipBattleStory;
    if (!run_->IsSinglePlayerMode() || skipsStory) return false;
    const config::LevelDefine* level = run_->GetLevelConfig();
    if (level && level->PlayMode == PlayMode::Catch) return true;
    const auto& assigned = engine::Settings::Instance().AssignedRoomID;
    const int32_t roomID =
        !assigned.empty() && assigned[0] > 0 ? assigned[0] : mode_->FloorList.at(0)->GetRoomIDByIndex(0);
    const auto room = battle::ConfigData().GetRoomByID(roomID);
    if (!room || (!room->StoryHeroID.empty() && !room->StoryHeroID.Contains(run_->MyOwnPlayer()->HeroID)) ||
        (snapshot_ && snapshot_->Basic.EndLocation.mainPathFloorIndex != -1))
        return false;
    const auto endless = battle::ConfigData().GetInfiniteModeByID(run_->InfiniteModeID());
    const bool isForbidden = (level && level->GameplayType.Contains(Gameplay::DisableStoryBehaviorTree)) ||
                             (endless && endless->GameplayType.Contains(Gameplay::DisableStoryBehaviorTree));
    const int32_t place = room->StoryTimeline.IndexOf(config::RoomTimeline::AfterEnterRoom);
    return place >= 0 && room->StoryTimelineParam.Get(place) != -1 && !isForbidden;
}

void RogueLikeGame::EnterGame(const std::string& fightID) {
    GoToBattle();
    PoolManager::Instance().ReleaseAll();
    RunContext::Renew();
    eventHandler_ = Make<GameEventHandler>();
    const int32_t initSeq =
        snapshot_ ? snapshot_->Basic.Sequence : static_cast<int32_t>(run_->MyOwnPlayer()->Relics.size()) + 1;
    GameCoreFacade::Launch(run_, engine::GameMode::Game, MakeShows ? MakeShows() : Make<GameShows>(), eventHandler_,
                           initSeq);
    if (option_ == BootGameOption::Playback) battle::GameCoreProcessRecorder::InitInputLogger("[Playback]", fightID);
    if (IsStartedForSinglePlayerMode() && QuitOption != BootQuitOption::Drop)
        RoguelikeRecorder::RecordInitData(fightID, *mode_, DropController::Instance().ToDropSet(), snapshot_, *run_,
                                          mode_->Seed, {});
    if (CharacterController::Instance().IsNew()) {
        HeroController::Instance().SetFirstHeroId(config::Global::Define()->InitialHeroID);
        QuestController::Instance().RequestSyncQuest(config::QuestOccasion::HeroObtain);
    }
    scope_.Run(LoadGame());
}

Task<> RogueLikeGame::LoadGame() {
    const bool isMulti = lastOption_ == BootGameOption::MultiPlayer;
    engine::GameTime::SetFPS(isMulti ? MultiPlayerLogicFps : LogicFps, Application::Current().FrameRate());
    GAME_LOG("LoadGame with randomSeed:{0}", mode_->Seed);
    if (IsStartedForSinglePlayerMode())
        RoomTrackController::Instance().Register(run_->LevelConstData.LevelID, RunPlayMode());
    UIManager::Instance().Show<BattleHUDView>();
    AdventureController::Instance().InitBattle(mode_->ModeID);
    SceneSkinManager::LoadGroundSkinConfig();
    PreloadBeatBGM();
    ScopedPause::HoldNewRun();
    failedFrames_ = 0;
    try {
        co_await GameCoreFacade::LoadLevel(mode_, snapshot_, QuitOption == BootQuitOption::Drop);
    } catch (const std::exception& error) {
        EngineLog::Error(std::string("The level can't be loaded: ") + error.what());
        Abandon();
        co_return;
    }
    if (!IsRunning()) co_return;
    ShowBattleViews();
    EventDispatcher::TriggerEvent(EventDef::OnGameLoaded);
    if (GameCoreFacade::Racing.IsAutoCombat())
        Utility::EnableRenderFeature(ScanlinesRenderPassFeature::FeatureName, true);
    co_await Seconds(1);
    if (IsRunning()) ShowAddedChallenges();
}

void RogueLikeGame::PreloadBeatBGM() const {
    const config::LevelDefine* level = run_->GetLevelConfig();
    const int32_t index = level ? level->GameplayType.IndexOf(Gameplay::Beat) : -1;
    if (index < 0) return;
    if (const auto rules = battle::ConfigData().GetGameplayBeatByID(level->GameplayID.Get(index)))
        AudioManager::Instance().PreloadBGM(std::string(rules->BGM));
}

// The challenges that an endless run has drawn at its start.
void RogueLikeGame::ShowAddedChallenges() const {
    if (run_->InfiniteModeID() == 0 || run_->InitAddedChallenges.empty() || QuitOption == BootQuitOption::Drop) return;
    const auto room = GameCoreFacade::Level.GetCurrentRoomInfo();
    if (room && room->Location().IsFirstFloor())
        for (const battle::ChallengeProto& challenge : run_->InitAddedChallenges)
            battle::Shows::GameShows()->ComplexShows()->ShowChallengeAdded(challenge);
    EventDispatcher::TriggerEvent(EventDef::SumChallengeValueChanged);
}

PlayMode RogueLikeGame::RunPlayMode() const {
    return run_->InfiniteModeID() != 0 ? PlayMode::Infinite : run_->GetPlayMode();
}

void RogueLikeGame::StopHallShows() {
    ShowSystemRefactor::Instance().StopAll();
    TokenController::Instance().ClearFlyData();
    FlyTokenDataManager::Instance().ClearAll();
    ShowSysManager::Instance().RemoveSys<CharacterFlyExpShow>();
}

void RogueLikeGame::EnterFloor(const battle::RoomTopologyLocation& location, bool hasDoneWaves) {
    failedFrames_ = 0;
    GameCoreFacade::Level.EnterFloor(location, hasDoneWaves, scope_.Guard([this] { Abandon(); }));
}

void RogueLikeGame::ShowBattleViews() {
    const int32_t controls =
        GameCoreFacade::Racing.IsBeatMode() ? UIID::GetID<BeatMainView>() : UIID::GetID<VirtualJoystickView>();
    for (const int32_t view : {UIID::GetID<BattleFigureView>(), UIID::GetID<ChatBubbleView>(),
                               UIID::GetID<GameMainView>(), controls, UIID::GetID<BuffProgressView>()})
        UIManager::Instance().Show(view);
}

// --- running

void RogueLikeGame::Tick() {
    if (IsGamePaused || !gameMode_) return;
    RunContext::Enter();
    gameMode_->Tick();
}

void RogueLikeGame::RunFrame(const std::function<void()>& frame) {
    try {
        frame();
    } catch (const std::exception& error) {
        EngineLog::Error(std::string("A frame of the battle failed: ") + error.what());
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
    pauseReasonSet_.insert(reason);
    TimeScale::SetPaused(PausedBy, true);
    IsGamePaused = true;
    AudioManager::Instance().PauseSounds();
    if (GameCoreFacade::Racing.IsBeatMode()) AudioManager::Instance().PauseMusic();
    RoomTrackController::Instance().OnRunPaused(true);
}

void RogueLikeGame::Continue(PauseReason reason) {
    if (!CanPause()) return;
    pauseReasonSet_.erase(reason);
    if (!pauseReasonSet_.empty()) return;
    TimeScale::SetPaused(PausedBy, false);
    const bool wasPaused = std::exchange(IsGamePaused, false);
    AudioManager::Instance().ContinueSounds();
    if (GameCoreFacade::Racing.IsBeatMode()) AudioManager::Instance().ContinueMusic();
    if (wasPaused) RoomTrackController::Instance().OnRunPaused(false);
}

void RogueLikeGame::ShowBattleUI(bool showJoystick, bool showSpecialButton, bool showOtherUI) {
    IsBattleUIShowing = showOtherUI;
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
bool RogueLikeGame::IsTimeShowsSupported() const {
    return gameMode_ && gameMode_->IsTimeShowsSupported() && battle::RGDataManager::Instance().IsSinglePlayerMode();
}
std::pair<uint64_t, uint64_t> RogueLikeGame::GetFrame() const {
    return gameMode_ ? gameMode_->GetFrame() : std::pair<uint64_t, uint64_t>();
}
std::vector<int32_t> RogueLikeGame::GetPlayedHeroIDList() const {
    return GameEventHandler::GetPlayedHeroList();
}

} // namespace client
