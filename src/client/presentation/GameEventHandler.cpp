#include "client/presentation/GameEventHandler.h"

#include "base/NotBuilt.h"
#include "battle/config/ConfigData.h"
#include "battle/levels/IRoomInfo.h"
#include "battle/levels/Mode.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameEvents.h"
#include "client/features/adventure/AdventureController.h"
#include "client/features/adventure/BattleBreakPointController.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/run/InputDispacher.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/RoguelikeRecorder.h"
#include "config/records/InfiniteModeDefine.h"
#include "framework/event/EventDef.h"
#include "framework/event/EventDispatcher.h"
#include "platform/time/Waits.h"

namespace client {

using battle::BreakPointType;
using battle::GameCoreFacade;
using battle::GameStatus;

void GameEventHandler::OnEnterFirstRoom() {
    RoguelikeRecorder::FlushDataAndFrames(GameCoreFacade::Level.GetKeyData(), false);
    BattleBreakPointController::Instance().SetBreakPoint(BreakPointType::Default, {}, {}, GameStatus::End);
}

void GameEventHandler::OnRoomLoaded(battle::IRoomInfo* room, bool hasDoneWaves, bool hasBossPerformance) {
    isPassed_ = false;
    EventDispatcher::TriggerEvent(EventDef::RoomLoaded, room, hasDoneWaves, hasBossPerformance);
    RogueLikeGame::Instance().BattleReady(hasBossPerformance, room, hasDoneWaves);
}

void GameEventHandler::OnRoomCleaned(battle::IRoomInfo* room, bool passed, config::RoomClearEvent eventType,
                                     int32_t eventID) {
    isPassed_ = passed;
    EventDispatcher::TriggerEvent(EventDef::RoomCleaned, room, passed, eventType, eventID);
}

// After its last room's keepers a level is won, too.
void GameEventHandler::OnRogueEvent(int32_t eventIndex, battle::RogueEventStage eventStage, const engine::Table* args) {
    EventDispatcher::TriggerEvent(EventDef::RogueEvent, eventIndex, eventStage, const_cast<engine::Table*>(args));
    const auto room = GameCoreFacade::Level.GetCurrentRoomInfo();
    const auto mode = GameCoreFacade::Level.GetMode();
    if (eventStage != battle::RogueEventStage::EventFinished || !room || !mode ||
        battle::GameEnvironment::Status() != GameStatus::Cleared)
        return;
    const int32_t endless = battle::RGDataManager::Instance().RGData->InfiniteModeID();
    isPassed_ |= mode->IsPassableFloor(room->Location(), battle::ConfigData().GetInfiniteModeByID(endless));
}

void GameEventHandler::OnEnterDoor(battle::IRoomInfo* room, bool passed, bool hasDoneWaves,
                                   const battle::RoomTopologyLocation& nextLocation) {
    EventDispatcher::TriggerEvent(EventDef::EnterDoor, room, passed);
    RogueLikeGame::Instance().HandleEnterDoor(room, passed, hasDoneWaves, nextLocation);
}

// A cleared room is saved before the way onward is shown, or the level is won.
void GameEventHandler::OnRequestShowingGate() {
    EventDispatcher::TriggerEvent(EventDef::RequestShowingGate);
    RoguelikeRecorder::FlushDataAndFrames(GameCoreFacade::Level.GetKeyData(), false);
    const MakeBreakPointOption option{.makePrivelegeArchive = GameCoreFacade::Racing.CanRechanllengeFinalBoss() &&
                                                              GameCoreFacade::Level.IsNextFinalBossRoom()};
    const auto room = GameCoreFacade::Level.GetCurrentRoomInfo();
    const int32_t floor = room ? room->Location().mainPathFloorIndex : -1;
    const auto goOn = scope_.Guard([this, floor] {
        if (isPassed_) return OnLevelWon();
        const auto now = GameCoreFacade::Level.GetCurrentRoomInfo();
        if (floor == (now ? now->Location().mainPathFloorIndex : -1)) InputDispacher::TryShowingGate();
    });
    BattleBreakPointController::Instance().SetBreakPoint(isPassed_ ? BreakPointType::Pass : BreakPointType::OpenDoor,
                                                         option, goOn, GameStatus::Cleared);
}

void GameEventHandler::OnLevelWon() {
    RogueLikeGame& game = RogueLikeGame::Instance();
    if (RogueLikeGame::IsStartedWithOption(BootGameOption::Playback)) return game.Quit(false, false);
    AdventureController::Instance().IsPassed = true;
    NotBuilt("BattleResultView.Show");
    game.RequestQuit(game.GetQuitReason(), false);
}

void GameEventHandler::OnPlayerDied(battle::IPlayerCreatureInfo* player, battle::IRoomInfo* room) {
    EventDispatcher::TriggerEvent(EventDef::PlayerDieEvent, player);
    const bool isDropped = room->IsDroppedBP();
    const auto goOn = scope_.Guard([this, isDropped] { ShowResult(isDropped); });
    BattleBreakPointController::Instance().SetBreakPoint(BreakPointType::Dead, {}, goOn, GameStatus::End);
}

void GameEventHandler::ShowResult(bool isDropped) {
    if (isDropped) return LeaveLost(); // there was nothing to see
    if (RogueLikeGame::IsStartedWithOption(BootGameOption::Playback))
        return RogueLikeGame::Instance().Quit(false, false);
    NotBuilt("DeathShows");
    scope_.Add(
        CallLater(ARPGBasicConfig::Instance().DeathBackHallDelay, Bind<&GameEventHandler::LeaveLost>(this)));
}

void GameEventHandler::OnGameEnd(const battle::BattleKeyData& data) {
    RoguelikeRecorder::FlushDataAndFrames(data, true);
}

void GameEventHandler::LeaveLost() {
    RogueLikeGame& game = RogueLikeGame::Instance();
    game.RequestQuit(game.GetQuitReason(), false);
}

} // namespace client
