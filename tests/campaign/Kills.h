// The campaign, played by a client that is killed at random moments (kill -9) and started again with the same files and
// server.
#pragma once

#include "campaign/Campaign.h"

#include <cstdint>
#include <string>

namespace client {

// Returns whether the levels were passed.
bool PlayWithKills(uint32_t seed, int levels, const std::string& folder, Reached& result);

} // namespace client
