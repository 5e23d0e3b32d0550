// The context of an altered number: some alterations apply only to certain buffs or attributes, or scale with the state
// of a creature.
#pragma once

#include "battle/Names.h"

#include <cstdint>

namespace config {
enum class Attribute : int32_t;
}

namespace battle {

struct AlterContext {
    BattleCreature* targetCreature = nullptr;
    BattleCreature* self = nullptr;
    int32_t id = 0;
    config::Attribute attribute{};
    bool onlyEffectUse = false;
};

} // namespace battle
