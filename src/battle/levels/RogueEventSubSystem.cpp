/*
 * Runs the events that a room offers before its fight and after it is cleared. Loading a room
 * draws two lists from its table entries, and the game status decides which one is current.
 * Starting a phase initializes its list, creates the keepers and holds the room until every event
 * that isn't a challenge is finished. Player inputs arrive as purchases and go to the addressed
 * events; the last finish leads to GoOn, which ends the phase at once, after a delay, or through a
 * story. Challenges are announced by a message before the fight. Negative silver is also turned
 * into debuffs here.
 */
#include "battle/levels/RogueEventSubSystem.h"

#include "base/Logger.h"
#include "battle/buffs/BuffSubSystem.h"
#include "battle/config/ConfigData.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/ShopKeeperCreature.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/RacingSubSystem.h"
#include "battle/levels/events/ChallengeEvent.h"
#include "battle/levels/events/HealEvent.h"
#include "battle/levels/events/RelayEvent.h"
#include "battle/levels/events/RelicChangeEvent.h"
#include "battle/levels/events/RelicShopEvent.h"
#include "battle/levels/events/SelectiveEvent.h"
#include "battle/levels/events/SkillEnhanceEvent.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/rundata/RGPlayer.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameEvents.h"
#include "battle/shell/GameInput.h"
#include "battle/shell/IComplexShows.h"
#include "battle/shell/RandomExtensions.h"
#include "battle/shell/RandomWeightPool.h"
#include "battle/shell/Shows.h"
#include "config/DefineExtensions.h"
#include "config/Global.h"
#include "config/enums/EffectiveCondition.h"
#include "config/enums/EventTiming.h"
#include "config/enums/RoomClearEvent.h"
#include "config/enums/RoomTimeline.h"
#include "config/records/GlobalDefine.h"
#include "config/records/RoomChallengeDefine.h"
#include "config/records/RoomChoiceDefine.h"
#include "config/records/RoomDebtDefine.h"
#include "config/records/RoomDefine.h"
#include "config/records/RoomEnhancedSkillDefine.h"
#include "config/records/RoomEvent.h"
#include "config/records/RoomHealDefine.h"
#include "config/records/RoomRelayDefine.h"
#include "config/records/RoomRelicChangeDefine.h"
#include "config/records/RoomRelicShopDefine.h"
#include "engine/core/Table.h"

#include <algorithm>

namespace battle {

namespace {

// Counted from the end of the last start event, and only in rooms with a fight. OnTick adds up the
// frame times until the sum exceeds this value.
constexpr FP KeepersLeave = 3; // delay in seconds before the fight begins

// Returns true if the event can occur at this difficulty.
bool IsDifficultyPassed(RoomClearEvent kind, int32_t eventID, int32_t difficulty) {
    // A missing record counts as failed, so DrawEvents skips an ID that its table doesn't have.
    const auto test = [&](const auto& define) { return define && define->StageDifficulty.Contains(difficulty); };
    const config::Config& config = ConfigData();
    // Keep these kinds in step with GenRogueEvent. A kind accepted here but unknown there would
    // put a null event into the list, because DrawEvents doesn't test what it gets back.
    switch (kind) {
    case RoomClearEvent::RelicShop: return test(config.GetRoomRelicShopByID(eventID));
    case RoomClearEvent::Therapist: return test(config.GetRoomHealByID(eventID));
    case RoomClearEvent::RelicChange: return test(config.GetRoomRelicChangeByID(eventID));
    case RoomClearEvent::WeaponEnhance: return test(config.GetRoomEnhancedSkillByID(eventID));
    case RoomClearEvent::Select: return test(config.GetRoomChoiceByID(eventID));
    case RoomClearEvent::Challenge: return test(config.GetRoomChallengeByID(eventID));
    case RoomClearEvent::Relay: return test(config.GetRoomRelayByID(eventID));
    default: return false;
    }
}

// Errands (quests for the next fight) belong to single-player runs: the client that tracks one also reports its result,
// and the gate waits for that.
bool IsErrandForParty(RoomClearEvent kind, int32_t eventID) {
    // True means that DrawEvents leaves the event out.
    if (kind != RoomClearEvent::Select) return false;
    const auto choice = ConfigData().GetRoomChoiceByID(eventID);
    return choice && choice->EffectiveCondition.Contains(config::EffectiveCondition::AcceptQuest) &&
           RGDataManager::Instance().RGData->LevelConstData.FightType != FightType::Single;
}

void SendStoryEvent(RoomTimeline point) {
    GameSystemManager::SendMessage(GameEventDef::StoryEvent, point, 0);
}

bool IsChallenge(const RogueEventBase& event) {
    return event.clearEvent == RoomClearEvent::Challenge;
}

// Keepers only serve a player who trades with them: an input that was delayed may have been meant for another one.
// Finishing all events at once (-1) needs no trade.
bool IsAddressed(const RogueEventBase& event, const InputArguments& purchase) {
    // integer0 holds the action, integer1 its argument and integer2 the index of the event, or -1
    // for all of them.
    const bool isForAll = purchase.integer2 == -1;
    // The context has to exist even without a trade, because HandlePurchaseInstruction
    // dereferences it without a test.
    if (isForAll && static_cast<PurchaseAction>(purchase.integer0) == PurchaseAction::Finish)
        return static_cast<bool>(event.GetContext(purchase.playerIndex));
    // Both conditions matter: a player who trades at event 0 and sends index 1 reaches neither
    // event, the first because of the index and the second because there is no trade. With -1, the
    // trade alone decides.
    return (isForAll || purchase.integer2 == event.eventIndex) && event.IsInteractingWithKeeper(purchase.playerIndex);
}

} // namespace

// Defined here and not in the header, where RogueEventBase is only forward-declared: destroying
// the Ref members may need the full type.
RogueEventSubSystem::RogueEventSubSystem() = default;
RogueEventSubSystem::~RogueEventSubSystem() = default;

void RogueEventSubSystem::Initialize() {
    Register<&RogueEventSubSystem::OnRoomLoaded>(GameEventDef::RoomLoaded);
    Register<&RogueEventSubSystem::OnTokenChanged>(GameEventDef::OnAdventureTokenChanged);
    Register<&RogueEventSubSystem::OnPlayerClientInitialized>(GameEventDef::ClientPlayerInitializedEvent);
    Register<&RogueEventSubSystem::OnPlayerRoleSwitch>(GameEventDef::PlayerRoleSwitch);
    Register<&RogueEventSubSystem::OnPurchase>(GameEventDef::Purchase);
    Register<&RogueEventSubSystem::OnRoomStartEvent>(GameEventDef::RoomStartEvent);
    Register<&RogueEventSubSystem::OnStoryEnd>(GameEventDef::StoryEnd);
}

// Selecting the events of a room.

void RogueEventSubSystem::OnRoomLoaded(Room* room, bool, bool) {
    // Both lists must be empty before the draw, since an event's index is the size of its list at
    // that moment. timer_ and challengeList_ may keep old values, because they are set again
    // together with the flags that lead to their use.
    room_ = Ref<Room>(room);
    hasStartEventThisRoom = false;
    isInroomChallengeStartState_ = false;
    hasRoomChallengeToWaitStartEventFinishing_ = false;
    waitingStartNPCLeave_ = false;
    lastEventNPCNotLeaved_ = nullptr;
    startEvents_.clear();
    clearEvents_.clear();
    for (const RoomEvent& entry : room->extRoomDef->RoomEvent) DrawEvents(entry);
}

// Draws up to EventCounts events from one table entry. EventID, Weight and RoomEventType are
// parallel lists, so the pool holds row numbers instead of event IDs.
void RogueEventSubSystem::DrawEvents(const RoomEvent& entry) {
    Events& events = entry.EventTimingType == EventTiming::StartEvent ? startEvents_ : clearEvents_;
    RandomWeightPool<int32_t> pool(RandomExtensions::Rnd());
    for (int32_t i = 0; i < entry.EventID.Count(); i++) pool.Add(entry.Weight.Get(i), i);
    const auto level = GameSystemManager::Get<LevelSubSystem>();
    int32_t drawn = 0;
    for (int32_t count = 0; count < entry.EventCounts && pool.SelectOne(drawn);) {
        // Removed before the tests, so a rejected row can't come up again and the loop ends when
        // the pool is empty. Only accepted rows count: with EventCounts 2 and four rows, a
        // rejected first draw is made up for by a third one.
        pool.DeleteOne(drawn);
        const RoomClearEvent kind = entry.RoomEventType.Get(drawn);
        const int32_t id = entry.EventID[drawn];
        if (!IsDifficultyPassed(kind, id, room_->GetDifficulty()) || level->IsRogueEventRemoved(kind, id) ||
            IsErrandForParty(kind, id))
            continue;
        // The size before the insertion becomes the event's index. It goes on rising across the
        // room's entries: if an earlier entry added two start events, the next start event gets 2.
        events.push_back(GenRogueEvent(static_cast<int32_t>(events.size()), kind, entry, id));
        count++;
    }
}

Ref<RogueEventBase> RogueEventSubSystem::GenRogueEvent(int32_t eventIndex, RoomClearEvent clearEvent,
                                                       const RoomEvent& roomEvent, int32_t eventID) const {
    // Place stores the address of roomEvent, so pass an entry that outlives the event, not a local
    // copy.
    const RogueEventBase::Place place{eventIndex, room_, &roomEvent, clearEvent, eventID};
    switch (clearEvent) {
    case RoomClearEvent::RelicShop: return Make<RelicShopEvent>(place);
    case RoomClearEvent::Therapist: return Make<HealEvent>(place);
    case RoomClearEvent::RelicChange: return Make<RelicChangeEvent>(place);
    case RoomClearEvent::WeaponEnhance: return Make<SkillEnhanceEvent>(place);
    case RoomClearEvent::Select: return Make<SelectiveEvent>(place);
    case RoomClearEvent::Challenge: return Make<ChallengeEvent>(place);
    case RoomClearEvent::Relay: return Make<RelayEvent>(place);
    default: return nullptr;
    }
}

const RogueEventSubSystem::Events& RogueEventSubSystem::GetEventsByCurrentRoomState() const {
    // Relies on the order of the GameStatus values: those after Battle select the clear events,
    // Battle itself and those before it the start events. A change of status in the middle of a
    // method can therefore switch the list, which is why methods that act on the events copy it
    // first.
    return GameEnvironment::Status() > GameStatus::Battle ? clearEvents_ : startEvents_;
}

// Before the fight.

void RogueEventSubSystem::OnRoomStartEvent() {
    // There are three outcomes. A keeper holds the room until the trading is over; without
    // keepers, InitRoomChallenges decides when a room with challenges goes on; with neither, the
    // fight starts at once.
    if (!startEvents_.empty()) {
        GameSystemManager::Get<CreatureSubSystem>()->EnableAllBehaviors(false);
        if (InitEvents(startEvents_)) {
            hasStartEventThisRoom = true;
            SendStoryEvent(RoomTimeline::AfterInitNPCSpawned);
        }
    }
    // Events without a keeper never end by themselves.
    if (!InitRoomChallenges(startEvents_) && !hasStartEventThisRoom) GameEnvironment::ToBattleState(true);
}

// Returns true if any keeper appears. Events without a keeper end immediately, except challenges for the coming fight.
bool RogueEventSubSystem::InitEvents(const Events& events) {
    eventsThoseCreatedNPC_.clear();
    // Read once up front, because the story message below may change the status.
    const bool isStart = GameEnvironment::Status() == GameStatus::StartEvent;
    for (const Ref<RogueEventBase>& event : events) {
        event->Init();
        event->CreateNPC();
        // An event with a keeper stays open until it is finished by the players or by a default
        // decision. After the fight, a challenge without a keeper is finished here too, so it
        // can't hold up the cleared room.
        if (event->shopKeeper)
            eventsThoseCreatedNPC_.push_back(event);
        else if (!isStart || !IsChallenge(*event))
            event->isFinished = true;
    }
    if (eventsThoseCreatedNPC_.empty()) return false;
    if (!isStart) SendStoryEvent(RoomTimeline::AfterRoomCleaned);
    // During a story, this happens when the story ends.
    if (GameEnvironment::Status() != GameStatus::Story) TriggerCreateNPCEvent();
    return true;
}

void RogueEventSubSystem::TriggerCreateNPCEvent() {
    // The list is swapped for an empty one before the loop, so an event is reported once even if
    // both InitEvents and the end of a story call this.
    for (const Ref<RogueEventBase>& event : std::exchange(eventsThoseCreatedNPC_, {}))
        event->TriggerOnShopKeeperCreated();
}

// Returns true if there are room challenges. They wait until all other events are finished.
bool RogueEventSubSystem::InitRoomChallenges(const Events& events) {
    isInroomChallengeStartState_ = false;
    std::vector<const RoomChallengeDefine*> challenges;
    bool showsEnter = false;
    for (const Ref<RogueEventBase>& event : events) {
        // Define() is dereferenced below without a null test, so events with an error have to be
        // skipped first.
        if (!IsChallenge(*event) || event->error) continue;
        const RoomChallengeDefine* define = static_cast<const ChallengeEvent&>(*event).Define();
        showsEnter = showsEnter || define->IsEnterPerformanceShow;
        challenges.push_back(define);
    }
    // The racing system gets the list before the test for emptiness, so its call can still affect
    // whether there is anything to start. showsEnter depends on the room's own events alone.
    if (const auto racing = GameSystemManager::Get<RacingSubSystem>()) racing->ExtractRoomChallenges(challenges);
    if (challenges.empty()) return false;
    // While keepers are still trading, the list is stored for StartWaitingChallenges.
    // isInroomChallengeStartState_ stays false on this path, so no intro is timed after the
    // trading.
    if (!AreAllEventsFinished(false)) {
        challengeList_ = std::move(challenges);
        hasRoomChallengeToWaitStartEventFinishing_ = true;
        return true;
    }
    GameSystemManager::SendMessage(GameEventDef::RoomChallengeEventStart, challenges);
    // With an intro, OnTick starts the fight after RoomChallengeStartDuration. Otherwise nothing
    // is left to wait for.
    if (showsEnter) {
        isInroomChallengeStartState_ = true;
        timer_ = 0;
    } else {
        GameEnvironment::ToBattleState(true);
    }
    return true;
}

void RogueEventSubSystem::StartWaitingChallenges() {
    // Flag and list are reset as they are read, so a second call sends nothing. That matters
    // because OnTick, OnStoryEnd and GoOn can all be the one to start the challenges.
    if (std::exchange(hasRoomChallengeToWaitStartEventFinishing_, false))
        GameSystemManager::SendMessage(GameEventDef::RoomChallengeEventStart, std::exchange(challengeList_, {}));
}

void RogueEventSubSystem::OnTick(FP deltaTime) {
    // A copy, because the tick of an event could change the lists or the status during the loop.
    // The copied references also keep the events alive.
    const Events events = GetEventsByCurrentRoomState();
    for (const Ref<RogueEventBase>& event : events) event->OnTick(deltaTime);
    // The end of a race clears the room, even if its fight is about to start.
    if (GameEnvironment::Status() != GameStatus::StartEvent) return;
    const bool done = AreAllEventsFinished(false);
    if (waitingStartNPCLeave_) {
        if (!done) return;
        // Time counts only once all keepers are done. With ticks of 0.5, six of them add up to 3,
        // which still waits; the seventh gives 3.5 and the fight begins.
        timer_ += deltaTime;
        if (timer_ <= KeepersLeave) return;
        waitingStartNPCLeave_ = false;
        // The challenges are announced before the status changes to battle, the same order as in
        // InitRoomChallenges and OnStoryEnd.
        StartWaitingChallenges();
        if (!isInroomChallengeStartState_) GameEnvironment::ToBattleState(true);
        return;
    }
    if (!done || !isInroomChallengeStartState_) return;
    // Here reaching the duration is enough, while the keepers' delay has to be exceeded. One timer
    // can serve both waits because each sets it to 0 when it begins.
    timer_ += deltaTime;
    if (timer_ < FP(Global::Define()->RoomChallengeStartDuration)) return;
    isInroomChallengeStartState_ = false;
    GameEnvironment::ToBattleState(true);
}

// After the fight.

bool RogueEventSubSystem::InitClearEvents(RoomClearEvent& eventType, int32_t& eventID) {
    // Reset first and filled only at the end, so the caller gets empty values whenever this
    // returns false.
    eventType = {};
    eventID = 0;
    // The end of a race clears the room even if keepers from before the fight are still there.
    for (const Ref<RogueEventBase>& event : startEvents_) {
        if (event->isFinished || IsChallenge(*event)) continue;
        event->MakeDefaultDecision();
        event->DestroyShopKeeper();
    }
    if (clearEvents_.empty()) {
        const auto racing = GameSystemManager::Get<RacingSubSystem>();
        ExtraEvent extra;
        // A room that drew no clear events may get one from the race. TryUseExtraRoomEvent is the
        // last condition, so it isn't called for a missing room or the last boss room.
        if (!room_ || room_->IsCurrentLastBossRoom() || !racing || !racing->TryUseExtraRoomEvent(extra)) return false;
        // The extra event brings its own kind and ID, and DefaultEventInfo supplies the rest of
        // the entry. Index 0 is right because the list is empty. The filters of DrawEvents are not
        // applied to it.
        const auto entry = room_->extRoomDef->DefaultEventInfo;
        Ref<RogueEventBase> event = entry ? GenRogueEvent(0, extra.clearEvent, *entry, extra.eventID) : nullptr;
        if (!event) return false;
        clearEvents_.push_back(std::move(event));
        GAME_LOG("[Race] use extra eventID:{0} clearEvent:{1}.", extra.eventID, extra.clearEvent);
    }
    // Has to come before InitEvents, which tells the two phases apart by the status. If no keeper
    // appears, the method returns false but the status stays ClearEvent.
    GameEnvironment::SetStatus(GameStatus::ClearEvent);
    if (!InitEvents(clearEvents_)) return false;
    SendStoryEvent(RoomTimeline::AfterEndNPCSpawned);
    // Reports only the first event, even if the room has several.
    eventType = clearEvents_[0]->clearEvent;
    eventID = clearEvents_[0]->eventID;
    return true;
}

bool RogueEventSubSystem::AreAllEventsFinished(bool includeRoomChallenge) const {
    // An empty list counts as finished. With a finished shop and an open challenge, the result is
    // true if challenges are left out and false if they are included.
    return std::ranges::all_of(GetEventsByCurrentRoomState(), [&](const Ref<RogueEventBase>& event) {
        return event->isFinished || (!includeRoomChallenge && IsChallenge(*event));
    });
}

bool RogueEventSubSystem::HasFinishedClearEvent() const {
    // Depends on the order of the GameStatus values as well: the clear phase is over once the
    // status lies beyond ClearEvent.
    return clearEvents_.empty() || GameEnvironment::Status() > GameStatus::ClearEvent;
}

void RogueEventSubSystem::DestroyShopKeeper() {
    for (const Events* events : {&startEvents_, &clearEvents_})
        for (const Ref<RogueEventBase>& event : *events) event->DestroyShopKeeper();
}

void RogueEventSubSystem::MakeDefaultDecision() {
    // Keeps GoOn from running again for a phase that is already over.
    if (AreAllEventsFinished(false)) return;
    const Events events = GetEventsByCurrentRoomState();
    for (const Ref<RogueEventBase>& event : events) event->MakeDefaultDecision();
    // If there is a next room, the gate now takes all players along. Otherwise this room has to continue.
    if (GameEnvironment::Status() != GameStatus::StartEvent && room_->HasWayOn()) return;
    // GoOn needs one event to raise the closing message on, and the first that still has a keeper
    // will do. If none has one, nothing more happens here.
    const auto keeper =
        std::ranges::find_if(events, [](const auto& event) { return static_cast<bool>(event->shopKeeper); });
    if (keeper != events.end()) GoOn(**keeper);
}

// Stories between the phases.

void RogueEventSubSystem::OnStoryEnd(RoomTimeline storyTime) {
    // GoOn doesn't change the status while a story runs. For the two stories before keepers leave,
    // the step it left out is made up for here.
    switch (storyTime) {
    case RoomTimeline::AfterInitNPCSpawned:
        // The status is restored first, so that the keepers are reported within the start phase.
        GameEnvironment::StoryBackToStartEvent();
        TriggerCreateNPCEvent();
        break;
    case RoomTimeline::BeforeInitNPCLeave:
        StartWaitingChallenges();
        GameEnvironment::ToBattleState(true);
        CloseStory();
        break;
    case RoomTimeline::AfterEndNPCSpawned:
        TriggerCreateNPCEvent();
        GameEnvironment::SetStatus(GameStatus::ClearEvent);
        break;
    case RoomTimeline::BeforeEndNPCLeave:
        GameEnvironment::SetStatus(GameStatus::Cleared);
        // Repeat the event, because clients couldn't detect the victory during the story.
        if (lastEventNPCNotLeaved_ && GameSystemManager::Get<LevelSubSystem>()->IsPassableFloor())
            lastEventNPCNotLeaved_->RiseRogueEvent(-1, RogueEventStage::EventFinished, nullptr);
        // Comes last, because it empties lastEventNPCNotLeaved_, which the repeated message above
        // still needs.
        CloseStory();
        break;
    default: break;
    }
}

void RogueEventSubSystem::CloseStory() {
    GameEnvironment::InteractingWithKeeper() = false;
    GameSystemManager::SendMessage(GameEventDef::CheckShowingGate, false);
    // Removes the keeper that GoOn held back for the story. The member is cleared before the
    // keeper is destroyed, so a second call finds nothing to do.
    if (const Ref<RogueEventBase> event = std::exchange(lastEventNPCNotLeaved_, nullptr)) event->DestroyShopKeeper();
    Shows::GameShows()->ComplexShows()->CloseNPCDialogUI();
}

// Trading.

void RogueEventSubSystem::OnPurchase(const InputArguments& arg) {
    GAME_LOG(Tag::Purchase, "OnPurchase arg0:{0} arg1:{1} arg2:{2}", arg.integer0, arg.integer1, arg.integer2);
    // Copied, since finishing an event can change the status and with it the current list. A
    // purchase for all events may reach several of them in this loop.
    const Events events = GetEventsByCurrentRoomState();
    if (events.empty()) {
        GAME_ERROR("RogueEvent is not initialized.");
        return;
    }
    for (const Ref<RogueEventBase>& event : events)
        if (IsAddressed(*event, arg)) HandlePurchaseInstruction(*event, arg);
}

void RogueEventSubSystem::HandlePurchaseInstruction(RogueEventBase& event, const InputArguments& arg) {
    const int32_t player = arg.playerIndex;
    RogueEventContextBase& context = *event.GetContext(player);
    const auto action = static_cast<PurchaseAction>(arg.integer0);
    if (event.error && action != PurchaseAction::Finish) return; // there may be no record to read
    const Ref<Table> args = Make<Table>();
    switch (action) {
    case PurchaseAction::Watch: context.watchIndex = arg.integer1; break;
    case PurchaseAction::Select:
        event.Select(player, arg.integer1, args.Get());
        // selectCount is read after Select, so a change made there is included in what is
        // reported.
        args->Set("index", arg.integer1).Set("selectCount", context.selectCount);
        event.RiseRogueEvent(player, RogueEventStage::Selected, args.Get());
        break;
    case PurchaseAction::Dice: {
        if (!event.CanRegenerate(player, arg.integer1)) return;
        // The cost is taken and paid before the commodity changes. At a cost of 2, a player with 1
        // Dice token is turned away and one with 5 keeps 3. Index -1 skips the payment.
        const int32_t cost = event.GetDiceCost();
        if (arg.integer1 != -1) {
            if (context.client->Inventory.GetToken(Token::Dice) < cost) return;
            context.client->Inventory.AddToken(Token::Dice, -cost, true);
        }
        event.OnRegenerateCommodity(player, arg.integer1);
        args->Set("index", arg.integer1);
        event.RiseRogueEvent(player, RogueEventStage::Regenerated, args.Get());
        break;
    }
    case PurchaseAction::Finish: Finish(event, player); break;
    case PurchaseAction::SetParam:
        event.SetParam(player, static_cast<RogueEventInputParamType>(arg.integer1), arg);
        event.RiseRogueEvent(player, RogueEventStage::SetParam, nullptr);
        break;
    default: GAME_ERROR("invalid arg:{0}", arg.integer0);
    }
}

void RogueEventSubSystem::Finish(RogueEventBase& event, int32_t playerIndex) {
    // A repeated finish must stop here, or GoOn would run a second time for the same phase.
    if (event.isFinished || IsChallenge(event)) return;
    // Kept from before the messages, so a story started by the first one can't influence the
    // second test.
    const GameStatus status = GameEnvironment::Status();
    // The farewell story belongs to the last open event. Open challenges count too: a shop and a
    // challenge make 2, so no story is sent and GoOn proceeds without one.
    if (event.shopKeeper && GetNotFinishedEventsCount() == 1) {
        if (status == GameStatus::StartEvent) SendStoryEvent(RoomTimeline::BeforeInitNPCLeave);
        if (status == GameStatus::ClearEvent) SendStoryEvent(RoomTimeline::BeforeEndNPCLeave);
    }
    event.PlayerFinish(playerIndex);
    // Tested again, because one player's finish need not end the event for the others.
    if (AreAllEventsFinished(false)) GoOn(event);
}

// Continues after the last event of a phase.
void RogueEventSubSystem::GoOn(RogueEventBase& last) {
    // During a story neither branch applies, and OnStoryEnd changes the status later. In a room
    // with a fight, OnTick starts it after the keepers' delay; another room goes on at once.
    if (GameEnvironment::Status() == GameStatus::StartEvent) {
        if (room_->IsCurrentRoomBattle()) {
            waitingStartNPCLeave_ = true;
            timer_ = 0;
        } else {
            StartWaitingChallenges();
            GameEnvironment::ToBattleState(true);
        }
    } else if (GameEnvironment::Status() == GameStatus::ClearEvent) {
        GameEnvironment::SetStatus(GameStatus::Cleared);
    }
    // Sent to all players, so that the clients know that the level has been won.
    last.RiseRogueEvent(-1, RogueEventStage::EventFinished, nullptr);
    // The reference keeps the event alive until CloseStory, which then also sends the gate check
    // that is left out here.
    if (GameEnvironment::Status() == GameStatus::Story)
        lastEventNPCNotLeaved_ = Ref<RogueEventBase>(&last);
    else
        GameSystemManager::SendMessage(GameEventDef::CheckShowingGate, false);
}

// Players in debt get debuffs.

void RogueEventSubSystem::OnTokenChanged(RGPlayer* client, Token token, int32_t addition, int32_t) {
    if (token != Token::Silver) return;
    // The creature may not exist yet. OnPlayerClientInitialized checks the debt when it is first
    // created.
    const auto player = GameSystemManager::Get<CreatureSubSystem>()->GetPlayerCreature(client->PlayerIndex);
    if (player) OnCheckPlayerDebt(player.Get(), addition);
}

void RogueEventSubSystem::OnPlayerClientInitialized(PlayerCreature* player, bool firstCreate, bool) {
    if (firstCreate) OnCheckPlayerDebt(player, 0);
}

void RogueEventSubSystem::OnPlayerRoleSwitch(PlayerCreature* player) {
    OnCheckPlayerDebt(player, 0);
}

void RogueEventSubSystem::OnCheckPlayerDebt(PlayerCreature* player, int32_t deltaValue) {
    const auto buffs = GameSystemManager::Get<BuffSubSystem>();
    if (!buffs) return;
    const int32_t silver = player->client->Inventory.GetToken(Token::Silver);
    // Records are looked up by the positive amount: -30 silver asks for a debt of 30.
    const auto debt = silver < 0 ? RoomDebtDefineHelper::GetDebtDefine(-silver) : nullptr;
    // A debt without a record keeps its debuffs unless silver has just gone up. If a gain of 20
    // turns -30 into -10 and there is no record for 10, the debuffs are removed. A role switch at
    // -10 passes 0 and leaves them alone.
    if (debt)
        buffs->CreateDebtDebuff(player, std::vector<int32_t>(debt->Debuff.begin(), debt->Debuff.end()));
    else if (silver >= 0 || deltaValue >= 1)
        buffs->RemoveAllDebtDebuff(player);
}

// Queries by the client.

int32_t RogueEventSubSystem::GetEventCount() const {
    return static_cast<int32_t>(GetEventsByCurrentRoomState().size());
}

int32_t RogueEventSubSystem::GetNotFinishedEventsCount() const {
    // Counts open challenges too, unlike AreAllEventsFinished(false).
    return static_cast<int32_t>(std::ranges::count_if(
        GetEventsByCurrentRoomState(), [](const Ref<RogueEventBase>& event) { return !event->isFinished; }));
}

Maybe<RogueEventBase> RogueEventSubSystem::GetEvent(int32_t eventIndex) const {
    const Events& events = GetEventsByCurrentRoomState();
    // An index is meaningful only within its phase: once the status selects the other list, the
    // same number refers to a different event or to none.
    if (eventIndex < 0 || eventIndex >= static_cast<int32_t>(events.size())) return nullptr;
    return events[static_cast<size_t>(eventIndex)].Get();
}

bool RogueEventSubSystem::IsAnyoneTrading() const {
    return std::ranges::any_of(GetEventsByCurrentRoomState(), [](const Ref<RogueEventBase>& event) {
        return !event->isFinished && event->IsAnyoneInteracting();
    });
}

bool RogueEventSubSystem::IsInteractingWithKeeper(int32_t playerIndex) const {
    // Finished events are included here, while IsAnyoneTrading leaves them out.
    return std::ranges::any_of(GetEventsByCurrentRoomState(), [&](const Ref<RogueEventBase>& event) {
        return event->IsInteractingWithKeeper(playerIndex);
    });
}

} // namespace battle
