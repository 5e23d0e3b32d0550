// How gained experience fills a hero's levels, one entry for each level touched, so that a view can animate one bar
// for each.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace client {

struct HeroGrowLv {
    int32_t Lv = 0;
    int32_t StartExp = 0; // in this level, before the gain
    int32_t MaxExp = 0;   // what the level needs
    int32_t AddExp = 0;

    int32_t CurrentExp() const { return StartExp + AddExp; }
    float StartExpRatio() const { return RatioOf(StartExp); }
    float AddExpRatio() const { return RatioOf(AddExp); }
    bool IsUpgrade() const { return CurrentExp() >= MaxExp; }
    std::string ToString() const;

private:
    float RatioOf(int32_t exp) const { return MaxExp == 0 ? 0 : static_cast<float>(exp) / static_cast<float>(MaxExp); }
};

struct HeroLevelUpgradeInfo {
    int32_t HeroId = 0;
    std::vector<HeroGrowLv> GrowLvs;
    int32_t AddExp = 0;
    int32_t MaxLv = 0;

    // All 0 without entries.
    int32_t StartLv() const { return GrowLvs.empty() ? 0 : GrowLvs.front().Lv; }
    int32_t StartExp() const { return GrowLvs.empty() ? 0 : GrowLvs.front().StartExp; }
    int32_t EndLv() const { return GrowLvs.empty() ? 0 : GrowLvs.back().Lv; }
    int32_t EndExp() const { return GrowLvs.empty() ? 0 : GrowLvs.back().CurrentExp(); }
    // Less than AddExp where the maximum level dropped some.
    int32_t TotalExp() const;
    std::string ToString() const;
};

class HeroLevelCalculator {
public:
    // Spends `addExp`, up to the hero's current maximum level. Without a gain there are no entries.
    static HeroLevelUpgradeInfo GetUpgradeInfo(int32_t heroId, int32_t startLv, int32_t startExp, int32_t addExp);
    // Describes a change that the server reported.
    static HeroLevelUpgradeInfo GetUpgradeInfo(int32_t heroId, int32_t startLv, int32_t startExp, int32_t endLv,
                                               int32_t endExp);
};

} // namespace client
