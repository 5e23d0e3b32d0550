// For each value that grows in an endless run: the loops since it last increased.
#pragma once

#include "battle/Names.h"

namespace battle {

struct InfiniteCounter {
    int32_t challenge = 0;
    int32_t maxHP = 0;
    int32_t attack = 0;
    int32_t startCost = 0;
    int32_t sumCost = 0;
    int32_t token = 0;

    void Add() { challenge++, maxHP++, attack++, startCost++, sumCost++, token++; }
    bool operator==(const InfiniteCounter&) const = default;
};

} // namespace battle
