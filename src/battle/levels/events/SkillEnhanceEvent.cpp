/*
 * Turns the weapons a player carries into enhancement offers, prices them and swaps the chosen one
 * in. OnTriggerShop stores the carried weapons in initSkills and builds an offer from each; a
 * selection goes through Enhance, which charges for the offer and equips it. Offers and prices are
 * both worked out from initSkills, not from what is equipped now, so a Type 1 reroll starts from
 * the same weapon again until NewOffers takes a new snapshot.
 */
#include "battle/levels/events/SkillEnhanceEvent.h"

#include "battle/combat/CalculationUtility.h"
#include "battle/config/ConfigData.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/rundata/RGPlayer.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameRisingEvent.h"
#include "battle/shell/IDPTaskEventHandler.h"
#include "config/records/RoomEnhancedSkillDefine.h"
#include "config/records/SkillCollectionDefine.h"

#include <algorithm>

namespace battle {

namespace {

constexpr SkillSlot Slots[] = {SkillSlot::Attack, SkillSlot::Smash, SkillSlot::Special};
constexpr int32_t MaxAffixes = 3;

bool HasAllAffixes(const SkillProto& weapon) {
    return static_cast<int32_t>(weapon.Affixs.size()) >= MaxAffixes;
}

// Keeps one entry for each slot.
void AddOrOverride(std::vector<Ref<GoodsProto>>& list, const Ref<GoodsProto>& goods) {
    // A replaced entry keeps its position, so an index into the list still means the same slot
    // after a rebuild.
    const auto same = std::ranges::find(list, goods->SkillProto->Slot,
                                        [](const Ref<GoodsProto>& one) { return one->SkillProto->Slot; });
    if (same == list.end())
        list.push_back(goods);
    else
        *same = goods;
}

} // namespace

void SkillEnhanceData::Add(Counts& counts, SkillSlot slot) {
    if (std::ranges::find(Slots, slot) != std::end(Slots)) counts[slot]++;
}
int32_t SkillEnhanceData::Get(const Counts& counts, SkillSlot slot) {
    const auto found = counts.find(slot);
    return found == counts.end() ? 0 : found->second;
}

RogueEventBase::Keeper SkillEnhanceEvent::OnInitEvent() {
    define_ = ConfigData().GetRoomEnhancedSkillByID(eventID).Get();
    // The other methods read define_ without a check, so a missing record has to be reported
    // through error.
    error = !define_;
    if (error) return {};
    return {.npcID = define_->NPCID,
            .talks = Texts({&define_->NPCTalk1, &define_->NPCTalk2, &define_->NPCTalk3, &define_->NPCTalk4}),
            .boughtDialog = define_->NPCTalk3.ID,
            .leftDialog = define_->NPCTalk4.ID,
            .buySound = std::string(define_->BuySound),
            .leaveSound = std::string(define_->LeaveSound),
            .showEffect = std::string(define_->ShowEffect),
            .diceCost = define_->DiceNeed};
}

void SkillEnhanceEvent::OnTriggerShop(int32_t playerIndex) {
    GenSkillList(Of<SkillEnhanceEventContext>(playerIndex));
}

// Takes the weapons the player holds now as the new base. An empty slot gets no entry in
// initSkills and therefore no offer.
void SkillEnhanceEvent::GenSkillList(SkillEnhanceEventContext& context) const {
    context.initSkills.clear();
    context.isDone = false;
    for (const SkillSlot slot : Slots)
        if (Ref<SkillProto> weapon = context.client->GetSkill(slot)) context.initSkills[slot] = std::move(weapon);
    BuildAllWeapons(context);
}

void SkillEnhanceEvent::BuildAllWeapons(SkillEnhanceEventContext& context) const {
    for (const SkillSlot slot : Slots)
        if (const auto weapon = context.initSkills.find(slot); weapon != context.initSkills.end())
            BuildEnhancedWeapon(context, weapon->second);
}

// Builds one offer and leaves the base weapon as it is. A weapon with 1 affix leads to a request
// for 2, with the existing one passed along; a weapon with 3 leads to a request for 3 with none
// passed along, which is the reset.
void SkillEnhanceEvent::BuildEnhancedWeapon(SkillEnhanceEventContext& context, const Ref<SkillProto>& proto) const {
    if (context.isDone) return;
    const Ref<GoodsProto> goods = Make<GoodsProto>();
    const bool resets = HasAllAffixes(*proto);
    // Type 2 has no reset: a full weapon is offered unchanged, and its slot is not added to
    // enhanced.
    if (resets && define_->Type == 2) {
        goods->SkillProto = proto;
        AddOrOverride(context.showcaseGoodsList, goods);
        return;
    }
    context.enhanced.insert(proto->Slot);
    const Ref<SkillProto> weapon = ItemGenerator::GenerateWeapon(
        proto->Cfg->ID, resets ? std::vector<int32_t>() : proto->Affixs,
        resets ? MaxAffixes : static_cast<int32_t>(proto->Affixs.size()) + 1, context.random);
    // Exactly one of the two counters goes up. They travel with the weapon, because OnGetPrice
    // reads them once it has become a base weapon.
    weapon->ResetTimes = proto->ResetTimes + (resets ? 1 : 0);
    weapon->EnchantTimes = proto->EnchantTimes + (resets ? 0 : 1);
    weapon->Slot = proto->Slot;
    weapon->ShopWeaponLevel = proto->ShopWeaponLevel;
    goods->SkillProto = weapon;
    goods->strengthedType = resets ? SkillStrengthenMethod::Reset : SkillStrengthenMethod::Enchant;
    AddOrOverride(context.showcaseGoodsList, goods);
}

void SkillEnhanceEvent::OnSelected(int32_t playerIndex, int32_t index, Table*) {
    Enhance(Of<SkillEnhanceEventContext>(playerIndex), false, index);
}

void SkillEnhanceEvent::Enhance(SkillEnhanceEventContext& context, bool costDice, int32_t index) const {
    const Ref<GoodsProto> result = context.Offer(index);
    if (!result) return;
    context.isDone = true;
    if (!costDice) {
        int32_t originalCost = 0, price = 0;
        // The price is looked up through the index in the offers, so this has to happen before a
        // Type 2 offer is erased below.
        OnGetPrice(context.client->PlayerIndex, index, originalCost, price);
        context.Pay(price);
    }
    GameCoreFacade::SwitchSkill(context.Player().Get(), result->SkillProto);
    AddOrOverride(context.purchasedGoodsList, result);
    // Type 2 uses the offer up and later ones move down: once index 1 of three is taken, the old
    // index 2 becomes 1. Type 1 keeps the offer, which a reroll needs, and counts the enhancement,
    // rerolls included.
    if (define_->Type == 2)
        context.showcaseGoodsList.erase(context.showcaseGoodsList.begin() + index);
    else if (result->strengthedType == SkillStrengthenMethod::Enchant)
        context.enhanceData->AddEnchantCount(result->SkillProto->Slot);
    else
        context.enhanceData->AddResetCount(result->SkillProto->Slot);
    if (auto* tasks = GameRisingEvent::TaskEvent()) tasks->OnEnhancedSkill();
}

bool SkillEnhanceEvent::CanRegenerate(int32_t playerIndex, int32_t index) const {
    if (index == -1) return true; // free; it only lets the player choose again
    return (define_->Type == 1 && index == NewOffers) || Of<SkillEnhanceEventContext>(playerIndex).Offer(index);
}

void SkillEnhanceEvent::OnRegenerateCommodity(int32_t playerIndex, int32_t index) {
    auto& context = Of<SkillEnhanceEventContext>(playerIndex);
    // Has to be cleared before the rebuilds, because BuildEnhancedWeapon returns early while it is
    // set and the old offers would stay.
    context.isDone = false;
    if (define_->Type == 1 && index == NewOffers) {
        context.showcaseGoodsList.clear();
        GenSkillList(context);
        return;
    }
    const Ref<GoodsProto> offer = context.Offer(index);
    if (!offer) return;
    if (define_->Type == 1) {
        // Every slot is rolled again from its base weapon, then the offer at the same index is
        // equipped without paying the price. The index still fits because AddOrOverride replaces
        // in place.
        BuildAllWeapons(context);
        Enhance(context, true, index);
    } else if (const auto weapon = context.initSkills.find(offer->SkillProto->Slot);
               weapon != context.initSkills.end()) {
        BuildEnhancedWeapon(context, weapon->second);
    }
}

void SkillEnhanceEvent::OnGetPrice(int32_t playerIndex, int32_t index, int32_t& originalCost,
                                   int32_t& discountedCost) const {
    // Both prices stay 0 if there is no offer at the index or no base weapon for its slot.
    originalCost = discountedCost = 0;
    const auto& context = Of<SkillEnhanceEventContext>(playerIndex);
    const Ref<GoodsProto> offer = context.Offer(index);
    const auto found = offer ? context.initSkills.find(offer->SkillProto->Slot) : context.initSkills.end();
    if (found == context.initSkills.end()) return;
    const SkillProto& weapon = *found->second;
    // A full weapon is priced by its resets alone, others by past enchants plus current affixes.
    // With ResetTimes 2, a coefficient of 1 and a price of 50, a reset costs 3 * 50 = 150. With
    // EnchantTimes 1, one affix, coefficients of 1 and prices of 20 and 30, an enchant costs 2 *
    // 20 + 2 * 30 = 100.
    const FP price = HasAllAffixes(weapon)
                         ? (weapon.ResetTimes + FP(define_->ResetTimesCoef)) * define_->ResetTimesPrice
                         : (weapon.EnchantTimes + FP(define_->EnchantTimesCoef)) * define_->EnchantTimesPrice +
                               (static_cast<int32_t>(weapon.Affixs.size()) + FP(define_->EnchantQualityCoef)) *
                                   define_->EnchantQualityPrice;
    originalCost = base::Floor(price).ToInt();
    const auto player = context.Player();
    discountedCost = player ? CalculationUtility::ComputePrice(*player, originalCost) : originalCost;
}

Value SkillEnhanceEvent::OnGetContextParam(int32_t playerIndex, RogueContextParamType paramType) const {
    const auto& context = Of<SkillEnhanceEventContext>(playerIndex);
    switch (paramType) {
    case RogueContextParamType::SkillStrengthenType:
        return define_->Type == 1 ? SkillStrengthenType::Type1 : SkillStrengthenType::Type2;
    case RogueContextParamType::SkillEnhanceData: return context.enhanceData;
    case RogueContextParamType::EnhancedSkillSet: return context.enhanced;
    default: return {};
    }
}

// Accepts the selected offer if it is free.
void SkillEnhanceEvent::OnDefaultDecision(int32_t playerIndex) {
    const RogueEventContextBase& context = *GetContext(playerIndex);
    if (context.selectCount != 0 || context.watchIndex < 0) return;
    int32_t originalCost = 0, price = 0;
    OnGetPrice(playerIndex, context.watchIndex, originalCost, price);
    // A missing offer has price 0 as well, but Enhance ignores an index without an offer.
    if (price < 1) Select(playerIndex, context.watchIndex, nullptr);
}

} // namespace battle
