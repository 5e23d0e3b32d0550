// What a room event is for one player: the goods that are offered, those that were bought, and the player's own chance.
#pragma once

#include "battle/levels/ItemGenerator.h"
#include "battle/rundata/GoodsProto.h"
#include "battle/shell/Random.h"

namespace config {
enum class Token : int32_t;
}

namespace battle {

class RogueEventBase;

class RogueEventContextBase : public Object {
public:
    Ref<RGPlayer> client;
    std::vector<Ref<GoodsProto>> showcaseGoodsList;
    std::vector<Ref<GoodsProto>> purchasedGoodsList;
    battle::Random random;
    int32_t initSilver = 0; // when the keeper was reached
    int32_t totalSpendedSilver = 0;
    int32_t selectCount = 0;
    int32_t watchIndex = -1; // of the goods that the player looks at

    RogueEventContextBase();
    ~RogueEventContextBase() override;
    void Init(const Room& room, Ref<RGPlayer> client);
    void OnTrigger();

    Maybe<PlayerCreature> Player() const;
    // Ready for a new draw.
    ItemGenerator::Cards& GetRelicCards();
    Ref<GoodsProto> Offer(int32_t index) const; // none outside the showcase

    // What players pay may leave them in debt.
    void Pay(int32_t silver);
    void Take(const Ref<GoodsProto>& goods); // a relic

private:
    ItemGenerator::Cards relicCards_;
};

} // namespace battle
