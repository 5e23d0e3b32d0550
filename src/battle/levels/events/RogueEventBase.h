// An event of a room: a keeper who offers each player something, or a trial without one.
//
// A kind says who its keeper is (Keeper), and what selecting, rolling anew and paying mean. The base keeps a context
// for each player, who is done, and what the client and the action log are told. RogueEventSubSystem makes and drives
// them.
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
        int32_t eventIndex = 0; // in the list of its room
        Ref<Room> room;
        const RoomEvent* roomEvent = nullptr; // what it was drawn from
        RoomClearEvent clearEvent{};
        int32_t eventID = 0;
    };

    const int32_t eventIndex;
    const Ref<Room> room;
    const RoomEvent* const roomEvent;
    const RoomClearEvent clearEvent;
    const int32_t eventID;
    bool error = false; // it has nothing to offer: no keeper comes
    bool isFinished = false;
    Ref<ShopKeeperCreature> shopKeeper;

    explicit RogueEventBase(const Place& place);
    ~RogueEventBase() override;

    // Its life, driven by the subsystem.
    void Init();
    void CreateNPC(); // unless it has no keeper, or nothing to offer
    void OnTick(FP deltaTime);
    void TriggerOnShopKeeperCreated();
    void PlayerFinish(int32_t playerIndex);
    // For those who still trade. Then it is over, or with `endsForAll` in any case.
    void MakeDefaultDecision(bool endsForAll);
    void DestroyShopKeeper();

    // What a player does.
    void TriggerShop(PlayerCreature* player);
    void Select(int32_t playerIndex, int32_t index, Table* outParams);
    void SetParam(int32_t playerIndex, RogueEventInputParamType paramType, const InputArguments& args);
    // False when a die would buy nothing, because the event has no such slot.
    virtual bool CanRegenerate(int32_t /*playerIndex*/, int32_t /*index*/) const { return true; }
    virtual void OnRegenerateCommodity(int32_t /*playerIndex*/, int32_t /*index*/) {}

    // What the client asks. A record comes as Maybe<const ...>.
    virtual Value OnGetContextParam(int32_t /*playerIndex*/, RogueContextParamType) const { return {}; }
    virtual void OnGetPrice(int32_t playerIndex, int32_t index, int32_t& originalCost, int32_t& discountedCost) const;
    void GetFinishDialog(bool purchased, int32_t& dialogID, std::string& soundName) const;
    const std::string& GetShowEffect() const { return keeper_.showEffect; }
    int32_t GetDiceCost() const { return keeper_.diceCost; }
    int32_t GetShopKeeperNPCTalk(int32_t stepID) const; // from 1; 0 for none
    int32_t GetFinishedPlayerCount() const;
    bool IsInteractingWithKeeper(int32_t playerIndex) const;
    // None for an empty seat.
    Maybe<RogueEventContextBase> GetContext(int32_t playerIndex) const;

    void RiseRogueEvent(int32_t playerIndex, RogueEventStage stage, const Table* args) const;

protected:
    struct Keeper {
        int32_t npcID = 0; // 0: there is none
        std::vector<int32_t> talks;
        int32_t boughtDialog = 0; // what it says to those who leave
        int32_t leftDialog = 0;
        std::string buySound;
        std::string leaveSound;
        std::string showEffect; // how goods fly to the player
        int32_t diceCost = 0;   // of rolling anew
    };
    static std::vector<int32_t> Texts(std::initializer_list<const I18n*> texts);

    virtual Ref<RogueEventContextBase> CreateContext() const { return Make<RogueEventContextBase>(); }
    // Reads the record; sets `error` when there is none.
    virtual Keeper OnInitEvent() = 0;
    virtual void OnCreatedCommodities() {}
    virtual void OnTriggerShop() {}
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
