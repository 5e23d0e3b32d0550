// Compares battles that should compute the same, without sending their state.
#pragma once

#include <cstdint>

namespace battle {

// A hash of the state that soon differs in all of a battle once anything does: the random generator, the players'
// relics and silver, and the place and life of every creature. Reading it changes nothing.
int32_t HashOfState();

} // namespace battle
