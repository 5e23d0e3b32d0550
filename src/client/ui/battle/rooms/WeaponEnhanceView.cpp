/*
 * Runs the weapon enhancer's room in both its forms, with isShop_ choosing between them at nearly
 * every step. Refresh fills the list from the showcase, and a click on an item opens the
 * comparison. Buying goes through PaySilver to Select, and OnSelected then shows the result or, in
 * a shop, the offers that remain. Re-rolls come back through OnRegenerated. The indexes passed
 * along this path are places in Showcase(), so they hold only for the offers now on show.
 */
#include "client/ui/battle/rooms/WeaponEnhanceView.h"

#include "battle/levels/events/RogueEventTypes.h"
#include "battle/levels/events/SkillEnhanceEvent.h"
#include "battle/rundata/GoodsProto.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/rundata/SkillProto.h"
#include "client/run/tracking/RoomCloseData.h"
#include "client/ui/battle/pause/WeaponPropertyCard.h"
#include "client/ui/battle/rooms/ComparisionWnd.h"
#include "client/ui/battle/rooms/KeeperEvents.h"
#include "client/ui/battle/rooms/RoomPrices.h"
#include "client/ui/common/FillList.h"
#include "config/enums/MessageType.h"
#include "config/enums/SkillSlot.h"
#include "engine/core/Table.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/Registry.h"

#include <set>

namespace client {

using battle::RogueContextParamType;

VIEW(WeaponEnhanceView)

namespace {

namespace WeaponRoom {
enum Page { Enchant, Reset, ResultWithDice, Result, Shop };
// From this number of affixes on, the enhancer offers a reset instead of an enchantment.
constexpr size_t AllAffixes = 3;
// It is no valid place in the showcase, so OnRegenerated can tell a new list from a new result for
// one weapon.
constexpr int32_t NewOffers = -1; // the re-roll that costs nothing
} // namespace WeaponRoom

// Gives 0 for a place beyond the list or a skill without affixes, so the closing report can ask
// for three places however many goods there are. With two goods, index 2 gives 0.
int32_t LastAffixAt(const std::vector<Ref<battle::GoodsProto>>& goods, size_t index) {
    if (index >= goods.size() || goods[index]->SkillProto->Affixs.empty()) return 0;
    return goods[index]->SkillProto->Affixs.back();
}

} // namespace

void WeaponEnhanceView::OnBind(ui::Component& pane) {
    RoomView::OnBind(pane);
    main_ = pane.As<ui::BattleRoom::UI_WeaponStrengthenView>();
    main_->m_exit->OnClick().Set(Bind<&WeaponEnhanceView::OnExitCall>(this));
    main_->m_showcaseList->OnClickItem().Set(Bind<&WeaponEnhanceView::OnItemClickCall>(this));
    // Both purchase buttons do the same, and ShowComparison picks the page that decides which one
    // applies. The index is read at the click, not when the handler is bound.
    main_->m_EnchantBtn->OnClick().Set(Bind(this, [this] { Buy(selectedIndex_); }));
    main_->m_ResetBtn->OnClick().Set(Bind(this, [this] { Buy(selectedIndex_); }));
    main_->m_GetBtn->OnClick().Set(Bind<&WeaponEnhanceView::OnGetClick>(this));
    main_->m_WeaponChangeButton->OnClick().Set(Bind(this, [this] { Reroll(selectedIndex_); }));
}

void WeaponEnhanceView::OnShow() {
    RoomView::OnShow();
    // This must be known before InitSkillList, which chooses the page and the way items are filled
    // by it.
    isShop_ = ContextParam<battle::SkillStrengthenType>(RogueContextParamType::SkillStrengthenType) ==
              battle::SkillStrengthenType::Type2;
    hasBought_ = false;
    InitSkillList();
}

bool WeaponEnhanceView::OnEscapeButtonDown() {
    OnExitCall();
    return false;
}

// --- showing

WeaponEnhanceView::Item::Offer WeaponEnhanceView::OfferOf(const battle::SkillProto& skill) const {
    const auto enhanced = ContextParam<std::set<config::SkillSlot>>(RogueContextParamType::EnhancedSkillSet);
    // A diceCost of -1 stands for too few dice: at a cost of 3, two dice give -1 and three give 3.
    return {.canEnhanceSkill = enhanced.contains(skill.Slot),
            .isFree = IsFree(),
            .diceCost = Dice() < DiceCost() ? -1 : DiceCost()};
}

// Returns the window to a list with nothing selected. Clearing done_ lets clicks open comparisons
// again, while hasBought_ is kept, so that the exit stays visible after a first purchase.
void WeaponEnhanceView::InitSkillList() {
    selectedIndex_ = -1;
    done_ = false;
    main_->m_ctrlStrengthen->SetSelectedIndex(isShop_ ? WeaponRoom::Shop : WeaponRoom::Enchant);
    main_->m_ctrlSelect->SetSelectedIndex(0);
    // The player can't leave a free room before taking its gift.
    main_->m_exit->SetVisible(!IsFree() || hasBought_ || Showcase().empty());
    Refresh();
}

void WeaponEnhanceView::Refresh() {
    // ShowComparison skips the item it showed last. If that item is filled again with another
    // weapon, a remembered pointer would keep the new one from being shown.
    lastSelectedItem_ = nullptr;
    const battle::RGPlayer& player = *battle::RGDataManager::Instance().MyOwnPlayer();
    FillList<Item>(main_->m_showcaseList, Showcase(), [&](Item& item, const Ref<battle::GoodsProto>& goods, int index) {
        item.m_ctrlSelect->SetSelectedIndex(0);
        // The shop lists the goods themselves. The enhancer lists the skill that the player has in
        // the same slot, and the improved one appears only in ShowResult.
        if (isShop_)
            FillShopItem(item, goods->SkillProto, index);
        else
            item.Refresh(index, player.GetSkill(goods->SkillProto->Slot));
    });
}

void WeaponEnhanceView::FillShopItem(Item& item, const Ref<battle::SkillProto>& skill, int32_t index) {
    const Item::Offer offer = OfferOf(*skill);
    // A skill that can't be enhanced is shown with an empty price instead of its real one.
    const Price price = offer.canEnhanceSkill ? PriceOf(index) : Price();
    item.Refresh(index, skill);
    item.RefreshOffer(offer, price.original, price.discounted, index == selectedIndex_);
    // The handlers capture the index, so they must be set again whenever an item is filled for
    // another place.
    item.m_GetBtn->OnClick().Set(Bind(this, [this, index] { Buy(index); }));
    item.m_ResetBtn->OnClick().Set(Bind(this, [this, index] { Reroll(index); }));
}

// Selects an item and opens the comparison beside it. In the enhancer it also switches between
// enchanting and resetting and fills in the price on the matching button.
void WeaponEnhanceView::ShowComparison(Item& item) {
    using Style = EquipmentPropertyAffixeStyle;
    // OfferOf needs a proto, so an item without one can't be compared.
    if (!item.proto || &item == lastSelectedItem_.Get()) return;
    // The enhancer's items have no buttons of their own.
    const auto select = [this](Item& one, bool isSelected) {
        if (isShop_)
            one.Select(isSelected, OfferOf(*one.proto));
        else
            one.m_ctrlSelect->SetSelectedIndex(isSelected);
    };
    if (lastSelectedItem_) select(*lastSelectedItem_, false);
    select(item, true);
    lastSelectedItem_ = &item;
    // The flag says whether a comparison was already open, so the page must be read before the
    // next line sets it to 1.
    main_->m_comparisionWnd->PointAt(item, main_->m_ctrlSelect->SelectedIndex() == 1);
    main_->m_ctrlSelect->SetSelectedIndex(1);

    const bool canEnhance = OfferOf(*item.proto).canEnhanceSkill;
    if (isShop_)
        return main_->m_comparisionWnd->RefreshUI(item.proto, canEnhance ? Style::HighlightTheLast : Style::None, true);
    // Three affixes lead to the reset page, two to the enchant page.
    const bool resets = item.proto->Affixs.size() >= WeaponRoom::AllAffixes;
    main_->m_comparisionWnd->RefreshUI(item.proto, resets ? Style::Reset : Style::Enchant, true);
    main_->m_ctrlStrengthen->SetSelectedIndex(resets ? WeaponRoom::Reset : WeaponRoom::Enchant);
    const Price price = PriceOf(item.index);
    (resets ? main_->m_ResetBtn->m_price : main_->m_EnchantBtn->m_price)
        ->RefreshCost(Silver(), price.original, price.discounted);
    main_->m_EnchantBtn->SetEnabled(canEnhance);
    main_->m_ResetBtn->SetEnabled(canEnhance);
}

// Replaces the list with the single weapon that came out of the purchase. An index outside the
// showcase goes back to the full list: with three offers, -1 and 3 both do.
void WeaponEnhanceView::ShowResult(int32_t index) {
    const GoodsList offers = Showcase();
    if (index < 0 || index >= std::ssize(offers)) return InitSkillList();
    selectedIndex_ = index;
    const Ref<battle::SkillProto> result = offers[static_cast<size_t>(index)]->SkillProto;
    // The only item is given the offer's index, not its own place 0, so that a later click or
    // re-roll still means the right offer.
    FillList<Item>(main_->m_showcaseList, std::array{result}, [&](Item& item, const Ref<battle::SkillProto>& skill) {
        item.Refresh(index, skill);
        item.m_ctrlSelect->SetSelectedIndex(1);
        main_->m_comparisionWnd->PointAt(item, false);
    });
    main_->m_ctrlSelect->SetSelectedIndex(1);
    main_->m_comparisionWnd->RefreshUI(result, EquipmentPropertyAffixeStyle::None, true);
    // The page with the dice needs enough of them for one more roll: two dice at a cost of 3 lead
    // to the plain result.
    main_->m_ctrlStrengthen->SetSelectedIndex(Dice() < DiceCost() ? WeaponRoom::Result : WeaponRoom::ResultWithDice);
    main_->m_WeaponChangeButton->m_diceNum->SetText(std::to_string(DiceCost()));
}

// --- the player

void WeaponEnhanceView::OnItemClickCall(ui::EventContext& context) {
    Item& item = *context.Data<Item>();
    selectedIndex_ = item.index;
    // Once the result is shown, a click must not replace it with a comparison.
    if (!done_) ShowComparison(item);
    WatchGoods(selectedIndex_);
}

// The discounted price is the one paid; the original is only for display. The index is captured,
// so a change of selection before the callback doesn't change what is bought.
void WeaponEnhanceView::Buy(int32_t index) {
    PaySilver(PriceOf(index).discounted, [this, index] { Select(index); });
}

// Buys an offer and leaves in one step, without a selection first. An offer whose skill can't be
// enhanced is ignored.
void WeaponEnhanceView::TakeOffer(int32_t index) {
    const GoodsList offers = Showcase();
    if (done_ && !isShop_) return; // the result is shown
    if (index < std::ssize(offers) && OfferOf(*offers[static_cast<size_t>(index)]->SkillProto).canEnhanceSkill)
        BuyAndLeave(index, PriceOf(index).discounted);
}

// Ends the visit in a shop or when the silver is below zero; exactly 0 still goes on. Otherwise it
// asks for new offers, which arrive in OnRegenerated and reopen the list.
void WeaponEnhanceView::OnGetClick() {
    if (isShop_ || Silver() < 0)
        FinishPurchasing();
    else
        Reroll(WeaponRoom::NewOffers);
}

void WeaponEnhanceView::OnExitCall() {
    Leave(config::MessageType::LeaveWeaponEnhance);
}

// --- the core

void WeaponEnhanceView::OnSelected(const engine::Table& args) {
    // InitSkillList clears done_ again, but hasBought_ lasts until the next OnShow.
    done_ = hasBought_ = true;
    if (!isShop_) return ShowResult(args.GetInt32("index"));
    // The shop stays open only while goods are left, the silver isn't negative and the first price
    // is at least 1. A free shop therefore ends after one purchase.
    if (!Showcase().empty() && Silver() >= 0 && PriceOf(0).original >= 1)
        InitSkillList();
    else
        FinishPurchasing();
}

void WeaponEnhanceView::OnRegenerated(int32_t index) {
    if (!isShop_) return index == WeaponRoom::NewOffers ? InitSkillList() : ShowResult(index);
    // Refresh forgets the last selected item, so the comparison below is drawn anew even for the
    // same one. NewOffers fails the range check and leaves nothing selected.
    Refresh();
    if (index >= 0 && index < main_->m_showcaseList->NumChildren())
        ShowComparison(*main_->m_showcaseList->GetChildAt(index)->As<Item>());
}

void WeaponEnhanceView::OnPurchasingFinished(const GoodsList& purchased) {
    if (isShop_) {
        // Read at closing time, the showcase gives the goods that are still on offer, which are
        // reported beside the purchased ones.
        const GoodsList left = Showcase();
        return EventDispatcher::TriggerEvent(
            EventDef::CloseSkillEnhance2,
            SkillEnhanceType2CloseData{InitSilver(), SpentSilver(), LastAffixAt(purchased, 0),
                                       LastAffixAt(purchased, 1), LastAffixAt(purchased, 2), LastAffixAt(left, 0),
                                       LastAffixAt(left, 1), LastAffixAt(left, 2)});
    }
    using enum config::SkillSlot;
    const auto counts = ContextParam<Ref<battle::SkillEnhanceData>>(RogueContextParamType::SkillEnhanceData);
    EventDispatcher::TriggerEvent(
        EventDef::CloseSkillEnhance1,
        SkillEnhanceType1CloseData{InitSilver(), SpentSilver(), counts->GetEnchantCount(Attack),
                                   counts->GetEnchantCount(Smash), counts->GetEnchantCount(Special),
                                   counts->GetResetCount(Attack), counts->GetResetCount(Smash),
                                   counts->GetResetCount(Special)});
}

} // namespace client
