// The base of the keepers' windows. The battle core holds the rules: a window reads its event, sends the player's
// inputs and follows the core's answers, which come with a later logic frame. RoomEventHandler opens it with the
// event's index and closes it; it closes itself when the player dies.
#pragma once

#include "client/ui/common/FGUIBase.h"

#include <vector>

namespace battle {
class IPlayerCreatureInfo;
struct GoodsProto;
enum class RogueContextParamType : int32_t;
enum class RogueEventStage : int32_t;
} // namespace battle
namespace config {
enum class MessageType : int32_t;
}
namespace engine {
class Table;
}
namespace platform::ui {
class List;
}

namespace client {

struct ShowNpcDialogArgs;

class RoomView : public FGUIBase {
public:
    // For buttons of a controller. Does nothing unless a keeper's window is on top.
    static void TakeOfferOfOpenKeeper(int32_t index);
    bool OnEscapeButtonDown() override { return true; }

protected:
    using GoodsList = std::vector<Ref<battle::GoodsProto>>;
    struct Price {
        int32_t original = 0;
        int32_t discounted = 0;
    };

    void OnShow() override;
    void OnHide() override;

    // The core's answers. The window is closed already when OnPurchasingFinished runs.
    virtual void OnSelected(const engine::Table& /*args*/) {}
    virtual void OnRegenerated(int32_t /*index*/) {}
    virtual void OnParamSet() {}
    virtual void OnPurchasingFinished(const GoodsList& /*purchased*/) {}

    // Does what a tap on the offer does, with the same questions. A purchase also ends the visit.
    virtual void TakeOffer(int32_t /*index*/) {}

    // --- the event

    int32_t EventIndex() const { return curEventIndex_; }
    // T's default if the event has no such parameter.
    template <class T>
    T ContextParam(battle::RogueContextParamType type) const {
        T value;
        ContextValue(type).TryGet(value);
        return value;
    }
    GoodsList Showcase() const;
    Price PriceOf(int32_t index) const;
    int32_t DiceCost() const;
    int32_t InitSilver() const;
    int32_t SpentSilver() const;
    static int32_t Silver();
    static int32_t Dice();

    // --- inputs

    void WatchGoods(int32_t index);
    // Returns false, and sends nothing, while the last selection is unanswered or after FinishPurchasing: a second tap
    // must not pay twice.
    bool Select(int32_t index);
    void Reroll(int32_t index);
    void FinishPurchasing();
    // Calls `then` if the player has the silver or agrees to owe it, and the window is still open.
    void PaySilver(int32_t cost, Action then);
    void BuyAndLeave(int32_t index, int32_t cost);
    // Finishes without asking if the player has traded already, or isn't giving up anything (`hasOffer`).
    void Leave(config::MessageType question, bool hasOffer = true);

    // --- showing

    void Say(int32_t talkStep) const;
    void Say(const ShowNpcDialogArgs& line) const;
    // The event's relics as gifts. Without onReroll they have no dice button.
    void ShowFreeRelics(ui::List& list, ui::Component* property, const Action& onAccept,
                        const Delegate<void(int32_t)>& onReroll = {}) const;

private:
    Value ContextValue(battle::RogueContextParamType type) const;
    void OnRogueEvent(int32_t eventIndex, battle::RogueEventStage stage, engine::Table* args);
    void OnPlayerDieEvent(battle::IPlayerCreatureInfo* player);

    int32_t curEventIndex_ = 0;
    bool isSelecting_ = false;
    bool isFinishing_ = false;
    bool hasTraded_ = false;
    Subscription question_;
};

} // namespace client
