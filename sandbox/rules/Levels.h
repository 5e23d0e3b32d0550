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
using Challenges = std::vector<CustomChallengeItem>;
// Those that the player has set for the level's next run.
Challenges ChallengesOf(Account& account, int32_t level);
int32_t Pressure(const Challenges& challenges); // their points
// What passing the level draws from. Challenges add to it if it has been, or is just being, passed with as many points.
std::vector<int32_t> JackpotsOf(Account& account, const config::LevelDefine& level, const Challenges& challenges,
                                bool isPassing = false);

// The last level that the player has entered, in the order of the chapters. All 0 before the first one.
struct Furthest {
    int32_t region = 0; // its place among the regions of all chapters, from 1
    int32_t number = 0; // of the level in its region, from 1
    int32_t level = 0;
    int32_t floor = 0;
};
Furthest FurthestOf(Account& account);

// The region whose endless mode uses the level, or null.
base::Maybe<const config::RegionDefine> EndlessRegion(int32_t level);
PlayData_Infinite& ChangeEndless(Account& account, int32_t level);

} // namespace sandbox
