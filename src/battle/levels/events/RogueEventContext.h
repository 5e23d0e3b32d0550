// The state of a room event for one player: the offered and purchased goods, and the player's random generator.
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
    int32_t initSilver = 0; // when the player reached the keeper
    int32_t totalSpendedSilver = 0;
    int32_t selectCount = 0;
    int32_t watchIndex = -1; // of the goods that the player is looking at

    RogueEventContextBase();
    ~RogueEventContextBase() override;
    void Init(const Room& room, Ref<RGPlayer> client);
    void OnTrigger();

    Maybe<PlayerCreature> Player() const;
    // Returns the cards, reset for a new draw.
    ItemGenerator::Cards& GetRelicCards();
    Ref<GoodsProto> Offer(int32_t index) const; // null if the index is out of range

    // The payment may put the player into debt.
    void Pay(int32_t silver);
    void Take(const Ref<GoodsProto>& goods); // adds a relic

private:
    ItemGenerator::Cards relicCards_;
};

} // namespace battle
