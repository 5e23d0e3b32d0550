// A play mode that a run switches on. What the id means depends on the mode: a record, or a plain number.
#pragma once

#include "battle/Names.h"

#include <cstdint>

namespace config {
enum class Gameplay : int32_t;
}

namespace battle {

struct GameplayIDPair {
    Gameplay gameplay{};
    int32_t id = 0;
    bool operator==(const GameplayIDPair&) const = default;
};

} // namespace battle
