// What the levels of a weapon or a skill stone cost. The row of a level holds the price of the step to the next.
#pragma once

#include "client/Names.h"
#include "client/features/items/stuff/StuffData.h"

#include <optional>

namespace client {

struct LevelCost {
    int32_t Gold = 0;
    int32_t FodderNum = 0;
};

class LevelCosts {
public:
    static LevelCosts OfWeapon(int32_t fodderID);
    static LevelCosts OfSkillStone(int32_t fodderID);

    // The sum for going from level `from` to level `to`.
    LevelCost Between(int32_t from, int32_t to) const;
    // The highest level up to `maxLevel` that the player can pay for now. The server computes the same.
    int32_t AffordableLevel(int32_t from, int32_t maxLevel) const;
    // The gold, then the fodder, also where a count is 0.
    StuffData::Stuffs AsStuffs(LevelCost cost) const;

private:
    using RowOf = std::optional<LevelCost> (*)(int32_t level);
    LevelCosts(RowOf rowOf, int32_t fodderID) : rowOf_(rowOf), fodderID_(fodderID) {}

    RowOf rowOf_;
    int32_t fodderID_;
};

} // namespace client
