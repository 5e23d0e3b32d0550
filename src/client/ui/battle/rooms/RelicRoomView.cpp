/*
 * Sells or gives away the relics of a shop room. ShowGoods builds an item for each entry of the
 * showcase, and the index ties the list's child, the showcase's entry, the reroll flag and the
 * purchase together, so their orders must agree. Taps send out Select, BuyAndLeave or Reroll; the
 * answers arrive in OnSelected and OnRegenerated, which update the items in place. At the end
 * OnPurchasingFinished reports what was bought and what was left.
 */
#include "client/ui/battle/rooms/RelicRoomView.h"

#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/levels/events/RogueEventTypes.h"
#include "battle/rundata/GoodsProto.h"
#include "battle/rundata/RelicProto.h"
#include "battle/shell/GameCoreFacade.h"
#include "client/features/progress/guide/ConditionTypeParamHelper.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/run/tracking/RoomCloseData.h"
#include "client/ui/battle/rooms/ComparisionWnd.h"
#include "client/ui/battle/rooms/GoodsItems.h"
#include "client/ui/battle/rooms/KeeperEvents.h"
#include "client/ui/common/FillList.h"
#include "config/enums/MessageType.h"
#include "config/records/RelicDefine.h"
#include "engine/containers/BitSet.h"
#include "engine/core/Table.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/Registry.h"

#include <algorithm>

namespace client {

using ui::BattleRoom::UI_GoodsItem;

VIEW(RelicRoomView)

namespace {

int32_t PlayersPrice(const battle::GoodsProto& goods) {
    // The price depends on the player and can change with a purchase, so it is asked for at each
    // use and not stored.
    return goods.GetPrice(battle::GameCoreFacade::Creature.GetPlayerCreatureInfo());
}

int32_t RelicIdAt(const std::vector<Ref<battle::GoodsProto>>& goods, size_t index) {
    // A missing entry gives 0, which lets the closing record fill its three fields from a shorter
    // list.
    return index < goods.size() ? goods[index]->RelicProto->Cfg()->ID : 0;
}

} // namespace

void RelicRoomView::OnBind(ui::Component& pane) {
    RoomView::OnBind(pane);
    main_ = pane.As<ui::BattleRoom::UI_ShopRoomView>();
    main_->m_exit->OnClick().Set(Bind<&RelicRoomView::OnExitCall>(this));
    main_->m_showcaseList->OnClickItem().Set(Bind<&RelicRoomView::OnGoodsItemClickCall>(this));
}

void RelicRoomView::OnShow() {
    RoomView::OnShow();
    GuideManager::Trigger(GuideOccasion::BattleRelicShopOpen);
    main_->m_ctrlRelicGuide_0->SetSelectedIndexSilently(0);
    main_->m_ctrlRelicGuide_1->SetSelectedIndexSilently(0);
    // Cleared before the list is filled, because a reused item may then show other goods and a
    // first tap on it would pass for a repeated one.
    lastClickedGoodsItem_ = nullptr;
    ShowGoods();
    // Must follow ShowGoods, which finds out whether the shop is free. A free shop has no exit
    // button.
    main_->m_exit->SetVisible(!isFreeShop_);
    main_->m_ctrlSelect->SetSelectedIndex(0);
}

void RelicRoomView::OnHide() {
    RoomView::OnHide();
    GuideManager::Trigger(GuideOccasion::BattleRelicShopClose);
}

void RelicRoomView::ShowGoods() {
    main_->m_comparisionWnd->SetVisible(false);
    isFreeShop_ = false;
    FillList<UI_GoodsItem>(
        main_->m_showcaseList, Showcase(), [this](UI_GoodsItem& item, const Ref<battle::GoodsProto>& goods, int i) {
            // Each item overwrites the flag and the last one decides, so the goods of a shop are
            // taken to be all free or all for sale. An empty showcase leaves it false.
            isFreeShop_ =
                item.RefreshByRelic(i, goods, DiceCost(), CanReroll(i), Bind(this, [this, i] { OnBuyBtnCall(i); }),
                                    Bind(this, [this, i] { OnDiceBtnCall(i); }));
        });
}

// A relic that was just bought can change the prices.
void RelicRoomView::RefreshPrice() {
    for (int32_t i = 0; i < main_->m_showcaseList->NumChildren(); i++) {
        UI_GoodsItem& item = *ItemAt(i);
        item.RefreshDiceBtn(DiceCost(), CanReroll(i));
        // The item gets the player's price and the original one, so it can show the two side by
        // side.
        item.RefreshPrice(PlayersPrice(*item.GoodsProto), item.GoodsProto->OriginPrice.ToInt());
    }
}

bool RelicRoomView::CanReroll(int32_t index) const {
    const auto flags = ContextParam<engine::BitSet32>(battle::RogueContextParamType::CanReGenRelic);
    // Each bit stands for the item with the same index: if only bit 1 is set, only the second item
    // can be rerolled.
    return flags.Get(index) == engine::Bit::One;
}

Maybe<UI_GoodsItem> RelicRoomView::ItemAt(int32_t index) const {
    const ui::List& list = *main_->m_showcaseList;
    // An index outside the list gives null, which the handlers of the core's answers rely on.
    return index >= 0 && index < list.NumChildren() ? list.GetChildAt(index)->As<UI_GoodsItem>() : nullptr;
}

// --- the player

void RelicRoomView::OnGoodsItemClickCall(ui::EventContext& context) {
    const Maybe<UI_GoodsItem> item = context.Data<UI_GoodsItem>();
    // A second tap on the selected item changes nothing, and one that is sold out can't be
    // selected.
    if (item == lastClickedGoodsItem_ || item->IsSoldout()) return;
    if (lastClickedGoodsItem_) lastClickedGoodsItem_->UnSelected();
    item->Selected();
    lastClickedGoodsItem_ = item;
    WatchGoods(item->index);

    main_->m_comparisionWnd->SetVisible(true);
    // Tells PointAt whether an item was selected before: false for the first tap after opening,
    // true later. The page must therefore be set to 1 only after this call.
    main_->m_comparisionWnd->PointAt(*item, main_->m_ctrlSelect->SelectedIndex() == 1);
    main_->m_ctrlSelect->SetSelectedIndex(1);
    main_->m_comparisionWnd->RefreshUI(item->GoodsProto->RelicProto);
    ConditionTypeParamHelper::SetValue(config::GuideConditionType::UIComponentShow, PkgAndCom());
    GuideManager::Trigger(GuideOccasion::UIChanged);
}

void RelicRoomView::OnBuyBtnCall(int32_t index) {
    // The index comes from an existing item's own button, so the item isn't checked. Select runs
    // only from PaySilver's callback.
    PaySilver(PlayersPrice(*ItemAt(index)->GoodsProto), [this, index] { Select(index); });
}

void RelicRoomView::TakeOffer(int32_t index) {
    const auto item = ItemAt(index);
    // The index isn't tied to an item's button here, so a missing or sold-out item is passed over.
    if (item && !item->IsSoldout()) BuyAndLeave(index, PlayersPrice(*item->GoodsProto));
}

void RelicRoomView::OnDiceBtnCall(int32_t index) {
    // With too few dice the tap does nothing.
    if (Dice() >= DiceCost()) Reroll(index);
}

void RelicRoomView::OnExitCall() {
    // True if the silver covers at least one relic: with 50 silver, prices of 40 and 60 are enough
    // for that. Leave gets this along with the message for the kind of shop.
    const bool canAfford =
        std::ranges::any_of(Showcase(), [](const auto& goods) { return PlayersPrice(*goods) <= Silver(); });
    Leave(isFreeShop_ ? config::MessageType::AbandonShop : config::MessageType::LeaveShop, canAfford);
}

// --- the core

void RelicRoomView::OnSelected(const engine::Table& args) {
    const GoodsList goods = Showcase();
    // Of three goods, the second purchase keeps the shop open (2 < 3) and the third closes it. A
    // first relic priced at 0 marks a free shop, which closes after one choice. With an empty
    // showcase the first test already fails for a count of 0, so front() isn't reached.
    const bool staysOpen =
        args.GetInt32("selectCount") < std::ssize(goods) && Silver() >= 0 && PlayersPrice(*goods.front()) != 0;
    if (!staysOpen) return FinishPurchasing();
    if (lastClickedGoodsItem_) lastClickedGoodsItem_->UnSelected();
    lastClickedGoodsItem_ = nullptr;
    if (const auto bought = ItemAt(args.GetInt32("index"))) bought->SetSoldout(true);
    RefreshPrice();
}

void RelicRoomView::OnRegenerated(int32_t index) {
    const auto item = ItemAt(index);
    if (!item) return;
    // The showcase must already hold the new relic at this index. The item is updated first,
    // because the comparison and the prices below read the goods from it.
    item->UpdateRelic(Showcase().at(static_cast<size_t>(index)));
    main_->m_comparisionWnd->RefreshUI(item->GoodsProto->RelicProto);
    RefreshPrice();
}

void RelicRoomView::OnPurchasingFinished(const GoodsList& purchased) {
    GoodsList dropped = Showcase();
    // What remains is the unsold goods in their old order. If A, B and C were on show and B was
    // bought, the record gets B as the first selected and A and C as the first two dropped; the
    // other ids are 0.
    std::erase_if(dropped, [&](const auto& goods) { return std::ranges::find(purchased, goods) != purchased.end(); });
    EventDispatcher::TriggerEvent(EventDef::ShoppingFinished, false);
    EventDispatcher::TriggerEvent(EventDef::CloseShopUI, CloseShopRecordData{.Event = config::RoomClearEvent::RelicShop,
                                                                             .Cost = SpentSilver(),
                                                                             .Selected1ID = RelicIdAt(purchased, 0),
                                                                             .Selected2ID = RelicIdAt(purchased, 1),
                                                                             .Selected3ID = RelicIdAt(purchased, 2),
                                                                             .Dropped1ID = RelicIdAt(dropped, 0),
                                                                             .Dropped2ID = RelicIdAt(dropped, 1),
                                                                             .Dropped3ID = RelicIdAt(dropped, 2),
                                                                             .InitSilverNum = InitSilver()});
}

} // namespace client
