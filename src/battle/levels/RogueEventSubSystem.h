// The events of a room, before its fight and after it is cleared: shops, healers, altars, choices, relay stations and
// challenges.
//
// A room's events are drawn when it loads. They start with the status StartEvent or ClearEvent: their keepers appear,
// and players walk up to them and trade through inputs (PurchaseAction). When all events are finished, the room
// continues. The client refers to an event by its index in the current list.
#pragma once

#include "battle/shell/GameSystemBase.h"

#include <string>
#include <vector>

namespace config {
enum class RoomClearEvent : int32_t;
enum class RoomTimeline : int32_t;
enum class Token : int32_t;
struct RoomChallengeDefine;
struct RoomEvent;
} // namespace config

namespace battle {

class RogueEventBase;
struct InputArguments;

class RogueEventSubSystem final : public GameSystemBase {
public:
    static constexpr SubSytemType Type = SubSytemType::RogueEvent;
    using Events = std::vector<Ref<RogueEventBase>>;

    bool hasStartEventThisRoom = false; // with a keeper

    RogueEventSubSystem();
    ~RogueEventSubSystem() override;
    void Initialize() override;
    void OnTick(FP deltaTime) override;

    // Returns true and the event if the cleared room has one; the status is then ClearEvent.
    bool InitClearEvents(RoomClearEvent& eventType, int32_t& eventID);
    bool AreAllEventsFinished(bool includeRoomChallenge) const;
    bool HasFinishedClearEvent() const;
    void DestroyShopKeeper();   // for all events
    void MakeDefaultDecision(); // for players who are still trading; all keepers leave

    int32_t GetEventCount() const;
    int32_t GetNotFinishedEventsCount() const;
    Maybe<RogueEventBase> GetEvent(int32_t eventIndex) const; // index in the current list
    bool IsInteractingWithKeeper(int32_t playerIndex) const;
    bool IsAnyoneTrading() const; // at a keeper who is still open

private:
    void OnRoomLoaded(Room* room, bool hasDoneWaves, bool continueWithBP);
    void OnTokenChanged(RGPlayer* client, Token token, int32_t addition, int32_t total);
    void OnPlayerClientInitialized(PlayerCreature* player, bool firstCreate, bool triggerEnterNewRoom);
    void OnPlayerRoleSwitch(PlayerCreature* player);
    void OnPurchase(const InputArguments& arg);
    void OnRoomStartEvent();
    void OnStoryEnd(RoomTimeline storyTime);

    void DrawEvents(const RoomEvent& entry);
    Ref<RogueEventBase> GenRogueEvent(int32_t eventIndex, RoomClearEvent clearEvent, const RoomEvent& roomEvent,
                                      int32_t eventID) const;
    const Events& GetEventsByCurrentRoomState() const;
    bool InitEvents(const Events& events);
    bool InitRoomChallenges(const Events& events);
    void StartWaitingChallenges();
    void TriggerCreateNPCEvent();
    void HandlePurchaseInstruction(RogueEventBase& event, const InputArguments& arg);
    void Finish(RogueEventBase& event, int32_t playerIndex);
    void GoOn(RogueEventBase& last);
    void CloseStory();
    static void OnCheckPlayerDebt(PlayerCreature* player, int32_t deltaValue);

    Ref<Room> room_;
    bool isInroomChallengeStartState_ = false; // their intro plays before the fight
    bool hasRoomChallengeToWaitStartEventFinishing_ = false;
    bool waitingStartNPCLeave_ = false;
    FP timer_; // for the two waiting states
    Events startEvents_;
    Events clearEvents_;
    Events eventsThoseCreatedNPC_;                          // not reported to the client yet
    Ref<RogueEventBase> lastEventNPCNotLeaved_;             // its keeper leaves when the story ends
    std::vector<const RoomChallengeDefine*> challengeList_; // waiting for the start events to finish
};

} // namespace battle
