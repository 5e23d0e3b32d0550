// Whom a corrected number is about: some alterations hold only for certain buffs or attributes, or grow with what a
// creature has.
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
