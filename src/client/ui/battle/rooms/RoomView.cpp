/*
 * Connects a keeper's window to one rogue event of the battle core. Reads go straight to
 * GameCoreFacade under the event index taken in OnShow, and inputs leave through InputDispacher.
 * Answers arrive in OnRogueEvent, which passes them to the virtual handlers of the derived window.
 * Three flags steer what may be sent: a selection locks further selections and rerolls until the
 * Selected answer, FinishPurchasing blocks the guarded inputs until the next OnShow, and a trade
 * lets Leave skip its question.
 */
#include "client/ui/battle/rooms/RoomView.h"

#include "battle/rundata/GoodsProto.h"
#include "battle/rundata/RelicProto.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameEvents.h"
#include "battle/shell/ICameraShows.h"
#include "battle/shell/IGameShows.h"
#include "battle/shell/Shows.h"
#include "client/presentation/GameShowsUtils.h"
#include "client/presentation/PlayerLifeEvents.h"
#include "client/presentation/RoomEvents.h"
#include "client/run/InputDispacher.h"
#include "client/ui/battle/rooms/GoodsItems.h"
#include "client/ui/battle/rooms/KeeperEvents.h"
#include "client/ui/battle/rooms/RelicCells.h"
#include "client/ui/battle/rooms/RunCurrencies.h"
#include "client/ui/battle/rooms/ShowNpcDialogArgs.h"
#include "client/ui/common/FillList.h"
#include "client/ui/common/MessageBoxView.h"
#include "engine/core/Table.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/UIManager.h"

namespace client {

class EquipmentPropertyWndView;
class RelicChooseView;

using battle::GameCoreFacade;
using battle::PurchaseAction;

void RoomView::OnShow() {
    curEventIndex_ = Param<int32_t>(0);
    // The flags belong to one visit. A finished visit leaves isFinishing_ set, and without this
    // reset the next one could not select, reroll or watch anything.
    isSelecting_ = isFinishing_ = hasTraded_ = false;
    Shown().Add(EventDispatcher::Listen(EventDef::PlayerDieEvent, Bind<&RoomView::OnPlayerDieEvent>(this)));
    Shown().Add(EventDispatcher::Listen(EventDef::RogueEvent, Bind<&RoomView::OnRogueEvent>(this)));
}

// The core can end the event at any time, so the window's pop-ups may still be open.
void RoomView::OnHide() {
    // Lets go of the pending question, so that its answer can't act on an event that this window
    // no longer shows.
    question_ = {};
    UIManager::Instance().Close<RelicChooseView>();
    UIManager::Instance().Close<EquipmentPropertyWndView>();
}

void RoomView::OnRogueEvent(int32_t eventIndex, battle::RogueEventStage stage, engine::Table* args) {
    if (eventIndex != curEventIndex_) return; // of the room's other keeper
    using enum battle::RogueEventStage;
    switch (stage) {
    case Selected:
        // The lock is lifted and the trade noted before OnSelected runs, so the derived window's
        // handler already sees the new state and may send its next input.
        isSelecting_ = false;
        hasTraded_ = true;
        return OnSelected(*args);
    case Regenerated: return OnRegenerated(args->GetInt32("index"));
    case SetParam: return OnParamSet();
    case PurchasingFinished: {
        // The core may end an event without a list of purchases. The handler then gets an empty
        // list and needs no null check.
        const auto* purchased = (*args)["purchasedGoodsList"].As<GoodsList>();
        return OnPurchasingFinished(purchased ? *purchased : GoodsList());
    }
    default: return;
    }
}

void RoomView::OnPlayerDieEvent(battle::IPlayerCreatureInfo*) {
    CloseSelf();
    battle::Shows::GameShows()->CameraShows()->ResetCamera();
}

// --- the event

Value RoomView::ContextValue(battle::RogueContextParamType type) const {
    return GameCoreFacade::RogueEvent.GetContextParam(curEventIndex_, type);
}

RoomView::GoodsList RoomView::Showcase() const {
    return GameCoreFacade::RogueEvent.GetShowcaseGoodsList(curEventIndex_);
}

RoomView::Price RoomView::PriceOf(int32_t index) const {
    Price price;
    // The core fills both prices through the references. They start at 0 in Price.
    GameCoreFacade::RogueEvent.GetPrice(curEventIndex_, index, price.original, price.discounted);
    return price;
}

int32_t RoomView::DiceCost() const {
    return GameCoreFacade::RogueEvent.GetDiceCost(curEventIndex_);
}

int32_t RoomView::InitSilver() const {
    return GameCoreFacade::RogueEvent.GetInitSilver(curEventIndex_);
}

int32_t RoomView::SpentSilver() const {
    return GameCoreFacade::RogueEvent.GetTotalSpendedSilver(curEventIndex_);
}

void RoomView::TakeOfferOfOpenKeeper(int32_t index) {
    if (auto* view = dynamic_cast<RoomView*>(UIManager::Instance().PeekUI().Get())) view->TakeOffer(index);
}

int32_t RoomView::Silver() {
    return RunTokens(config::Token::Silver);
}

int32_t RoomView::Dice() {
    return RunTokens(config::Token::Dice);
}

// --- inputs

void RoomView::WatchGoods(int32_t index) {
    // Watching is still allowed while a selection is unanswered, unlike Select and Reroll, and it
    // takes no lock.
    if (!isFinishing_) InputDispacher::Purchase(curEventIndex_, PurchaseAction::Watch, index);
}

bool RoomView::Select(int32_t index) {
    if (isSelecting_ || isFinishing_) return false;
    // Set before sending and cleared only by the Selected answer or a new OnShow. Until then a
    // second call returns false.
    isSelecting_ = true;
    InputDispacher::Purchase(curEventIndex_, PurchaseAction::Select, index);
    return true;
}

void RoomView::Reroll(int32_t index) {
    // A reroll respects the selection lock but doesn't take it, so the Regenerated answer has no
    // flag to clear.
    if (!isSelecting_ && !isFinishing_) InputDispacher::Purchase(curEventIndex_, PurchaseAction::Dice, index);
}

void RoomView::FinishPurchasing() {
    // From here on WatchGoods, Select and Reroll send nothing.
    isFinishing_ = true;
    InputDispacher::FinishPurchasing(curEventIndex_);
}

void RoomView::PaySilver(int32_t cost, Action then) {
    // The question lives as long as this handle. Asking again replaces the previous one, and
    // OnHide drops it.
    question_ = GameShowsUtils::TryPaySilver(cost, std::move(then));
}

void RoomView::BuyAndLeave(int32_t index, int32_t cost) {
    PaySilver(cost, [this, index] {
        // Select has to come first, because FinishPurchasing sets the flag that makes Select
        // refuse. If the selection isn't sent, the visit goes on.
        if (Select(index)) FinishPurchasing();
    });
}

void RoomView::Leave(config::MessageType question, bool hasOffer) {
    if (hasTraded_ || !hasOffer) return FinishPurchasing();
    question_ = MessageBoxView::ShowWhile(question, Bind<&RoomView::FinishPurchasing>(this), {});
}

// --- showing

void RoomView::Say(int32_t talkStep) const {
    Say({.dialogIndex = talkStep});
}

void RoomView::Say(const ShowNpcDialogArgs& line) const {
    EventDispatcher::TriggerEvent(EventDef::ShowNPCDialog, curEventIndex_, line);
}

// Builds one card for each gift in the showcase. Accepting is the same action for all cards, while
// a reroll passes the card's own index. The property panel describes the last gift and is hidden
// if there are none.
void RoomView::ShowFreeRelics(ui::List& list, ui::Component* property, const Action& onAccept,
                              const Delegate<void(int32_t)>& onReroll) const {
    namespace Room = ui::BattleRoom;
    const GoodsList gifts = Showcase();
    FillList<Room::UI_GoodsItem_relic>(
        &list, gifts, [&](Room::UI_GoodsItem_relic& card, const Ref<battle::GoodsProto>& goods, int index) {
            Room::UI_ShopRelicItem::ShowIn(*card.m_goodsHold, *goods->RelicProto);
            card.m_ctrlSelect->SetSelectedIndex(1);
            card.m_ctrlFree->SetSelectedIndex(1);
            card.m_buyButton->m_ctrlFree->SetSelectedIndex(Room::Gift);
            card.m_buyButton->OnClick().Set(onAccept);
            Room::RefreshRelicDice(card, DiceCost(), static_cast<bool>(onReroll));
            // The callback is captured by value, since the click comes long after this call has
            // returned and its reference parameter is gone.
            card.m_changeButton->OnClick().Set([onReroll, index] { onReroll(index); });
        });
    property->SetVisible(!gifts.empty());
    // An empty list has no back(), so this return must stay ahead of the lines below.
    if (gifts.empty()) return;
    Room::ShowRelicProperty(property, gifts.back()->RelicProto);
    property->SetY(list.Y() + list.Height()); // the card has grown with its texts
}

} // namespace client
