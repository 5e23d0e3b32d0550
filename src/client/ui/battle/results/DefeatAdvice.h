// The recommendations of a level that the heroes of a lost run fell short of, as far as the player can follow them now.
#pragma once

#include <cstdint>
#include <vector>

namespace config {
struct LevelDefine;
}

namespace client {

enum class RecommendType : int32_t { HeroLv, WeaponLv, EquipLv, TalentNum };

struct DefeatAdvice {
    RecommendType Type{};
    float Max = 0;   // what the level recommends, or the present cap below it
    float Value = 0; // the average of the heroes that fought; talents are summed over all the player's heroes
};

std::vector<DefeatAdvice> FindMissedRecommendations(const config::LevelDefine& level,
                                                    const std::vector<int32_t>& heroIDs);

} // namespace client
