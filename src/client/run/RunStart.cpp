// How a run starts, from top to bottom: the request in the hall, the server's reply, the boot, the battle and its first
// room. A resumed run and a playback begin at BootGame. So does a multi-player run, once the battle server is
// connected.
#include "base/EngineLog.h"
#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "battle/levels/IRoomInfo.h"
#include "battle/levels/Mode.h"
#include "battle/rundata/BreakPoint.h"
#include "battle/rundata/RGData.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "battle/shell/IComplexShows.h"
#include "battle/shell/IGameShows.h"
#include "battle/shell/Shows.h"
#include "client/app/Stages.h"
#include "client/debug/ARPGDebugConfig.h"
#include "client/debug/ConsoleController.h"
#include "client/debug/LogTag.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/LevelData.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroData.h"
#include "client/features/items/stuff/DropController.h"
#include "client/features/items/stuff/StuffData.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/progress/quests/QuestData.h"
#include "client/presentation/GameEventHandler.h"
#include "client/presentation/GameShows.h"
#include "client/presentation/ScoreEvents.h"
#include "client/presentation/scene/SceneSkinManager.h"
#include "client/run/BattleArchive.h"
#include "client/run/MsgTranslator.h"
#include "client/run/MultiFightController.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/RoguelikeMultiplayerMode.h"
#include "client/run/RoguelikePlaybackManager.h"
#include "client/run/RoguelikePlaybackMode.h"
#include "client/run/RoguelikeRecorder.h"
#include "client/run/RoguelikeSingleplayerMode.h"
#include "client/run/RunContext.h"
#include "client/run/RunEvents.h"
#include "client/run/RunRecords.h"
#include "client/run/ScopedPause.h"
#include "client/run/UnsettledResults.h"
#include "client/run/breakpoints/BattleBreakPointController.h"
#include "client/run/quests/FightTasks.h"
#include "client/run/tracking/RoomTrackController.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/services/AppConst.h"
#include "client/services/AudioManager.h"
#include "client/session/PlayerController.h"
#include "client/ui/battle/HudEvents.h"
#include "client/ui/battle/story/StoryScreenView.h"
#include "client/ui/common/LoadingView.h"
#include "client/ui/common/MessageBoxView.h"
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
#include "engine/shell/GameEnvironment.h"
#include "engine/shell/GameTime.h"
#include "engine/shell/Settings.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/UIManager.h"
#include "framework/resource/PoolManager.h"
#include "network/NetManager.h"
#include "network/NetworkEvents.h"
#include "network/ServerEntry.h"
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
using config::MessageType;
using config::PlayMode;
using network::NetManager;
using protocol::MessageID;

// --- the request

void RogueLikeGame::RequestStartFight(FightRequest request) {
    AdventureController& adventure = AdventureController::Instance();
    if (!request.cost) {
        const Ref<LevelData> level = adventure.GetLevelData(request.level);
        request.cost = StuffFactory::GenerateToken(level->EnergyCostType(), level->ActualEnergyCost());
    }
    if (!CheckCanStartFight(request.cost)) return;
    if (run_.IsBusy()) return GAME_WARNING("重复请求开始战斗");
    const auto level = battle::ConfigData().GetLevelByID(request.level);
    if (request.playMode == PlayMode::Others && level) request.playMode = level->PlayMode;
    if (UnsettledResults::IsWaiting(request.level, request.playMode)) return AskToSendLastResult();
    if (IsSavedRunWaiting(request)) return AskToReplaceSavedRun(std::move(request));
    if (request.mode == 0) request.mode = adventure.GetModeIDBySelectLevel(request.level);
    adventure.SelectChallengeLevel(request.level, request.mode);
    if (!request.seed) request.seed = adventure.GenRandomSeed(); // may depend on the selected level
    scope_.Run(OrGiveUp(StartFight(std::move(request))));
}

Task<> RogueLikeGame::StartFight(FightRequest request) {
    const Subscription requested = run_.Request();
    AdventureController& adventure = AdventureController::Instance();
    Ref<battle::Mode> mode = adventure.GenerateMode(request.level, request.mode, *request.seed);
    if (!mode) co_return MessageBoxView::ShowTips(MessageType::StartFightFailed);
    if (request.testHero != 0) {
        const auto hero = HeroController::Instance().TryGetHeroData(request.testHero);
        if (!hero || !hero->IsActivated())
            co_return GAME_ERROR("该英雄无法进入测试战斗, heroID: {0}", request.testHero);
        HeroController::Instance().TestFightHeroID = request.testHero;
    }

    const protocol::StartFightC2S message{.ModeId = request.mode,
                                          .LevelId = request.level,
                                          .RoomTypes = MsgTranslator::GetRoomTypes(*mode),
                                          .PlayMode = static_cast<int32_t>(request.playMode),
                                          .PickHero = request.testHero};
    const network::CallOptions options{.timeoutSeconds = 0};
    const auto reply = co_await NetManager::CallAsync<MessageID::StartFight>(message, options);
    if (!reply || !reply->Data || !IsValidFightID(reply->FightId))
        co_return GAME_ERROR("开始战斗失败, code: {0}, msg is NULL? {1}", static_cast<int32_t>(reply.Code),
                             !reply.Get());

    const int32_t serverMode = reply->Data->Level.OrEmpty().ModeId;
    if (serverMode != request.mode)
        if (const auto other = adventure.GenerateMode(request.level, serverMode, *request.seed)) mode = other;
    TakeNewRun(*reply, request, mode);
    StopHallShows();
    PlayerController::Instance().AccCreateFightCount++;
    BootGame({.option = BootGameOption::Single,
              .fightID = reply->FightId + "_0",
              .level = request.level,
              .mode = mode,
              .data = std::make_shared<const protocol::RGData>(*reply->Data),
              .partners = request.partners});
}

// The server has accepted the run. It can be resumed from its first save on, which is made in the first room.
void RogueLikeGame::TakeNewRun(const protocol::StartFightS2C& reply, const FightRequest& request,
                               Ref<battle::Mode> mode) {
    BattleBreakPointController& breakPoints = BattleBreakPointController::Instance();
    breakPoints.SetLevelAndMode(request.level, std::move(mode));
    run_.PlayMode = request.playMode;
    run_.FightID = reply.FightId;
    run_.Key = reply.SecretKey;
    run_.TicketsCostNum = request.cost->Num;
    run_.ResumeCount = 0;
    run_.IsPrivilegeArchive = false;
    run_.Breakpoint = nullptr;
    run_.DpTaskArchive = nullptr;
    BattleArchive::Remove(request.level, request.playMode); // the run before has ended
    BattleArchive::SaveInfo(request.level, request.playMode, {reply.FightId, {0}, run_.Mode}, run_.Key);
    if (request.onStarted) request.onStarted();
    breakPoints.Model().SetQuickResumeBp(request.playMode, request.level);
    breakPoints.Model().AddBattleBreakPoint(request.playMode, request.level);
    breakPoints.SetModeDropList(DropController::Instance().InitDropList(reply.DropList));
}

// --- the boot

void RogueLikeGame::BootGame(BootRequest request) {
    const bool isRequested = run_.Phase() == RunPhase::Requested && request.option == BootGameOption::Single;
    if (IsInBattleStage() || (run_.IsBusy() && !isRequested))
        return MessageBoxView::ShowTips(MessageType::BattleProcessWhenWrong);
    scope_.Run(OrGiveUp(Boot(std::move(request))));
}

Task<> RogueLikeGame::Boot(BootRequest request) {
    run_.Boot(request.option);
    quitOption_ = request.quitOption;
    CreateGameMode();
    EventDispatcher::TriggerEvent(EventDef::BootGame);
    TimeScale::Reset();
    ConsoleController::Instance().Reset();
    ARPGBasicConfig::Instance().ApplySettings();
    RoguelikeRecorder::Reset();

    Ref<battle::BreakPoint> snapshot; // of a run that was interrupted
    if (request.option == BootGameOption::SingleWithBreakPoint) snapshot = run_.Breakpoint;
    if (request.option == BootGameOption::Playback && RoguelikePlaybackManager::IsRecordLoaded())
        snapshot = RoguelikePlaybackManager::GetCurPlaybackData().breakpoint;
    data_ = MakeRunData(request, snapshot.Get());
    if (!data_ || data_->Players.empty() || !request.mode) co_return GiveUpStart();
    data_->LocateMyOwnPlayer(PlayerController::Instance().PlayerID);
    BattleBreakPointController::Instance().SetLevelAndMode(request.level, request.mode);
    GAME_LOG("BootGame level:{0} option:{1}", request.level, request.option);

    if (IsStartedForSinglePlayerMode()) co_await PrepareSinglePlayerRun(snapshot.Get());
    if (!IsRunning()) co_return;
    EnterGame(request.fightID, snapshot);
    co_await LoadGame(snapshot);
}

void RogueLikeGame::CreateGameMode() {
    if (gameMode_) gameMode_->Release();
    switch (run_.Option()) {
    case BootGameOption::Single:
    case BootGameOption::SingleWithBreakPoint: gameMode_ = std::make_unique<RoguelikeSingleplayerMode>(); break;
    case BootGameOption::MultiPlayer: gameMode_ = std::make_unique<RoguelikeMultiplayerMode>(); break;
    case BootGameOption::Playback: gameMode_ = std::make_unique<RoguelikePlaybackMode>(); break;
    }
    gameMode_->Setup();
    gameMode_->Yield();
}

Ref<battle::RGData> RogueLikeGame::MakeRunData(const BootRequest& request, const battle::BreakPoint* snapshot) {
    Ref<battle::RGData> data;
    switch (request.option) {
    case BootGameOption::Playback:
        if (!RoguelikePlaybackManager::IsRecordLoaded()) {
            GAME_ERROR("playbackData is not loaded.");
            return nullptr;
        }
        data = RoguelikePlaybackManager::GetCurPlaybackData().rgdata;
        break;
    case BootGameOption::SingleWithBreakPoint: data = BattleBreakPointController::Instance().GeneratePlayer(); break;
    default:
        // The translation adds one seat for each player, so that the core never meets an empty one.
        data = Make<battle::RGData>();
        if (request.data) MsgTranslator::RGDataTranslate(*request.data, *data);
        if (const auto me = data->MyOwnPlayer()) run_.FinalRoomRechallengeCount = me->FinalRoomRechallengeCount;
    }
    const int32_t partners = snapshot ? snapshot->Basic.PartnerCount : request.partners;
    if (data && !data->Players.empty() && partners > 0)
        GenerateAIPlayers(1 + std::min(partners, MaxPartners), data->Players);
    return data;
}

// Covers the screen and fetches the progress of the run's quests.
Task<> RogueLikeGame::PrepareSinglePlayerRun(const battle::BreakPoint* snapshot) {
    AdventureController::Instance().StartRecordLevelDpNum(run_.LevelID);
    AdventureController::Instance().TrackStartFight(run_.LevelID, *data_);
    std::vector<int32_t> questIDs;
    for (const Ref<QuestData>& quest : GetFightTasksByLevel(run_.LevelID)) questIDs.push_back(quest->ID);
    if (ShouldPlayStoryInFirstFloor(snapshot))
        StoryScreenView::ShowBlack();
    else
        LoadingView::Show(false);
    // If the sync fails, the run starts with the progress that the client knows.
    if (!questIDs.empty()) co_await QuestController::Instance().SyncQuests(questIDs);
}

bool RogueLikeGame::ShouldPlayStoryInFirstFloor(const battle::BreakPoint* snapshot) const {
    const bool skipsStory = engine::Settings::Instance().SkipStory || ARPGDebugConfig::Instance()->SkipBattleStory;
    if (!data_->IsSinglePlayerMode() || skipsStory) return false;
    const config::LevelDefine* level = data_->GetLevelConfig();
    if (level && level->PlayMode == PlayMode::Catch) return true;
    const auto& assigned = engine::Settings::Instance().AssignedRoomID;
    const int32_t roomID =
        !assigned.empty() && assigned[0] > 0 ? assigned[0] : run_.Mode->FloorList.at(0)->GetRoomIDByIndex(0);
    const auto room = battle::ConfigData().GetRoomByID(roomID);
    if (!room || (!room->StoryHeroID.empty() && !room->StoryHeroID.Contains(data_->MyOwnPlayer()->HeroID)) ||
        (snapshot && snapshot->Basic.EndLocation.mainPathFloorIndex != -1))
        return false;
    const auto endless = battle::ConfigData().GetInfiniteModeByID(data_->InfiniteModeID());
    const bool isForbidden = (level && level->GameplayType.Contains(Gameplay::DisableStoryBehaviorTree)) ||
                             (endless && endless->GameplayType.Contains(Gameplay::DisableStoryBehaviorTree));
    const int32_t place = room->StoryTimeline.IndexOf(config::RoomTimeline::AfterEnterRoom);
    return place >= 0 && room->StoryTimelineParam.Get(place) != -1 && !isForbidden;
}

// --- the battle

void RogueLikeGame::EnterGame(const std::string& fightID, const Ref<battle::BreakPoint>& snapshot) {
    run_.MoveTo(RunPhase::Loading);
    GoToBattle();
    PoolManager::Instance().ReleaseAll();
    RunContext::Renew();
    eventHandler_ = Make<GameEventHandler>();
    const int32_t initSeq =
        snapshot ? snapshot->Basic.Sequence : static_cast<int32_t>(data_->MyOwnPlayer()->Relics.size()) + 1;
    GameCoreFacade::Launch(data_, engine::GameMode::Game, MakeShows ? MakeShows() : Make<GameShows>(), eventHandler_,
                           initSeq);
    if (run_.Option() == BootGameOption::Playback)
        battle::GameCoreProcessRecorder::InitInputLogger("[Playback]", fightID);
    if (IsStartedForSinglePlayerMode() && quitOption_ != BootQuitOption::Drop)
        RoguelikeRecorder::RecordInitData(fightID, *run_.Mode, DropController::Instance().ToDropSet(), snapshot, *data_,
                                          run_.Mode->Seed, {});
    if (CharacterController::Instance().IsNew()) {
        HeroController::Instance().SetFirstHeroId(config::Global::Define()->InitialHeroID);
        QuestController::Instance().RequestSyncQuest(config::QuestOccasion::HeroObtain);
    }
}

// Once the room has loaded, GameEventHandler::OnRoomLoaded lets the game mode begin.
Task<> RogueLikeGame::LoadGame(Ref<battle::BreakPoint> snapshot) {
    engine::GameTime::SetFPS(AppConst::CurGameLogicFPS(), Application::Current().FrameRate());
    GAME_LOG("LoadGame with randomSeed:{0}", run_.Mode->Seed);
    if (IsStartedForSinglePlayerMode())
        RoomTrackController::Instance().Register(data_->LevelConstData.LevelID, RunPlayMode());
    UIManager::Instance().Show<BattleHUDView>();
    AdventureController::Instance().InitBattle(run_.Mode->ModeID);
    SceneSkinManager::LoadGroundSkinConfig();
    PreloadBeatBGM();
    ScopedPause::HoldNewRun();
    failedFrames_ = 0;
    co_await GameCoreFacade::LoadLevel(run_.Mode, snapshot, quitOption_ == BootQuitOption::Drop);
    if (!IsRunning()) co_return;
    if (run_.Phase() == RunPhase::Loading) run_.MoveTo(RunPhase::Playing);
    ShowBattleViews();
    EventDispatcher::TriggerEvent(EventDef::OnGameLoaded);
    if (GameCoreFacade::Racing.IsAutoCombat())
        Utility::EnableRenderFeature(ScanlinesRenderPassFeature::FeatureName, true);
    co_await Seconds(1);
    if (IsRunning()) ShowAddedChallenges();
}

void RogueLikeGame::PreloadBeatBGM() const {
    const config::LevelDefine* level = data_->GetLevelConfig();
    const int32_t index = level ? level->GameplayType.IndexOf(Gameplay::Beat) : -1;
    if (index < 0) return;
    if (const auto rules = battle::ConfigData().GetGameplayBeatByID(level->GameplayID.Get(index)))
        AudioManager::Instance().PreloadBGM(std::string(rules->BGM));
}

void RogueLikeGame::ShowBattleViews() {
    const int32_t controls =
        GameCoreFacade::Racing.IsBeatMode() ? UIID::GetID<BeatMainView>() : UIID::GetID<VirtualJoystickView>();
    for (const int32_t view : {UIID::GetID<BattleFigureView>(), UIID::GetID<ChatBubbleView>(),
                               UIID::GetID<GameMainView>(), controls, UIID::GetID<BuffProgressView>()})
        UIManager::Instance().Show(view);
}

// The challenges that an endless run has drawn at its start.
void RogueLikeGame::ShowAddedChallenges() const {
    if (data_->InfiniteModeID() == 0 || data_->InitAddedChallenges.empty() || quitOption_ == BootQuitOption::Drop)
        return;
    const auto room = GameCoreFacade::Level.GetCurrentRoomInfo();
    if (room && room->Location().IsFirstFloor())
        for (const battle::ChallengeProto& challenge : data_->InitAddedChallenges)
            battle::Shows::GameShows()->ComplexShows()->ShowChallengeAdded(challenge);
    EventDispatcher::TriggerEvent(EventDef::SumChallengeValueChanged);
}

// --- a start that fails

// Whatever goes wrong on the way into the first room, the player is told and can start again.
Task<> RogueLikeGame::OrGiveUp(Task<> steps) {
    try {
        co_await steps;
        co_return;
    } catch (const std::exception&) {
        EngineLog::CurrentException("The start of a run");
    }
    if (run_.Phase() < RunPhase::Playing) GiveUpStart();
}

void RogueLikeGame::GiveUpStart() {
    if (IsInBattleStage()) return Abandon();
    const bool isResumed = run_.IsStartedWithOption(BootGameOption::SingleWithBreakPoint);
    data_ = nullptr;
    run_.MoveTo(RunPhase::None);
    UIManager::Instance().Close<StoryBlackView>();
    LoadingView::CloseImmediately();
    MessageBoxView::ShowTips(MessageType::StartFightFailed);
    if (!isResumed) return;
    Suspend(); // the hall may not have opened yet
    GoToHall();
}

// --- multi-player runs

void RogueLikeGame::OnInitialize() {
    const auto log = [](std::string_view text) { return [text] { GAME_LOG_T(LogTag::BattleConnection, text); }; };
    scope_.Add(EventDispatcher::Listen(BattleServerEvent::ConnectionSuccess,
                                       Bind<&RogueLikeGame::OnBattleServerConnected>(this)));
    scope_.Add(EventDispatcher::Listen(BattleServerEvent::ConnectionFailed, Action(log("战斗会话连接失败"))));
    scope_.Add(EventDispatcher::Listen(BattleServerEvent::StopConnection, Action(log("战斗会话连接断开"))));
}

void RogueLikeGame::SetupMultiGame(const protocol::MultiBattleLoadingS2C& s2c) {
    if (run_.IsBusy()) return GAME_WARNING("A room starts while another run is on, and is ignored.");
    const protocol::RGData& data = s2c.Data.OrEmpty();
    const protocol::FightLevel& level = data.Level.OrEmpty();
    roomRun_ = BootRequest{.option = BootGameOption::MultiPlayer,
                           .level = level.LevelId,
                           .mode = battle::Mode::FromJson(level.Mode), // throws if the layout can't be played
                           .data = std::make_shared<const protocol::RGData>(data)};
    network::ServerEntry::SetBattleServer(s2c.Ip, s2c.Port);
    const int64_t player = PlayerController::Instance().PlayerID;
    const uint64_t room = MultiFightController::Instance().RoomID;
    GAME_LOG_T(LogTag::BattleConnection, "开始战斗会话, ip: {0}:{1}, playerID: {2}, RoomID: {3}", s2c.Ip, s2c.Port,
               player, room);
    NetManager::StartBattleConnection(player, room);
}

// Also raised after each reconnect, when the run just goes on.
void RogueLikeGame::OnBattleServerConnected() {
    if (run_.IsBooted() || !roomRun_) return;
    GAME_LOG_T(LogTag::BattleConnection, "战斗会话连接成功，准备进入战斗, LevelID: {0}, Mode: {1}", roomRun_->level,
               roomRun_->mode->ModeID);
    // Otherwise the result screens would be those of the last run's play mode.
    if (const auto level = battle::ConfigData().GetLevelByID(roomRun_->level)) run_.PlayMode = level->PlayMode;
    BootGame(*std::exchange(roomRun_, std::nullopt));
}

} // namespace client
