/*
 * Lets each player rest or switch to another hero, and heals the waiting heroes when the event
 * finishes. The relics are generated in advance for players who have heroes to switch to, and
 * SelectHero hands one over only if the new hero's element matches. The context records the
 * switch, which OnFinished reports and OnGetContextParam exposes.
 */
#include "battle/levels/events/RelayEvent.h"

#include "battle/combat/CalculationUtility.h"
#include "battle/config/ConfigData.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/rundata/RGPlayer.h"
#include "battle/shell/GameEvents.h"
#include "battle/shell/GameRisingEvent.h"
#include "config/records/HeroDefine.h"
#include "config/records/RoomRelayDefine.h"

namespace battle {

RogueEventBase::Keeper RelayEvent::OnInitEvent() {
    define_ = ConfigData().GetRoomRelayByID(eventID).Get();
    error = !define_;
    if (error) return {};
    return {.npcID = define_->NPCID,
            .talks = Texts({&define_->NPCTalk1, &define_->NPCTalk2, &define_->NPCTalk3, &define_->NPCTalk4,
                            &define_->NPCTalk5, &define_->NPCTalk6}),
            .boughtDialog = define_->NPCTalk5.ID,
            .leftDialog = define_->NPCTalk5.ID,
            .buySound = std::string(define_->RelaySound),
            .leaveSound = std::string(define_->LeaveSound),
            .showEffect = std::string(define_->ShowEffect)};
}

void RelayEvent::OnCreatedCommodities() {
    ForEachContext<RelayEventContext>([this](RelayEventContext& context) {
        // Without heroes to switch to, the list stays as it is. This doesn't set error, since the
        // player can still rest.
        if (!context.client->HasHerosRelaying()) return;
        context.showcaseGoodsList =
            ItemGenerator::GenerateRelic(context.Player().Get(), context.GetRelicCards(), define_->IncludeRelicCard,
                                         define_->CardWeight, define_->RelicLevel, context.random, 100);
    });
}

void RelayEvent::OnSelected(int32_t playerIndex, int32_t index, Table*) {
    auto& context = Of<RelayEventContext>(playerIndex);
    if (index != Rest) return SelectHero(context, index);
    if (const auto player = context.Player())
        player->GetHeal(
            player->BaseProperty()->RealMaxHP() * CalculationUtility::ComputeTreatingRate(*player, define_->RestHeal),
            false);
}

void RelayEvent::SelectHero(RelayEventContext& context, int32_t heroID) {
    // Must be read before SwitchHero, which changes the client's HeroID. The lookup below relies
    // on that change to get the new hero.
    const int32_t oldHeroID = context.client->HeroID;
    // A refused switch leaves the context untouched: no relic, and hasRelayed keeps its value.
    if (!GameSystemManager::Get<CreatureSubSystem>()->SwitchHero(context.client->PlayerIndex, heroID)) return;
    const auto hero = ConfigData().GetHeroByID(context.client->HeroID);
    const Ref<GoodsProto> relic = context.Offer(0);
    if (hero && hero->Element == define_->Element && relic) context.Take(relic);
    context.hasRelayed = true;
    context.oldHeroID = oldHeroID;
    context.newHeroID = heroID;
}

// All waiting heroes are healed in a first pass, so their HP are final before the hand-off is
// announced. The healing doesn't depend on whether the player switched.
void RelayEvent::OnFinished() {
    ForEachContext<RelayEventContext>([this](RelayEventContext& context) {
        for (const Ref<HeroProto>& hero : context.client->Heros) {
            if (hero->Status != HeroStatus::Substitution) continue;
            HeroBattleData& life = hero->BattleData;
            // CurHP and MaxHP hold raw fixed-point values, so they are converted for the
            // calculation and the result is stored raw again. With a maximum of 1000 and a SubHeal
            // of 0.2, 300 becomes 500, while 900 would become 1100 and is capped at 1000.
            const FP healed = FP::FromRaw(life.CurHP) + FP::FromRaw(life.MaxHP) * FP(define_->SubHeal);
            life.CurHP = std::min(life.MaxHP, healed.raw);
        }
    });
    ForEachContext<RelayEventContext>([](const RelayEventContext& context) {
        // Only the local player's hand-off is announced. Without a switch, both ids are still 0.
        if (context.client->IsMe())
            GameRisingEvent::RiseHeroHandOff(context.oldHeroID, context.newHeroID, HeroHandOffType::Relay, nullptr);
    });
}

Value RelayEvent::OnGetContextParam(int32_t playerIndex, RogueContextParamType paramType) const {
    const auto& context = Of<RelayEventContext>(playerIndex);
    switch (paramType) {
    case RogueContextParamType::HasRelicFromRelaying: return !context.purchasedGoodsList.empty();
    case RogueContextParamType::HasRelayed: return context.hasRelayed;
    case RogueContextParamType::RelayRoomConfig: return Maybe<const RoomRelayDefine>(define_);
    case RogueContextParamType::OldHeroID: return context.oldHeroID;
    case RogueContextParamType::NewHeroID: return context.newHeroID;
    default: return {};
    }
}

} // namespace battle
