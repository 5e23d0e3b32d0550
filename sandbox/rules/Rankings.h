#pragma once

#include "sandbox/Account.h"

#include <functional>
#include <vector>

namespace config {
enum class PublicRankType : int32_t;
}

namespace sandbox {

// A player's position among all players of this server.
struct Standing {
    int64_t score;
    int32_t place; // from 1
    int32_t share; // position as a fraction of all players, in thousandths
};
Standing StandingOf(Account& account, config::PublicRankType type);

// All players with a score above 0, the best first.
std::vector<RankMember> RankAll(const std::function<int64_t(Account&)>& scoreOf);

} // namespace sandbox
