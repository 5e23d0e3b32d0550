/*
 * Keeps the goods, spending and relic cards of one player during a room event. Init has to run
 * before anything else, since the other methods work on the client or the card list that it
 * stores. Derived events look up goods with Offer, then call Pay and Take.
 */
#include "battle/levels/events/RogueEventContext.h"

#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/levels/Room.h"
#include "battle/rundata/RGPlayer.h"
#include "battle/shell/GameCoreFacade.h"

namespace battle {

RogueEventContextBase::RogueEventContextBase() = default;
RogueEventContextBase::~RogueEventContextBase() = default;

void RogueEventContextBase::Init(const Room& room, Ref<RGPlayer> player) {
    client = std::move(player);
    random = battle::Random(room.GetEventRandomSeed());
    // Reads the client stored above, as the parameter has been moved from. The list is built once
    // and reused for each later draw.
    relicCards_ = ItemGenerator::GetRelicDataList(*client);
}

void RogueEventContextBase::OnTrigger() {
    initSilver = client->Inventory.GetToken(Token::Silver);
}

Maybe<PlayerCreature> RogueEventContextBase::Player() const {
    // Looked up on each call instead of being stored, so callers have to expect that there is no
    // creature.
    return GameSystemManager::Get<CreatureSubSystem>()->GetPlayerCreature(client->PlayerIndex);
}

ItemGenerator::Cards& RogueEventContextBase::GetRelicCards() {
    for (CardDataRaw& card : relicCards_) card.ResetWeight();
    return relicCards_;
}

Ref<GoodsProto> RogueEventContextBase::Offer(int32_t index) const {
    return index >= 0 && index < static_cast<int32_t>(showcaseGoodsList.size())
               ? showcaseGoodsList[static_cast<size_t>(index)]
               : nullptr;
}

void RogueEventContextBase::Pay(int32_t silver) {
    client->Inventory.AddToken(Token::Silver, -silver, true);
    // Counts up while the inventory goes down: paying 30 adds -30 to the silver and 30 to this
    // total, which is reported when the player finishes.
    totalSpendedSilver += silver;
}

void RogueEventContextBase::Take(const Ref<GoodsProto>& goods) {
    GameCoreFacade::AttachRelic(Player().Get(), goods->RelicProto);
    purchasedGoodsList.push_back(goods);
}

} // namespace battle
