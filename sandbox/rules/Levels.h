#pragma once

#include "sandbox/Account.h"

namespace config {
struct LevelDefine;
struct RegionDefine;
} // namespace config

namespace sandbox {

// Unlocks the levels whose conditions hold and returns their ids. Their relic cards are given and added to `granted`.
std::vector<int32_t> UnlockLevels(Account& account, std::vector<Stuff>& granted);
bool IsLevelOpen(Account& account, int32_t level);
int32_t EnergyCost(Account& account, const config::LevelDefine& level);

// The region whose endless mode uses the level, or null.
base::Maybe<const config::RegionDefine> EndlessRegion(int32_t level);
PlayData_Infinite& ChangeEndless(Account& account, int32_t level);

} // namespace sandbox
