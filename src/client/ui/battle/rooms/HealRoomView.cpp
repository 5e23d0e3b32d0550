/*
 * Runs the healer's window, which settles on a heal or a relic as it opens. A tap on a heal button
 * goes through Select, and an accepted one triggers the event that heals the player. OnSelected
 * then turns the window to paid heals, or finishes once another heal is pointless or out of reach.
 * A relic is taken in one step, which finishes the purchase at once.
 */
#include "client/ui/battle/rooms/HealRoomView.h"

#include "battle/combat/ICreatureProperty.h"
#include "battle/creatures/CreatureTypes.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/rundata/GoodsProto.h"
#include "battle/shell/GameCoreFacade.h"
#include "client/run/tracking/RoomCloseData.h"
#include "client/ui/battle/rooms/KeeperEvents.h"
#include "client/ui/battle/rooms/RoomPrices.h"
#include "config/enums/MessageType.h"
#include "engine/core/Table.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/Registry.h"

namespace client {

VIEW(HealRoomView)

namespace {

namespace HealRoom {
enum Page { FreeHeal, PaidHeals, FreeRelic };
enum Talk { OfferHeal = 2, NamePrice = 3, OfferRelic = 4 };
// Heal is negative to stay apart from 0, which takes the relic.
enum Option { Heal = -1, TakeRelic = 0 };
} // namespace HealRoom

const battle::ICreaturePropertyInfo& HeroLife() {
    return *battle::GameCoreFacade::Creature.GetPlayerCreatureInfo()->BasicProperty();
}

} // namespace

void HealRoomView::OnBind(ui::Component& pane) {
    RoomView::OnBind(pane);
    main_ = pane.As<ui::BattleRoom::UI_HealRoomView>();
    main_->m_freeBtn->OnClick().Set(Bind<&HealRoomView::HealPlayer>(this));
    main_->m_payBtn->OnClick().Set(Bind<&HealRoomView::HealPlayer>(this));
    main_->m_cancelBtn->OnClick().Set(Bind(this, [this] { Leave(config::MessageType::GiveUpCure); }));
}

void HealRoomView::OnShow() {
    RoomView::OnShow();
    // Decided once per opening, so a hero healed to full life here is not offered a relic
    // afterwards. A full hero with an empty showcase still gets the heal page.
    isGift_ = HeroLife().IsLifeFullCharged() && !Showcase().empty();
    Say(isGift_ ? HealRoom::OfferRelic : HealRoom::OfferHeal);
    main_->m_ctrlState->SetSelectedIndex(isGift_ ? HealRoom::FreeRelic : HealRoom::FreeHeal);
    if (isGift_) ShowFreeRelic();
}

void HealRoomView::OnHide() {
    RoomView::OnHide();
    EventDispatcher::TriggerEvent(EventDef::CloseDoctorUI, CloseDoctorData{InitSilver(), SpentSilver()});
}

void HealRoomView::ShowFreeRelic() {
    ShowFreeRelics(*main_->m_showcaseList, main_->m_relicProperty, Bind<&HealRoomView::OnAcceptBtnCall>(this),
                   Bind(this, [this](int32_t index) { Reroll(index); }));
}

void HealRoomView::HealPlayer() {
    // Both the free and the paid button end here. If Select refuses, no heal is triggered.
    if (Select(HealRoom::Heal)) EventDispatcher::TriggerEvent(EventDef::PlayerGetHealFromNPC);
}

void HealRoomView::OnAcceptBtnCall() {
    Select(HealRoom::TakeRelic);
    FinishPurchasing();
}

// There is only one offer, so other indexes are ignored.
void HealRoomView::TakeOffer(int32_t index) {
    if (index == 0) isGift_ ? OnAcceptBtnCall() : HealPlayer();
}

void HealRoomView::OnSelected(const engine::Table& args) {
    if (isGift_) return; // the event is ending already
    // The first heal was the free one, so from here on the healer names a price.
    if (args.GetInt32("selectCount") == 1) {
        main_->m_ctrlState->SetSelectedIndex(HealRoom::PaidHeals);
        Say(HealRoom::NamePrice);
    }
    using battle::ExtraAttribute;
    // With 80 of 100 HP and 5 silver the window stays open. With no silver, or at 100 HP, it
    // finishes.
    if (Silver() < 1 || HeroLife().GetExtra(ExtraAttribute::CurHP) >= HeroLife().GetExtra(ExtraAttribute::RealMaxHP))
        FinishPurchasing();
    const Price price = PriceOf(0);
    main_->m_payBtn->m_price->RefreshCost(Silver(), price.original, price.discounted);
}

} // namespace client
