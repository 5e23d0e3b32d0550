/*
 * Exchanges a player's chosen relics and some silver for newly generated relics. Opening the shop
 * copies the player's relics into the context and sets the state to Prepare, OnSetParam then picks
 * relics from that copy, and OnSelected carries out the exchange. A completed exchange sets the
 * state to Complete, so further selections do nothing until the shop is opened again. The price
 * depends on how many relics are picked.
 */
#include "battle/levels/events/RelicChangeEvent.h"

#include "battle/combat/CalculationUtility.h"
#include "battle/config/ConfigData.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/levels/LevelSubSystem.h"
#include "battle/rundata/RGPlayer.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameInput.h"
#include "battle/shell/GameRisingEvent.h"
#include "battle/shell/IDPTaskEventHandler.h"
#include "config/records/RoomRelicChangeDefine.h"

#include <algorithm>

namespace battle {

RogueEventBase::Keeper RelicChangeEvent::OnInitEvent() {
    relicChangeDefine_ = ConfigData().GetRoomRelicChangeByID(eventID).Get();
    error = !relicChangeDefine_;
    if (error) return {};
    const RoomRelicChangeDefine& define = *relicChangeDefine_;
    return {.npcID = define.NPCID,
            .talks = Texts({&define.NPCTalk1, &define.NPCTalk2, &define.NPCTalk3, &define.NPCTalk4, &define.NPCTalk5}),
            .boughtDialog = define.NPCTalk5.ID,
            .leftDialog = define.NPCTalk5.ID,
            .buySound = std::string(define.BuySound),
            .leaveSound = std::string(define.LeaveSound),
            .showEffect = std::string(define.ShowEffect)};
}

void RelicChangeEvent::OnTriggerShop(int32_t playerIndex) {
    auto& context = Of<RelicChangeEventContext>(playerIndex);
    context.state = State::Prepare;
    // Ids are matched against this copy, which isn't updated by an exchange until the shop is
    // opened again.
    context.relicPackage = context.client->Relics;
}

void RelicChangeEvent::OnSetParam(int32_t playerIndex, RogueEventInputParamType paramType, const InputArguments& args) {
    if (paramType != RogueEventInputParamType::SetRelicChangeList) return;
    auto& context = Of<RelicChangeEventContext>(playerIndex);
    // Each call replaces the earlier choice instead of adding to it.
    context.forExchange.clear();
    for (int32_t i = 0; i < args.ArrayLength(); i++) {
        // A relic can be picked only once. If two relics share the id 7 and the input is 7, 7, 7,
        // both are picked and the third 7 is ignored, like an unknown id.
        const auto found = std::ranges::find_if(context.relicPackage, [&](const Ref<RelicProto>& relic) {
            return relic->UniqueID() == args.Get(i) &&
                   std::ranges::find(context.forExchange, relic) == context.forExchange.end();
        });
        if (found != context.relicPackage.end()) context.forExchange.push_back(*found);
    }
}

void RelicChangeEvent::OnSelected(int32_t playerIndex, int32_t, Table*) {
    auto& context = Of<RelicChangeEventContext>(playerIndex);
    if (context.forExchange.empty() || context.state != State::Prepare) return;
    const std::vector<Ref<RelicProto>> givenUp = context.forExchange;
    context.showcaseGoodsList = ItemGenerator::GenerateRelicChangingResult(
        GameSystemManager::Get<LevelSubSystem>()->LevelID(), context.GetRelicCards(), context.relicPackage, givenUp,
        eventID, context.random);
    // The state is still Prepare here, so the player can select again.
    if (context.showcaseGoodsList.empty()) return; // the player only pays if there are offers

    int32_t originalCost = 0, price = 0;
    // The price follows from forExchange, so the list must still be filled here. The index has no
    // influence.
    OnGetPrice(playerIndex, -1, originalCost, price);
    // Reset before paying, so that silver from an earlier exchange isn't carried over.
    context.totalSpendedSilver = 0;
    context.Pay(price);
    context.state = State::Complete;
    for (const Ref<GoodsProto>& goods : context.showcaseGoodsList) context.Take(goods);
    const auto player = context.Player();
    // The old relics are detached only after the new ones have been taken.
    for (const Ref<RelicProto>& relic : givenUp) GameCoreFacade::DetachRelic(player.Get(), relic);
    if (auto* tasks = GameRisingEvent::TaskEvent())
        tasks->OnRelicChanged(static_cast<int32_t>(context.showcaseGoodsList.size()));
}

void RelicChangeEvent::OnGetPrice(int32_t playerIndex, int32_t, int32_t& originalCost, int32_t& discountedCost) const {
    const auto& context = Of<RelicChangeEventContext>(playerIndex);
    const auto player = context.Player();
    // The number of picked relics is the price step: three relics cost the price of step 3. An
    // empty choice costs 0 without asking for a step.
    originalCost = context.forExchange.empty()
                       ? 0
                       : relicChangeDefine_->Price.ForStep(static_cast<int64_t>(context.forExchange.size()));
    discountedCost =
        player && originalCost != 0 ? CalculationUtility::ComputePrice(*player, originalCost) : originalCost;
}

Value RelicChangeEvent::OnGetContextParam(int32_t playerIndex, RogueContextParamType paramType) const {
    // Returns the copy made when the shop was opened, the same list that OnSetParam searches.
    if (paramType == RogueContextParamType::RelicPackage) return Of<RelicChangeEventContext>(playerIndex).relicPackage;
    if (paramType == RogueContextParamType::RelicChangeMax) return relicChangeDefine_->RelicChangeMax;
    return {};
}

} // namespace battle
