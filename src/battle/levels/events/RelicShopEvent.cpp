/*
 * Sells relics from a showcase that is generated for each player separately when that player
 * reaches the keeper. Buying a slot marks it as sold but leaves its goods in the list, while a
 * reroll puts other goods into the slot. Both end in RefreshRerolls, which looks ahead for each
 * slot and stores in canReGenFlags whether another relic could be drawn. CanRegenerate and the
 * client's query read these flags instead of drawing again.
 */
#include "battle/levels/events/RelicShopEvent.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/levels/LevelSubSystem.h"
#include "config/records/RelicDefine.h"
#include "config/records/RoomRelicShopDefine.h"

namespace battle {

namespace {
int32_t LevelID() {
    return GameSystemManager::Get<LevelSubSystem>()->LevelID();
}
} // namespace

RogueEventBase::Keeper RelicShopEvent::OnInitEvent() {
    relicShopDefine_ = ConfigData().GetRoomRelicShopByID(eventID).Get();
    error = !relicShopDefine_;
    // The empty Keeper has npcID 0, so the base class creates neither an interaction nor a keeper
    // for a shop without a record.
    if (error) return {};
    const RoomRelicShopDefine& define = *relicShopDefine_;
    return {.npcID = define.NPCID,
            .talks = Texts({&define.NPCTalk1, &define.NPCTalk2, &define.NPCTalk3, &define.NPCTalk4}),
            .boughtDialog = define.NPCTalk3.ID,
            .leftDialog = define.NPCTalk4.ID,
            .buySound = std::string(define.BuySound),
            .leaveSound = std::string(define.LeaveSound),
            .showEffect = std::string(define.ShowEffect),
            .diceCost = define.DiceNeed};
}

void RelicShopEvent::OnTriggerShop(int32_t playerIndex) {
    auto& context = Of<RelicShopContext>(playerIndex);
    context.showcaseGoodsList = ItemGenerator::GenerateShowcaseRelicListForRelicShop(
        LevelID(), context.Player().Get(), context.GetRelicCards(), eventID, room->GetEventRandomSeed());
    for (int32_t slot = 0; slot < ItemGenerator::ShowcaseSize; slot++)
        context.canReGenFlags.Set(slot, Regenerate(context, slot, room->GetDiceRandomSeed()) ? Bit::One : Bit::Zero);
}

// Draws a replacement for one slot, or null if there is none, and leaves storing it to the caller.
// GetRelicCards resets the card weights on each call, so the draw for one slot doesn't start from
// weights left by the slot before.
Ref<GoodsProto> RelicShopEvent::Regenerate(RelicShopContext& context, int32_t index, Random& random) const {
    return ItemGenerator::RegenerateShowcaseRelic(LevelID(), context.Player().Get(), context.GetRelicCards(), eventID,
                                                  random, context.showcaseGoodsList, index);
}

// Each relic that is bought or rerolled changes what is left for the others.
void RelicShopEvent::RefreshRerolls(RelicShopContext& context) const {
    Random preview = room->GetDiceRandomSeed(); // a copy, so that looking changes no later draw
    for (int32_t slot = 0; slot < ItemGenerator::ShowcaseSize; slot++) {
        // A sold slot is ruled out before the draw and so uses nothing of the preview. For the
        // other slots only the presence of a result counts; the relic itself is dropped.
        const bool canReroll = context.soldoutFlags.Get(slot) != Bit::One && Regenerate(context, slot, preview);
        context.canReGenFlags.Set(slot, canReroll ? Bit::One : Bit::Zero);
    }
}

void RelicShopEvent::OnSelected(int32_t playerIndex, int32_t index, Table*) {
    auto& context = Of<RelicShopContext>(playerIndex);
    const Ref<GoodsProto> goods = context.Offer(index);
    if (!goods) return;
    // Sold goods stay in the showcase, so Offer still returns them. This flag is what keeps a slot
    // from being paid for twice.
    if (context.soldoutFlags.Get(index) == Bit::One) {
        GAME_WARNING("trying to buy the Relic:{0} again.", index);
        return;
    }
    context.Pay(goods->GetPrice(context.Player().Get()));
    context.Take(goods);
    context.soldoutFlags.Set(index, Bit::One);
    RefreshRerolls(context);
}

bool RelicShopEvent::CanRegenerate(int32_t playerIndex, int32_t index) const {
    const auto& context = Of<RelicShopContext>(playerIndex);
    // Offer rejects an index outside the showcase, so the flag is only read for a slot that
    // exists.
    return context.Offer(index) && context.canReGenFlags.Get(index) == Bit::One;
}

// Expects that CanRegenerate has approved the slot, because neither the index nor the sold flag is
// checked here. Unlike the preview in RefreshRerolls, this draw advances the room's own dice
// generator.
void RelicShopEvent::OnRegenerateCommodity(int32_t playerIndex, int32_t index) {
    auto& context = Of<RelicShopContext>(playerIndex);
    const Ref<GoodsProto> goods = Regenerate(context, index, room->GetDiceRandomSeed());
    // If no replacement is found, the old goods stay on offer.
    if (goods) context.showcaseGoodsList[static_cast<size_t>(index)] = goods;
    RefreshRerolls(context);
    if (!Logger::Inst) return;
    GAME_LOG("--------------------Roll{0}次频率------------------------", 1);
    if (goods) GAME_LOG("cardID:{0} 出现次数:{1} 出现概率：{2}%", goods->RelicProto->Cfg()->CardID, 1, 100);
}

void RelicShopEvent::OnGetPrice(int32_t playerIndex, int32_t index, int32_t& originalCost,
                                int32_t& discountedCost) const {
    const auto& context = Of<RelicShopContext>(playerIndex);
    const Ref<GoodsProto> goods = context.Offer(index);
    const auto player = context.Player();
    originalCost = goods ? base::Floor(goods->OriginPrice).ToInt() : 0;
    // Without goods both prices are 0. Without a player creature there is nobody to compute a
    // discount for, so the original price is used.
    discountedCost = goods && player ? goods->GetPrice(player.Get()) : originalCost;
}

Value RelicShopEvent::OnGetContextParam(int32_t playerIndex, RogueContextParamType paramType) const {
    if (paramType == RogueContextParamType::CanReGenRelic) return Of<RelicShopContext>(playerIndex).canReGenFlags;
    if (paramType == RogueContextParamType::RelicShopConfig) return Maybe<const RoomRelicShopDefine>(relicShopDefine_);
    return {};
}

} // namespace battle
