/*
 * Runs one exchange of relics from the filling of the slots to the results. When the slots call
 * back, SetPurchaseParam sends their relics' ids to the core, and OnParamSet then refreshes the
 * price. StartChanging takes the silver, lets the slots play their animation and only then
 * selects; OnSelected reads the new relics from the showcase and shows them. The whole exchange is
 * a single purchase with a single price, however many relics are in the slots.
 */
#include "client/ui/battle/rooms/RelicChangeView.h"

#include "battle/levels/events/RogueEventTypes.h"
#include "battle/rundata/GoodsProto.h"
#include "battle/rundata/RelicProto.h"
#include "client/run/InputDispacher.h"
#include "client/run/tracking/RoomCloseData.h"
#include "client/ui/battle/rooms/KeeperEvents.h"
#include "client/ui/battle/rooms/RoomPrices.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/enums/MessageType.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/Registry.h"
#include "platform/loop/Loop.h"

namespace client {

using battle::RogueContextParamType;

VIEW(RelicChangeView)

namespace {

namespace ChangeRoom {
// Page indexes of the buy button's m_ctrlFree, so the order must match its pages.
enum PricePage { Free, Affordable, TooDear, NoRelics };
constexpr int32_t RelicPutTalk = 4;
constexpr int32_t WholeChange = -1; // the index of the price, and of the purchase
} // namespace ChangeRoom

} // namespace

void RelicChangeView::OnBind(ui::Component& pane) {
    RoomView::OnBind(pane);
    main_ = pane.As<ui::BattleRoom::UI_WndChangeRoom>();
    // Made once for the bound pane and used again; Open gives it the slots and relics of each
    // showing.
    slots_ = Make<RelicSlots>(*main_, Bind<&RelicChangeView::SetPurchaseParam>(this));
    main_->m_exit->OnClick().Set(Bind<&RelicChangeView::OnExitCall>(this));
    main_->m_BtnBuy->OnClick().Set(Bind<&RelicChangeView::StartChanging>(this));
    main_->m_BtnGet->OnClick().Set(Bind(this, [this] { FinishPurchasing(); }));
}

void RelicChangeView::OnShow() {
    RoomView::OnShow();
    // Reset so that a visit without a tap on the change button reports 0 when it closes.
    changeCount_ = 0;
    slots_->Open(ContextParam<int32_t>(RogueContextParamType::RelicChangeMax),
                 ContextParam<std::vector<Ref<battle::RelicProto>>>(RogueContextParamType::RelicPackage));
    // Undoes what an exchange in an earlier showing has left: StartChanging locks the button and
    // OnSelected turns m_ctrlChange to 1.
    main_->m_BtnBuy->SetTouchable(true);
    main_->m_ctrlChoiceroom->SetSelectedIndex(0);
    main_->m_ctrlChange->SetSelectedIndex(0);
    RefreshCost();
    Shown().Add(Loop::On(Phase::Update, Bind<&RelicSlots::Update>(slots_.Get())));
}

void RelicChangeView::OnHide() {
    RoomView::OnHide();
    // The sums of silver are read after the base's OnHide, so that one must leave them in place.
    EventDispatcher::TriggerEvent(EventDef::CloseRelicChange,
                                  RelicChangeCloseData{changeCount_, SpentSilver(), InitSilver()});
}

bool RelicChangeView::OnEscapeButtonDown() {
    OnExitCall();
    return false;
}

void RelicChangeView::OnExitCall() {
    Leave(config::MessageType::LeaveRelicChange);
}

// The price depends on the relics that were sent to the core.
void RelicChangeView::RefreshCost() {
    const Price price = PriceOf(ChangeRoom::WholeChange);
    // The empty slots are tested first, since a price of 0 would otherwise show them as a free
    // change. At a price of 30, 20 silver is too dear and exactly 30 is enough.
    main_->m_BtnBuy->m_ctrlFree->SetSelectedIndex(slots_->GetInputCount() == 0  ? ChangeRoom::NoRelics
                                                  : price.discounted <= 0       ? ChangeRoom::Free
                                                  : Silver() < price.discounted ? ChangeRoom::TooDear
                                                                                : ChangeRoom::Affordable);
    main_->m_BtnBuy->m_price->RefreshCost(Silver(), price.original, price.discounted);
}

void RelicChangeView::SetPurchaseParam() {
    InputDispacher::SetPurchasingParam(EventIndex(), battle::RogueEventInputParamType::SetRelicChangeList,
                                       slots_->UniqueIDs());
    Say(ChangeRoom::RelicPutTalk);
}

void RelicChangeView::StartChanging() {
    changeCount_ = slots_->GetInputCount();
    // Nothing has been paid or locked at this point, so the player can fill the slots and tap
    // again.
    if (changeCount_ == 0) return MessageBoxView::ShowTips(config::MessageType::PleasePutRelicOn);
    PaySilver(PriceOf(ChangeRoom::WholeChange).discounted, [this] {
        // Locked as soon as the payment goes through. Select waits for the end of the animation,
        // and a second tap in that time would pay again.
        main_->m_BtnBuy->SetTouchable(false);
        slots_->PlayRise(Shown().Guard([this] { Select(ChangeRoom::WholeChange); }));
    });
}

void RelicChangeView::OnSelected(const engine::Table&) {
    std::vector<Ref<battle::RelicProto>> results;
    // By now the showcase holds the relics that the exchange has given. The arguments aren't
    // needed, because WholeChange is the only index this window selects.
    for (const Ref<battle::GoodsProto>& goods : Showcase()) results.push_back(goods->RelicProto);
    slots_->ShowResults(results, true);
    main_->m_ctrlChange->SetSelectedIndex(1);
    RefreshCost();
}

} // namespace client
