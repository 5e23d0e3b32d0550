// An event of a room: a keeper with an offer for each player, or a challenge without a keeper.
//
// Derived classes define the keeper (Keeper) and how selecting, rerolling and paying work. The base class manages a
// context for each player, tracks who has finished, and notifies the client and the action log. RogueEventSubSystem
// creates and updates the events.
#pragma once

#include "base/Value.h"
#include "battle/levels/events/RogueEventContext.h"
#include "battle/levels/events/RogueEventTypes.h"
#include "engine/containers/BitSet.h"

#include <initializer_list>
#include <memory>
#include <string>

namespace config {
enum class RoomClearEvent : int32_t;
struct I18n;
struct RoomEvent;
} // namespace config
namespace engine {
class Table;
}

namespace battle {

class RogueEventInteraction;
class ShopKeeperCreature;
enum class RogueEventInputParamType : int32_t;
enum class RogueEventStage : int32_t;
enum class RogueEventStep : int32_t;
struct InputArguments;

class RogueEventBase : public Object {
public:
    struct Place {
        int32_t eventIndex = 0; // in the room's list
        Ref<Room> room;
        const RoomEvent* roomEvent = nullptr; // the source record
        RoomClearEvent clearEvent{};
        int32_t eventID = 0;
    };

    const int32_t eventIndex;
    const Ref<Room> room;
    const RoomEvent* const roomEvent;
    const RoomClearEvent clearEvent;
    const int32_t eventID;
    bool error = false; // nothing to offer, so no keeper appears
    bool isFinished = false;
    Ref<ShopKeeperCreature> shopKeeper;

    explicit RogueEventBase(const Place& place);
    ~RogueEventBase() override;

    // Life cycle, controlled by the subsystem.
    void Init();
    void CreateNPC(); // unless there is no keeper or nothing to offer
    void OnTick(FP deltaTime);
    void TriggerOnShopKeeperCreated();
    void PlayerFinish(int32_t playerIndex);
    // For players who are still trading. Then the keeper leaves, also if some players haven't been there.
    void MakeDefaultDecision();
    void DestroyShopKeeper();

    // Player actions.
    void TriggerShop(PlayerCreature* player);
    void Select(int32_t playerIndex, int32_t index, Table* outParams);
    void SetParam(int32_t playerIndex, RogueEventInputParamType paramType, const InputArguments& args);
    // Returns false if a reroll would have no effect because there is no such slot.
    virtual bool CanRegenerate(int32_t /*playerIndex*/, int32_t /*index*/) const { return true; }
    virtual void OnRegenerateCommodity(int32_t /*playerIndex*/, int32_t /*index*/) {}

    // Queries by the client. Records are returned as Maybe<const ...>.
    virtual Value OnGetContextParam(int32_t /*playerIndex*/, RogueContextParamType) const { return {}; }
    virtual void OnGetPrice(int32_t playerIndex, int32_t index, int32_t& originalCost, int32_t& discountedCost) const;
    void GetFinishDialog(bool purchased, int32_t& dialogID, std::string& soundName) const;
    const std::string& GetShowEffect() const { return keeper_.showEffect; }
    int32_t GetDiceCost() const { return keeper_.diceCost; }
    int32_t GetShopKeeperNPCTalk(int32_t stepID) const; // stepID starts at 1; returns 0 if there is none
    int32_t GetFinishedPlayerCount() const;
    bool IsInteractingWithKeeper(int32_t playerIndex) const;
    bool IsAnyoneInteracting() const;
    // Null if there is no such player.
    Maybe<RogueEventContextBase> GetContext(int32_t playerIndex) const;

    void RiseRogueEvent(int32_t playerIndex, RogueEventStage stage, const Table* args) const;

protected:
    struct Keeper {
        int32_t npcID = 0; // 0: no keeper
        std::vector<int32_t> talks;
        int32_t boughtDialog = 0; // farewell after a purchase, and without one
        int32_t leftDialog = 0;
        std::string buySound;
        std::string leaveSound;
        std::string showEffect; // how goods fly to the player
        int32_t diceCost = 0;   // price of a reroll
    };
    static std::vector<int32_t> Texts(std::initializer_list<const I18n*> texts);

    virtual Ref<RogueEventContextBase> CreateContext() const { return Make<RogueEventContextBase>(); }
    // Reads the record; sets `error` if it doesn't exist.
    virtual Keeper OnInitEvent() = 0;
    virtual void OnCreatedCommodities() {}
    // A player has reached the keeper. The offers of the others, who may be trading, stay as they are.
    virtual void OnTriggerShop(int32_t /*playerIndex*/) {}
    virtual void OnSelected(int32_t /*playerIndex*/, int32_t /*index*/, Table* /*outParams*/) {}
    virtual void OnSetParam(int32_t /*playerIndex*/, RogueEventInputParamType, const InputArguments&) {}
    virtual void OnFinished() {}
    virtual void OnDefaultDecision(int32_t /*playerIndex*/) {}

    template <class Context>
    Context& Of(int32_t playerIndex) const {
        return static_cast<Context&>(*contexts_[static_cast<size_t>(playerIndex)]);
    }
    template <class Context, class Call>
    void ForEachContext(Call call) const {
        for (const Ref<RogueEventContextBase>& context : contexts_)
            if (context) call(static_cast<Context&>(*context));
    }

private:
    void FinishInteraction(int32_t playerIndex, bool byDefaultDecides);
    bool AreAllPlayersFinished() const;
    void FinishEvent();
    void Record(RogueEventStep step, int32_t playerIndex, int32_t param = 0) const;

    Keeper keeper_;
    std::vector<Ref<RogueEventContextBase>> contexts_; // by player index
    std::unique_ptr<RogueEventInteraction> interaction_;
    BitSet32 finishFlags_;
};

} // namespace battle
