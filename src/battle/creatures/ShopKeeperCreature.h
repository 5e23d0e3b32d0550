// The keeper of a shop. Nobody bumps into it.
#pragma once

#include "battle/creatures/NPCCreature.h"
#include "engine/physics/Shapes.h"

namespace battle {

class ShopKeeperCreature final : public NPCCreature {
public:
    // Who steps into it wants to trade.
    Circle TriggerCircle() const;

    CreatureType GetCreatureType() const override { return CreatureType::ShopKeeper; }
    void SetBattle(FP fadeTime) override;
};

} // namespace battle
