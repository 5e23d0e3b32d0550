/*
 * Measures how long the player fights, idles and uses event windows in each room, and counts some
 * actions there, by listening to events between Register and Unregister. Loading a room resets the
 * counters, and its loaded event restarts the timers. The end of the fight hands over from the
 * fight timer to the idle timer, and an event window pauses the idle timer while its own timer
 * runs. Readings reach the level record through Store, which needs a current room, and several
 * steps also send a report built by RunReports.
 */
#include "client/run/tracking/RoomTrackController.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "battle/config/SkillTypes.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/levels/IRoomInfo.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameEvents.h"
#include "battle/skills/ISkillInfo.h"
#include "client/analytics/EventTracker.h"
#include "client/debug/ARPGDebugConfig.h"
#include "client/debug/LogTag.h"
#include "client/features/adventure/challenge/views/BranchLevelPopupView.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/LevelData.h"
#include "client/features/adventure/map/LevelRecordModel.h"
#include "client/presentation/PlayerEvents.h"
#include "client/presentation/PlayerLifeEvents.h"
#include "client/presentation/RoomEvents.h"
#include "client/presentation/RoomLoadEvents.h"
#include "client/run/CurrentRun.h"
#include "client/run/InputEvents.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/RunEvents.h"
#include "client/run/breakpoints/BattleBreakPointController.h"
#include "client/run/tracking/RoomCloseData.h"
#include "client/run/tracking/RunReports.h"
#include "client/run/tracking/StopWatchOverlay.h"
#include "client/run/tracking/TimeRecorder.h"
#include "client/services/CrashReportHelper.h"
#include "client/ui/battle/pause/PauseEvents.h"
#include "client/ui/battle/rooms/KeeperEvents.h"
#include "config/enums/RoomTimeline.h"
#include "config/records/LevelDefine.h"
#include "config/records/RoomDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/Registry.h"
#include "platform/time/TimeScale.h"

namespace client {

using battle::GameCoreFacade;
using battle::GameStatus;
using config::RoomClearEvent;

CONTROLLER(RoomTrackController)

namespace {

bool IsRunPaused() {
    // HasInstance is asked first, so that the answer outside a run is simply false and Instance
    // isn't reached.
    return RogueLikeGame::HasInstance() && RogueLikeGame::Instance().IsGamePaused();
}

// During a story or a pause the timer waits for its end.
void StartRoomTimer(const std::string& key) {
    const bool startNow = battle::GameEnvironment::Status() != GameStatus::Story && !IsRunPaused();
    TimeRecorder::Instance().StartRecord(key, false, startNow);
}

void PauseRoomTimers() {
    TimeRecorder::Instance().PauseAll();
}

void ResumeRoomTimers() {
    // A story or a revive window can end while the game itself is still paused. The timers then
    // stay stopped until a later call finds the pause lifted.
    if (!IsRunPaused()) TimeRecorder::Instance().ResumeAll();
}

} // namespace

RoomTrackController::RoomTrackController() : levelRecordModel_(Make<LevelRecordModel>()) {}
RoomTrackController::~RoomTrackController() = default;

void RoomTrackController::OnModuleInitialize() {
    // Takes the place of the model that the constructor made. Whatever was put into that first one
    // is left behind, so Register belongs after this call.
    levelRecordModel_ = Ref<LevelRecordModel>(GetModel<LevelRecordModel>());
}

void RoomTrackController::Register(int32_t levelID, config::PlayMode playMode) {
    // Ends the listeners of an earlier run that wasn't unregistered, or each event would be
    // handled twice.
    tracking_.End();
    player_ = nullptr;
    room_.reset();
    levelRecordModel_->LoadArchive();
    levelRecordModel_->SetCurRecord(levelID, playMode);
    ListenToBattle();
    ListenToViews();
    if (ARPGDebugConfig::Instance()->DebugStopWatch) tracking_.Add(StopWatchOverlay::Show());
}

void RoomTrackController::Unregister(int32_t /*levelID*/, config::PlayMode /*playMode*/, bool yieldBattle) {
    if (!yieldBattle) levelRecordModel_->DeleteCurRecord();
    // The recorder may already be gone when a run is torn down, so it is only cleared if it
    // exists.
    if (TimeRecorder::HasInstance()) TimeRecorder::Instance().Clear();
    // The tracked room is kept, so the last room's id can still be read until the next Register
    // resets it.
    savedRoomFightTime_ = 0;
    tracking_.End();
}

void RoomTrackController::ListenToBattle() {
    const auto listen = [this](const auto& event, auto handler) {
        // The handlers capture this controller, so their subscriptions are owned by tracking_ and
        // must end before the controller does.
        tracking_.Add(EventDispatcher::Listen(event, std::move(handler)));
    };
    listen(EventDef::PlayerSpawnedEvent, [this](battle::IPlayerCreatureInfo* player) { player_ = player; });
    listen(EventDef::RoomLoading, Bind<&RoomTrackController::OnRoomLoading>(this));
    listen(EventDef::RoomLoaded, Bind<&RoomTrackController::OnRoomLoaded>(this));
    listen(EventDef::OnBattleStageBegin, Bind<&RoomTrackController::OnBattleStageBegin>(this));
    listen(EventDef::SkillConstructed, Bind<&RoomTrackController::OnSkillConstructed>(this));
    // Either this event or RoomCleaned can end the fight. The first to arrive does the work, and
    // endFightTime_ turns the second into a no-op.
    listen(EventDef::LastKeyMonsterDying, [this] { EndFight(GameCoreFacade::Level.GetCurrentRoomInfo()); });
    listen(EventDef::RoomCleaned, [this](battle::IRoomInfo* room, bool, RoomClearEvent, int32_t) { EndFight(room); });
    listen(EventDef::OpenDoor, Bind<&RoomTrackController::OnOpenDoor>(this));
    listen(EventDef::EnterDoor, Bind<&RoomTrackController::OnEnterDoor>(this));
    listen(EventDef::PlayerGetHealFromNPC, [this] { doctor_cure_count++; });
    listen(EventDef::OnStoryStageChanged, [](bool begins) { begins ? PauseRoomTimers() : ResumeRoomTimers(); });
    listen(EventDef::QuitingBattle, [this](QuitReason reason) { RunReports(*this).QuitAdventure(reason).Send(); });
    listen(EventDef::HeroHandOff,
           [this](int32_t oldHeroID, int32_t newHeroID, battle::HeroHandOffType type, engine::Table*) {
               if (oldHeroID != newHeroID && type != battle::HeroHandOffType::RacingTrophyRelayEnterRoom)
                   RunReports(*this).HandOff(oldHeroID, newHeroID).Send();
           });
}

void RoomTrackController::ListenToViews() {
    const auto listen = [this](const auto& event, auto handler) {
        tracking_.Add(EventDispatcher::Listen(event, std::move(handler)));
    };
    listen(EventDef::OpenPauseUI, Bind<&RoomTrackController::OnOpenPauseUI>(this));
    listen(EventDef::ClosePauseUI, Bind<&RoomTrackController::OnClosePauseUI>(this));
    listen(EventDef::PauseCountdownFinished, [] { ResumeRoomTimers(); });
    listen(EventDef::OpenReviveOrRelayUI, [] { PauseRoomTimers(); });
    listen(EventDef::CloseReviveOrRelayUI, [] { ResumeRoomTimers(); });
    listen(EventDef::OpenShopUI, Bind<&RoomTrackController::OnOpenShopUI>(this));

    // The generic parameter lets one handler serve five record types, with the type of the data
    // choosing what RoomEventClosed receives. The timers are switched first because the report
    // needs the seconds.
    const auto onClosed = [this](const auto& data) {
        const int32_t seconds = OnRoomEventClosed();
        RunReports(*this).RoomEventClosed(data, seconds).Send();
    };
    listen(EventDef::CloseDoctorUI, onClosed);
    listen(EventDef::CloseRelicChange, onClosed);
    listen(EventDef::CloseSkillEnhance1, onClosed);
    listen(EventDef::CloseSkillEnhance2, onClosed);
    listen(EventDef::CloseSelectiveUI, onClosed);
    listen(EventDef::CloseShopUI, [this](const CloseShopRecordData& data) {
        // Runs for every shop event, even those without a report, or the idle timer would stay
        // paused after the window closes.
        const int32_t seconds = OnRoomEventClosed();
        if (data.Event == RoomClearEvent::RelicShop) RunReports(*this).RoomEventClosed(data, seconds).Send();
    });
}

void RoomTrackController::Store(const std::string& key, int64_t seconds) {
    // Before the first room there is no location to file a time under, so the value is dropped.
    if (room_) levelRecordModel_->UpdateFloorRecordData(room_->location, key, seconds);
}

// --- the life of a room

void RoomTrackController::SetRoom(const battle::IRoomInfo& room) {
    const auto definition = room.ExtRoomDef();
    // A room without a definition gets the id -1, the same answer that now_room_id gives when
    // there is no room.
    room_ = {room.Location(), definition ? definition->ID : -1, room.GetInfiniteFloor()};
}

void RoomTrackController::OnRoomLoading(battle::IRoomInfo* room) {
    // Lets EndFight work again. If the flag stayed set from the last room, the end of this room's
    // fight would be ignored.
    endFightTime_ = false;
    SetRoom(*room);
    open_pause_ui_count = doctor_cure_count = use_smash_count = use_special_count = dodge_count = 0;
    clear_to_npc_show_seconds = 0;
}

void RoomTrackController::OnRoomLoaded(battle::IRoomInfo* room, bool passed, bool /*hasBossPerformance*/) {
    SetRoom(*room);
    // The same keys serve every room, so the last room's timers have to go before new ones start.
    TimeRecorder::Instance().Clear();
    StartRoomTimer(TimeRecorderKey::TimeSinceEnterRoom);
    // A room that is passed or has no battle has no fight to wait for, so idle time starts at
    // once. In a battle room EndFight starts it.
    if (passed || !room->IsCurrentRoomBattle()) StartRoomTimer(TimeRecorderKey::HangOutShopTime);

    const battle::RoomTopologyLocation& location = room->Location();
    // Floor index 0 in cycle 0 or 1 also occurs when a run is resumed there, so the break point
    // must show no passed floor, too. The reset comes before the new room is added, or it would
    // wipe that entry.
    const bool isFreshRun = location.mainPathFloorIndex == 0 && location.Cycle <= 1 &&
                            BattleBreakPointController::Instance().PassedFloorIndex() == -1;
    if (isFreshRun) levelRecordModel_->ResetCurRecord();
    levelRecordModel_->AddNewLevelRecordDData(now_level_id(), location);
    CrashReportHelper::AddSceneData("RoomLoaded", Format("LevelID:{0};FloorIdx:{1}", now_level_id(), now_stage_no()));
}

void RoomTrackController::OnBattleStageBegin() {
    const GameStatus status = battle::GameEnvironment::Status();
    // An endless run has neither the rooms nor the end that its level describes.
    const bool isEndless = CurrentRun::Instance().PlayMode == config::PlayMode::Infinite;
    if (now_stage_no() == 1 && status == GameStatus::Battle && !isEndless) {
        AdventureController& adventure = AdventureController::Instance();
        const auto level = battle::ConfigData().GetLevelByID(now_level_id());
        if (adventure.GetLevelData(adventure.ChallengeLevelID())->IsBranchLevel())
            BranchLevelPopupView::Show(adventure.ChallengeLevelID());
        else if (level && level->PlayMode == config::PlayMode::Adventure)
            BranchLevelPopupView::Show(now_level_id());
    }
    GAME_LOG_T(LogTag::BattleInside, "当前层数：{0},当前房间流程阶段：{1},剧情TimeLine:{2}", now_stage_no(), status,
               battle::GameEnvironment::StoryTime());
    const auto room = GameCoreFacade::Level.GetCurrentRoomInfo();
    // The same test guards EndFight, so a fight timer is only started in a room where EndFight can
    // stop it.
    if (!room || !room->IsCurrentRoomBattle()) return;
    StartRoomTimer(TimeRecorderKey::RoomFightTime);
    EventTracker::StartTrackClearMonster();
}

void RoomTrackController::OnSkillConstructed(battle::ISkillInfo* skill) {
    // Only a skill that is its own root counts, so the follow-up parts of one skill don't add to
    // the count. Skills of other creatures are left out by comparing the owner with the tracked
    // player.
    if (!skill || skill->RootSkillInfo() != skill || !player_ || skill->OwnerInfo() != player_.Get()) return;
    switch (skill->Type()) {
    case battle::SkillType::Powerful: use_smash_count++; break;
    case battle::SkillType::Ultimate: use_special_count++; break;
    case battle::SkillType::Roll: dodge_count++; break;
    default: break;
    }
}

void RoomTrackController::EndFight(const battle::IRoomInfo* room) {
    // The exchange stands last so that a missing or non-battle room doesn't use up the flag; only
    // a real end of a fight sets it.
    if (!room || !room->IsCurrentRoomBattle() || std::exchange(endFightTime_, true)) return;
    // The cast drops the fraction, so 12.9 seconds are stored, reported and remembered as 12.
    const auto seconds = static_cast<int32_t>(TimeRecorder::Instance().EndRecord(TimeRecorderKey::RoomFightTime));
    savedRoomFightTime_ = static_cast<float>(seconds);
    Store(TimeRecorderKey::RoomFightTime, seconds);
    RunReports(*this).ClearMonster(seconds).Send();
    StartRoomTimer(TimeRecorderKey::HangOutShopTime);
}

void RoomTrackController::OnOpenDoor() {
    TimeRecorder& timers = TimeRecorder::Instance();
    timers.EndRecord(TimeRecorderKey::TimeSinceEnterRoom);
    // The idle timer is read here but not ended, because the player may still linger or open a
    // window after the door has opened.
    clear_to_npc_show_seconds = static_cast<int64_t>(timers.GetRecordTime(TimeRecorderKey::HangOutShopTime));
    Store(TimeRecorderKey::HangOutShopTime, clear_to_npc_show_seconds);
}

void RoomTrackController::OnEnterDoor(battle::IRoomInfo*, bool /*passed*/) {
    savedRoomFightTime_ = 0;
    RunReports(*this).EnterPortal().Send();
    // A changed game speed must not carry over into the next room.
    TimeScale::Reset();
    EventDispatcher::TriggerEvent(EventDef::ExhibitInterrupt);
}

void RoomTrackController::QuitAdventureStopTimeRecord() {
    if (!RogueLikeGame::IsStartedForSinglePlayerMode()) return;
    // The key is taken before EndRecord, since the ended timer need no longer be the current one
    // afterwards.
    const std::string key = TimeRecorder::Instance().CurrentRecordKey();
    const float seconds = TimeRecorder::Instance().EndRecord(key); // or it would count beside what is stored
    // A negative reading means that there was no time to take, so neither the record nor the saved
    // fight time is touched.
    if (seconds < 0) return;
    if (key == TimeRecorderKey::RoomFightTime) savedRoomFightTime_ = seconds;
    Store(key, static_cast<int64_t>(seconds));
}

// --- pauses and windows

void RoomTrackController::OnRunPaused(bool isPaused) {
    // The caller must lift the game's pause before passing false, because ResumeRoomTimers checks
    // it again. During a story nothing resumes here; the event at the story's end does that.
    if (isPaused)
        PauseRoomTimers();
    else if (battle::GameEnvironment::Status() != GameStatus::Story)
        ResumeRoomTimers();
}

void RoomTrackController::OnOpenPauseUI(bool isLosingFocus) {
    PauseRoomTimers();
    // A pause caused by lost focus stops the clock, but it isn't counted or reported as one that
    // the player opened.
    if (isLosingFocus) return;
    open_pause_ui_count++;
    RunReports(*this).OpenPause().Send();
}

void RoomTrackController::OnClosePauseUI() {
    ResumeRoomTimers(); // unless a countdown follows
    RunReports(*this).ClosePause().Send();
}

void RoomTrackController::OnOpenShopUI(RoomClearEvent roomClearEvent) {
    // The idle time is stored already now, because a run that ends with the window open stores
    // only its current timer. Pausing instead of ending lets the idle timer go on later.
    clear_to_npc_show_seconds =
        static_cast<int64_t>(TimeRecorder::Instance().PauseRecord(TimeRecorderKey::HangOutShopTime));
    Store(TimeRecorderKey::HangOutShopTime, clear_to_npc_show_seconds);
    StartRoomTimer(TimeRecorderKey::EventInteractTime);
    // Each kind of window starts its own analytics timing, and two have none. A new kind needs a
    // case here, even an empty one, or opening its window throws.
    switch (roomClearEvent) {
    case RoomClearEvent::RelicShop: EventTracker::StartTrackCloseRelicShop(); break;
    case RoomClearEvent::Therapist: EventTracker::StartTrackCloseDoctorShop(); break;
    case RoomClearEvent::RelicChange: EventTracker::StartTrackCloseRelicAltar(); break;
    case RoomClearEvent::Select: EventTracker::StartTrackCloseChooseRoomEvent(); break;
    case RoomClearEvent::WeaponEnhance:
    case RoomClearEvent::Relay: break;
    default: throw ArgumentOutOfRangeException("roomClearEvent");
    }
}

int32_t RoomTrackController::OnRoomEventClosed() {
    TimeRecorder& timers = TimeRecorder::Instance();
    // The window's timer ends before the idle timer goes on, so no second counts twice. After 20
    // seconds idle, 15 in a window and 5 more idle, the idle timer reads 25 and the event time is
    // 15.
    const auto seconds = static_cast<int32_t>(timers.EndRecord(TimeRecorderKey::EventInteractTime));
    Store(TimeRecorderKey::EventInteractTime, seconds);
    timers.ResumeRecord(TimeRecorderKey::HangOutShopTime);
    return seconds;
}

} // namespace client
