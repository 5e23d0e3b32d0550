// The keeper of a shop. It doesn't collide with others.
#pragma once

#include "battle/creatures/NPCCreature.h"
#include "engine/physics/Shapes.h"

namespace battle {

class ShopKeeperCreature final : public NPCCreature {
public:
    // A player who enters this circle can trade.
    Circle TriggerCircle() const;

    CreatureType GetCreatureType() const override { return CreatureType::ShopKeeper; }
    void SetBattle(FP fadeTime) override;
};

} // namespace battle
