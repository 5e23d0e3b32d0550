// The others who live here: made-up players, so that nobody plays alone. Their accounts are like all others.
#pragma once

#include "sandbox/Account.h"

#include <cstdint>
#include <string>
#include <vector>

namespace sandbox {

// Makes those who aren't there yet.
void MoveNeighboursIn();

bool IsNeighbour(int64_t player);
// They sleep a lot.
bool IsAwake(int64_t neighbour);
int64_t LastAwake(int64_t neighbour);
// One who has something to say, and what it is.
int64_t SomeNeighbour();
std::string Chatter();

} // namespace sandbox
