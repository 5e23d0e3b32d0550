/*
 * Holds the battle's status and flags in one BattleState per context and announces status changes
 * to the rest of the battle. SetStatus records a change, closes a story that is being left, stores
 * the new value and then sends what belongs to it; ToBattleState builds on it.
 * StoryBackToStartEvent writes the status directly and so skips most of that. The flag accessors
 * return references into the same record, so a write through them takes effect at once and
 * notifies nobody.
 */
#include "battle/shell/GameEnvironment.h"

#include "base/Context.h"
#include "battle/creatures/Attendant.h"
#include "battle/creatures/Company.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/PlayerManager.h"
#include "battle/creatures/Retinue.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/Room.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameCoreProcessRecorder.h"
#include "battle/shell/GameRisingEvent.h"
#include "battle/shell/GameSystemManager.h"
#include "config/enums/RoomTimeline.h"
#include "config/records/RoomDefine.h"
#include "config/records/RoomTypeDefine.h"

namespace battle {

namespace {

struct Flags {
    RoomTimeline storyTime{};
    bool isGuideAwaitingInput = false;
    bool interactingWithKeeper = false;
    bool isAllBossDead = false;
    bool isSparkVisible = true;
    bool exterminating = false;
};
// The flags are a base class so that Reset can overwrite them as one block without touching the
// status, which is kept outside that block.
struct BattleState : Flags {
    GameStatus status = GameStatus::Loading;
};
BattleState& Current() {
    return Context::Local<BattleState>();
}

void EnableAllBehaviors(bool enabled) {
    if (const Maybe<CreatureSubSystem> creatures = GameSystemManager::Get<CreatureSubSystem>())
        creatures->EnableAllBehaviors(enabled);
}

// Notifies players and followers that they have entered a new room.
void TellEnterNewRoom() {
    const Maybe<CreatureSubSystem> creatures = GameSystemManager::Get<CreatureSubSystem>();
    const Maybe<LevelSubSystem> level = GameSystemManager::Get<LevelSubSystem>();
    // Both definitions read below hang off the room, so without a loaded room nobody is told.
    if (!creatures || !level || !level->room || !level->room->extRoomDef) return;
    const RoomCollection collection = level->room->roomTypeDef->RoomCollection;
    const RoomSize size = level->room->extRoomDef->RoomSize;
    // The loop runs over a copy of the list, so a trigger that changes the players can't
    // invalidate the iteration.
    for (const Ref<PlayerCreature>& player : std::vector(creatures->playerManager->players)) {
        if (!player) continue;
        RaiseEnterNewRoom(*player, collection, size);
        if (player->attendant) player->attendant->TriggerEnterNewRoom(collection, size);
        if (player->retinue) player->retinue->TriggerEnterNewRoom(collection, size);
    }
}

// The order matters. The key data is taken and recorded before the log is disabled, and the
// client's event comes last but carries the values from before OnGameEnd was handled.
void EndRun() {
    EnableAllBehaviors(false);
    const BattleKeyData data = GameCoreFacade::Level.GetKeyData();
    GameCoreProcessRecorder::RecordAction(LogRecordType::KeyData, -1, {data.CurHP, data.CurSilver, data.CurFloorIndex},
                                          {data.SkillCount, data.BuffCount, data.GetDamageCount});
    GameCoreProcessRecorder::DisableLog();
    GameSystemManager::SendMessage(GameEventDef::OnGameEnd);
    GameRisingEvent::RiseGameEnd(data);
}

} // namespace

GameStatus GameEnvironment::Status() {
    return Current().status;
}

void GameEnvironment::SetStatus(GameStatus status) {
    BattleState& state = Current();
    // A second End is dropped here too, so EndRun can't run twice for one run. Loading is the way
    // out of End.
    if (state.status == GameStatus::End && status != GameStatus::Loading) return;
    GameCoreProcessRecorder::RecordAction(LogRecordType::SetStatus, -1, {static_cast<int32_t>(status), 0, 0});

    // Worked out before the status is overwritten. Story to StoryEnd counts as the end of the
    // story; a later step from StoryEnd to Battle doesn't, so the end isn't announced twice.
    const bool hasStoryEnded = state.status == GameStatus::Story && status != GameStatus::Story;
    if (hasStoryEnded) {
        // Receivers of this message still read Story from Status(), because the new value is
        // stored further down.
        if (state.storyTime == RoomTimeline::AfterEnterRoom)
            GameSystemManager::SendMessage(GameEventDef::EnterRoomStoryEnd);
        GameRisingEvent::RiseStoryStageEnd();
    }

    // Stored before the notifications below, so that their receivers already see the new status.
    state.status = status;
    if (status == GameStatus::Story) {
        GameSystemManager::SendMessage(GameEventDef::OnStoryBegin);
        GameRisingEvent::RiseStoryStageBegin();
    } else if (status == GameStatus::StartEvent) {
        GameSystemManager::SendMessage(GameEventDef::RoomStartEvent);
    } else if (status == GameStatus::Battle) {
        EnableAllBehaviors(true);
    } else if (status == GameStatus::End) {
        EndRun();
    }
    // Comes last, so the gate is checked when the new status is in place and its own messages have
    // gone out.
    if (hasStoryEnded) GameSystemManager::SendMessage(GameEventDef::CheckShowingGate, false);
}

// The keeper flag is cleared first, so the behaviors and triggers started below don't see a shop
// as open. The triggers for the new room run once the behaviors are enabled and before
// OnEnterBattleState.
void GameEnvironment::ToBattleState(bool triggerEnterRoomBattleTrigger) {
    InteractingWithKeeper() = false;
    SetStatus(GameStatus::Battle);
    if (triggerEnterRoomBattleTrigger) TellEnterNewRoom();
    GameSystemManager::SendMessage(GameEventDef::OnEnterBattleState);
}

// Bypasses SetStatus so that RoomStartEvent isn't sent a second time for an event that is merely
// resumed. Nothing is recorded either; the client alone hears that the story stage is over.
void GameEnvironment::StoryBackToStartEvent() {
    if (!IsInStoryState()) return;
    GameRisingEvent::RiseStoryStageEnd();
    Current().status = GameStatus::StartEvent;
}

RoomTimeline& GameEnvironment::StoryTime() {
    return Current().storyTime;
}
bool& GameEnvironment::IsGuideAwaitingInput() {
    return Current().isGuideAwaitingInput;
}
bool& GameEnvironment::InteractingWithKeeper() {
    return Current().interactingWithKeeper;
}
bool& GameEnvironment::IsAllBossDead() {
    return Current().isAllBossDead;
}
bool& GameEnvironment::IsSparkVisible() {
    return Current().isSparkVisible;
}
bool& GameEnvironment::Exterminating() {
    return Current().exterminating;
}

// Assigns to the Flags part alone, so the status survives. IsSparkVisible returns to true and the
// other bools to false.
void GameEnvironment::Reset() {
    static_cast<Flags&>(Current()) = Flags();
}

} // namespace battle
