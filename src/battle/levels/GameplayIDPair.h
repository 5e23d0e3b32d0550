// A play mode that a run enables. Depending on the mode, the id refers to a record or is a plain number.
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
