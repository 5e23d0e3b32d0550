/*
 * Passes two room events to the client's handler, which is kept in the current context. Both are
 * first recorded with the room's location and then go to the handler through Tell, so the record
 * comes before the handler's reaction.
 */
#include "battle/shell/GameRisingEvent.h"

#include "battle/levels/IRoomInfo.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "battle/shell/TellClient.h"

namespace battle {

namespace {
// A null room gives the zero vector, so an event without a room can still be recorded.
FPVector3 LocationOf(const IRoomInfo* room) {
    return room ? room->Location().ToVector() : FPVector3();
}
} // namespace

void GameRisingEvent::AddHandler(Ref<IGameEventHandler> handler) {
    Context::Local<ClientHandler>().handler = std::move(handler);
}

// Storing null drops the context's reference to the handler; afterwards TaskEvent returns null.
void GameRisingEvent::Release() {
    AddHandler(nullptr);
}

IDPTaskEventHandler* GameRisingEvent::TaskEvent() {
    const Ref<IGameEventHandler> handler = Context::Local<ClientHandler>().handler;
    return handler ? handler->DPTaskEvent() : nullptr;
}

void GameRisingEvent::RiseRoomLoaded(IRoomInfo* room, bool hasDoneWaves, bool closeLoading) {
    GameCoreProcessRecorder::RecordAction(LogRecordType::RiseRoomLoaded, -1, LocationOf(room));
    Tell([&](IGameEventHandler& handler) { handler.OnRoomLoaded(room, hasDoneWaves, closeLoading); });
}

void GameRisingEvent::RiseEnterDoor(IRoomInfo* room, bool passed, bool hasDoneWaves,
                                    const RoomTopologyLocation& nextLocation) {
    GameCoreProcessRecorder::RecordAction(LogRecordType::RiseEnterFloor, -1, LocationOf(room));
    Tell([&](IGameEventHandler& handler) { handler.OnEnterDoor(room, passed, hasDoneWaves, nextLocation); });
}

} // namespace battle
