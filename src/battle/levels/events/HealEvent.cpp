/*
 * Runs a healer who sells repeated treatments and offers one relic list per player. Each player's
 * context holds the offers, the number of treatments and the price of the next one. OnSelected
 * heals first and refreshes the price afterwards, so HealPlayer charges the price that was shown
 * before the choice. The context starts with price 0, which matches the free first treatment.
 */
#include "battle/levels/events/HealEvent.h"

#include "base/Logger.h"
#include "battle/buffs/BuffSubSystem.h"
#include "battle/combat/CalculationUtility.h"
#include "battle/config/ConfigData.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/rundata/RGPlayer.h"
#include "battle/shell/IComplexShows.h"
#include "battle/shell/Shows.h"
#include "config/records/RoomHealDefine.h"

namespace battle {

namespace {
// Returns the price with the discount for the player's perception.
int32_t ComputePriceCorrection(const PlayerCreature& player, int32_t origin) {
    const GeneralProperty& property = player.AffectedProperty();
    const FP drop = property.Get(Attribute::PerceptionDrop);
    const FP sum = drop + property.Get(Attribute::Perception);
    return sum == 0 ? origin : (origin * drop / sum).ToInt();
}
} // namespace

RogueEventBase::Keeper HealEvent::OnInitEvent() {
    healDefine_ = ConfigData().GetRoomHealByID(eventID).Get();
    error = !healDefine_;
    if (error) return {};
    // The buy sound isn't passed on here, because HealPlayer plays it for each treatment.
    return {.npcID = healDefine_->NPCID,
            .talks = Texts({&healDefine_->NPCTalk1, &healDefine_->NPCTalk2, &healDefine_->NPCTalk3,
                            &healDefine_->NPCTalk4, &healDefine_->NPCTalk5}),
            .boughtDialog = healDefine_->NPCTalk5.ID,
            .leftDialog = healDefine_->NPCTalk5.ID,
            .leaveSound = std::string(healDefine_->LeaveSound),
            .showEffect = std::string(healDefine_->ShowEffect),
            .diceCost = healDefine_->DiceNeed};
}

// A player without relics to offer doesn't keep the healer away from the others.
void HealEvent::OnCreatedCommodities() {
    // One player with an offer is enough to clear the error. The loop still visits the others,
    // since each context needs its own list.
    error = true;
    ForEachContext<HealEventContext>([this](HealEventContext& context) {
        if (GenerateRelic(context)) error = false;
    });
}

void HealEvent::OnRegenerateCommodity(int32_t playerIndex, int32_t) {
    GenerateRelic(Of<HealEventContext>(playerIndex));
}

bool HealEvent::GenerateRelic(HealEventContext& context) const {
    context.showcaseGoodsList =
        ItemGenerator::GenerateRelic(context.Player().Get(), context.GetRelicCards(), healDefine_->IncludeRelicCard,
                                     healDefine_->CardWeight, healDefine_->RelicLevel, context.random, 100);
    return !context.showcaseGoodsList.empty();
}

void HealEvent::OnSelected(int32_t playerIndex, int32_t index, Table*) {
    auto& context = Of<HealEventContext>(playerIndex);
    if (index == Relic) {
        if (const Ref<GoodsProto> relic = context.Offer(0)) context.Take(relic);
    } else if (index == Heal) {
        HealPlayer(context);
        RefreshPrice(context);
    } else if (Logger::Inst) {
        GAME_ERROR("Therapist option is invalid:{0}", index);
    }
}

void HealEvent::HealPlayer(HealEventContext& context) const {
    // The payment and the count come before the player check, so a treatment advances the count
    // even if there is no creature to heal.
    if (context.healCount > 0) context.Pay(context.discountedCost);
    Shows::GameShows()->ComplexShows()->PlaySound(healDefine_->BuySound, false, -1, 0);
    context.healCount++;
    const auto player = context.Player();
    if (!player) return;
    player->GetHeal(
        player->BaseProperty()->RealMaxHP() * CalculationUtility::ComputeTreatingRate(*player, healDefine_->HealRate),
        false);
    if (const auto buffs = GameSystemManager::Get<BuffSubSystem>())
        buffs->CreateBuff(player.Get(), player.Get(), nullptr, healDefine_->Buff, healDefine_->BuffTime);
}

// The last price is repeated. The price is limited to the player's silver, and to 0 for players in debt.
void HealEvent::RefreshPrice(HealEventContext& context) const {
    const int32_t silver = context.client->Inventory.GetToken(Token::Silver);
    // Steps count from 1. With three prices, successive calls ask for steps 1, 2 and 3, and then
    // for step 4 each time, because priceIdx stops at the count.
    context.originalCost = healDefine_->Price.ForStep(context.priceIdx + 1);
    context.priceIdx = std::min(context.priceIdx + 1, healDefine_->Price.Count());
    const auto player = context.Player();
    const int32_t price = player ? ComputePriceCorrection(*player, context.originalCost) : context.originalCost;
    // The lower limit is applied last: a price of 40 with 30 silver becomes 30, and with -5 silver
    // it becomes 0 instead of -5.
    context.discountedCost = std::max(0, std::min(price, silver));
    GAME_LOG("_priceIdx: {0}, _currentCost: {1}", context.priceIdx, context.discountedCost);
}

void HealEvent::OnGetPrice(int32_t playerIndex, int32_t, int32_t& originalCost, int32_t& discountedCost) const {
    const auto& context = Of<HealEventContext>(playerIndex);
    originalCost = context.originalCost;
    discountedCost = context.discountedCost;
}

// Gives a treatment to a player who hasn't selected anything, but only while it costs nothing.
void HealEvent::OnDefaultDecision(int32_t playerIndex) {
    const auto& context = Of<HealEventContext>(playerIndex);
    if (context.selectCount == 0 && context.discountedCost < 1) Select(playerIndex, Heal, nullptr);
}

} // namespace battle
