// Simulated players, so that a single player has company. They have normal accounts.
#pragma once

#include "sandbox/Account.h"

#include <cstdint>
#include <string>
#include <vector>

namespace sandbox {

// Creates the missing ones.
void MoveNeighboursIn();

bool IsNeighbour(int64_t player);
// Whether the neighbour is online.
bool IsAwake(int64_t neighbour);
int64_t LastAwake(int64_t neighbour);
// A random neighbour, and a random chat message.
int64_t SomeNeighbour();
std::string Chatter();

} // namespace sandbox
