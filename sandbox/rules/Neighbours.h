// The others who live here: made-up players, so that nobody plays alone. Their accounts are like all others.
#pragma once

#include "sandbox/Account.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace sandbox {

// Makes those who aren't there yet.
void MoveNeighboursIn();

bool IsNeighbour(int64_t player);
// They sleep a lot.
bool IsAwake(int64_t neighbour);
int64_t LastAwake(int64_t neighbour);
// What somebody says, in the languages of the sample world.
struct Saying {
    std::string_view chinese;
    std::string_view english;
    std::string For(Account& listener) const;
};

// One who has something to say, and what it is.
int64_t SomeNeighbour();
Saying Chatter();

} // namespace sandbox
