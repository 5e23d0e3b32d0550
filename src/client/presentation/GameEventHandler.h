// What the client does when the battle core tells it of a run: saves, records, doors and the end. Views and shows hear
// of everything through the events that it raises.
#pragma once

#include "base/OwnerScope.h"
#include "battle/levels/MapData.h"
#include "battle/shell/Doubles.h"
#include "client/Names.h"

namespace client {

class GameEventHandler final : public battle::GameEventHandlerDouble {
public:
    GameEventHandler() : GameEventHandlerDouble(Make<battle::CallLog>()) {}

    void OnEnterFirstRoom() override;
    void OnRoomLoaded(battle::IRoomInfo* room, bool hasDoneWaves, bool hasBossPerformance) override;
    void OnRoomCleaned(battle::IRoomInfo* room, bool passed, config::RoomClearEvent eventType,
                       int32_t eventID) override;
    void OnEnterDoor(battle::IRoomInfo* room, bool passed, bool hasDoneWaves,
                     const battle::RoomTopologyLocation& nextLocation) override;
    void OnRogueEvent(int32_t eventIndex, battle::RogueEventStage eventStage, const engine::Table* args) override;
    void OnRequestShowingGate() override;
    void OnPlayerDied(battle::IPlayerCreatureInfo* player, battle::IRoomInfo* room) override;
    void OnGameEnd(const battle::BattleKeyData& data) override;

private:
    void OnLevelWon();
    void ShowResult(bool isDropped);
    void LeaveLost();

    bool isPassed_ = false; // the level, with this room
    OwnerScope scope_;
};

} // namespace client
