/*
 * Finds an event by index through the room event subsystem and, for player-specific queries, the
 * local player's context within it. Both lookups run again on each call, so no pointer outlives a
 * change of the event list. When a step of the lookup finds nothing, the query returns a default
 * instead of failing. The price computed from player attributes has no such default and needs the
 * creature subsystem.
 */
#include "battle/shell/RogueEventFacade.h"

#include "battle/combat/CalculationUtility.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/levels/RogueEventSubSystem.h"
#include "battle/levels/RoomChallengeSubSystem.h"
#include "battle/levels/events/RogueEventBase.h"
#include "battle/rundata/RGDataManager.h"
#include "config/enums/RoomClearEvent.h"

namespace battle {

namespace {

// Null if there is no subsystem or if it has no event for the index; callers treat both cases
// alike.
Maybe<RogueEventBase> Event(int32_t eventIndex) {
    const auto events = GameSystemManager::Get<RogueEventSubSystem>();
    return events ? events->GetEvent(eventIndex) : nullptr;
}

// Requires a local player. The callers here evaluate it only after they have found the subsystem
// or the event, so it isn't reached without a battle.
int32_t MyIndex() {
    return RGDataManager::Instance().MyOwnPlayer()->PlayerIndex;
}

// Null if the event is missing or holds no context for the local player.
Maybe<RogueEventContextBase> MyContext(int32_t eventIndex) {
    const auto event = Event(eventIndex);
    return event ? event->GetContext(MyIndex()) : nullptr;
}

} // namespace

// Call this only while a battle with a local player exists, since there is no fallback price.
int32_t RogueEventFacade::ComputePriceWithPlayerAttributes(float param) const {
    return CalculationUtility::ComputePrice(*GameSystemManager::Get<CreatureSubSystem>()->MyOwnPlayer(), param);
}

bool RogueEventFacade::IsInteractingWithKeeper() const {
    const auto events = GameSystemManager::Get<RogueEventSubSystem>();
    return events && events->IsInteractingWithKeeper(MyIndex());
}

int32_t RogueEventFacade::GetEventCount() const {
    const auto events = GameSystemManager::Get<RogueEventSubSystem>();
    return events ? events->GetEventCount() : 0;
}

RoomClearEvent RogueEventFacade::GetCurrentEventType(int32_t eventIndex) const {
    const auto event = Event(eventIndex);
    // Without an event this is the enumeration's zero value, so it doesn't by itself prove that an
    // event exists.
    return event ? event->clearEvent : RoomClearEvent();
}

int32_t RogueEventFacade::GetFinishedPlayerCount(int32_t eventIndex) const {
    const auto event = Event(eventIndex);
    return event ? event->GetFinishedPlayerCount() : 0;
}

int32_t RogueEventFacade::GetDiceCost(int32_t eventIndex) const {
    const auto event = Event(eventIndex);
    // The fallback cost is 1, not 0, so a missing event doesn't look like a free roll.
    return event ? event->GetDiceCost() : 1;
}

int32_t RogueEventFacade::GetShopKeeperNPCTalk(int32_t eventIndex, int32_t stepID) const {
    const auto event = Event(eventIndex);
    return event ? event->GetShopKeeperNPCTalk(stepID) : 0;
}

void RogueEventFacade::GetFinishDialog(int32_t eventIndex, bool purchased, int32_t& dialogID,
                                       std::string& soundName) const {
    // Clearing both outputs first keeps a caller's old values from surviving when the event is
    // missing.
    dialogID = 0;
    soundName.clear();
    if (const auto event = Event(eventIndex)) event->GetFinishDialog(purchased, dialogID, soundName);
}

Value RogueEventFacade::GetContextParam(int32_t eventIndex, RogueContextParamType paramType) const {
    // The context only serves as a check here: if it exists, the event does too, so the second
    // lookup can be dereferenced. The event itself finds the player's data by index.
    return MyContext(eventIndex) ? Event(eventIndex)->OnGetContextParam(MyIndex(), paramType) : Value();
}

std::vector<Ref<GoodsProto>> RogueEventFacade::GetShowcaseGoodsList(int32_t eventIndex) const {
    const auto context = MyContext(eventIndex);
    // Returns a copy of the list, so adding or removing entries doesn't affect the context, but
    // the goods are shared through their references.
    return context ? context->showcaseGoodsList : std::vector<Ref<GoodsProto>>();
}

int32_t RogueEventFacade::GetTotalSpendedSilver(int32_t eventIndex) const {
    const auto context = MyContext(eventIndex);
    return context ? context->totalSpendedSilver : 0;
}

int32_t RogueEventFacade::GetInitSilver(int32_t eventIndex) const {
    const auto context = MyContext(eventIndex);
    return context ? context->initSilver : 0;
}

void RogueEventFacade::GetPrice(int32_t eventIndex, int32_t index, int32_t& originalCost,
                                int32_t& discountedCost) const {
    // Both prices stay 0 if the event or the local player's context is missing, so 0 can also mean
    // that there is nothing to price.
    originalCost = discountedCost = 0;
    if (MyContext(eventIndex)) Event(eventIndex)->OnGetPrice(MyIndex(), index, originalCost, discountedCost);
}

std::vector<const RoomChallengeDefine*> RogueEventFacade::GetCurRoomChallengeDefines() const {
    const auto challenges = GameSystemManager::Get<RoomChallengeSubSystem>();
    // The vector is the caller's own, but the definitions it points to are not and must not be
    // deleted.
    return challenges ? challenges->GetCurRoomChallengeDefines() : std::vector<const RoomChallengeDefine*>();
}

} // namespace battle
