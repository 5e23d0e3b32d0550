// Compares the player's best heroes with what a level recommends.
#include "battle/config/ConfigData.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/AdventureModel.h"
#include "client/features/heroes/attributes/AttributeUtility.h"
#include "client/features/heroes/equipment/EquipData.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroData.h"
#include "client/features/heroes/weapons/Weapon.h"
#include "config/records/LevelDefine.h"

#include <algorithm>

namespace client {

namespace {

using RecommendedRange = Maybe<const config::Int32Range> config::LevelDefine::*;

// `measure` gets the recommended number of heroes.
template <class Measure>
Recommendation CheckRecommendation(int32_t levelID, RecommendedRange field, Measure measure) {
    const auto level = battle::ConfigData().GetLevelByID(levelID);
    // The member pointer picks which recommendation of the level is checked. An unknown level or
    // an absent range ends here, before anything is measured.
    if (!level || !((*level).*field)) return {};
    const config::Int32Range& range = *((*level).*field);
    // No recommended heroes or a maximum of 0 means that nothing is asked, so the target counts as
    // reached. This also keeps a count of 0 away from the division in AverageOver.
    if (level->RecommendHeroNum <= 0 || range.Max == 0) return {true, static_cast<float>(range.Max)};
    const float value = measure(level->RecommendHeroNum);
    // Only the minimum decides. For a range of 20 to 30, an average of 20 reaches it and 19.5
    // doesn't.
    return {value >= static_cast<float>(range.Min), value};
}

// Over the first `count` heroes; missing ones count as zero.
template <class Quantity>
float AverageOver(AdventureController::Heroes heroes, int32_t count, Quantity quantity) {
    int64_t sum = 0;
    // The smaller of the two sizes keeps first() within the list. Dividing by the full count below
    // then makes missing heroes weigh as zero: levels 40 and 30 with a count of 4 give 70 / 4 =
    // 17.5.
    for (const Ref<HeroData>& hero : heroes.first(std::min<size_t>(heroes.size(), count))) sum += quantity(*hero);
    return static_cast<float>(sum) / static_cast<float>(count);
}

} // namespace

// Leaves out inactivated heroes and puts the strongest first. The averages below take heroes from
// the front, so this order decides who counts.
std::vector<Ref<HeroData>> AdventureController::BestHeroes() {
    struct Ranked {
        Ref<HeroData> hero;
        std::pair<bool, float> rank;
    };
    std::vector<Ranked> ranked;
    for (const auto& [id, hero] : HeroController::Instance().HeroIDToDataDic())
        if (hero->ActiveState != HeroActiveState::Inactivated)
            ranked.push_back(
                {hero, {hero->ActiveState == HeroActiveState::Fight, AttributeUtility::GetHeroFightCapacity(id)}});
    // The pair compares its bool first, so a hero in the Fight state with capacity 100 stands
    // before another with 900. Heroes of equal rank keep the order in which the loop met them.
    std::ranges::stable_sort(ranked, std::greater(), &Ranked::rank);
    std::vector<Ref<HeroData>> heroes;
    for (const Ranked& one : ranked) heroes.push_back(one.hero);
    return heroes;
}

// One missed target out of four makes the level dangerous. The hero list is built once and shared
// by the checks, which stop at the first miss.
bool AdventureController::IsLevelDangerous(int32_t levelID) {
    const auto level = battle::ConfigData().GetLevelByID(levelID);
    if (!level || level->RecommendHeroNum == 0) return false;
    const std::vector<Ref<HeroData>> heroes = BestHeroes();
    return !IsHeroAverLvReachTarget(levelID, heroes).IsReached ||
           !IsWeaponAverStrengthenLvReachTarget(levelID, heroes).IsReached ||
           !IsEquipmentAverStrengthenLvReachTarget(levelID, heroes).IsReached ||
           !IsTalentAverInputNumReachTarget(levelID, heroes).IsReached;
}

// Expects the list in the order of BestHeroes, because only the recommended number of heroes from
// its front is averaged.
Recommendation AdventureController::IsHeroAverLvReachTarget(int32_t levelID, Heroes heroList) {
    return CheckRecommendation(levelID, &config::LevelDefine::RecommendHeroLv, [&](int32_t count) {
        return AverageOver(heroList, count, [](const HeroData& hero) { return hero.Level; });
    });
}

Recommendation AdventureController::IsWeaponAverStrengthenLvReachTarget(int32_t levelID, Heroes heroList) {
    const auto weaponLevel = [](const HeroData& hero) {
        const auto weapon = hero.CurEquippedWeapon();
        // A hero without a weapon stays in the average with 0.
        return weapon ? weapon->StrengthenLevel : 0;
    };
    return CheckRecommendation(levelID, &config::LevelDefine::RecommendWeaponStrengthenLv,
                               [&](int32_t count) { return AverageOver(heroList, count, weaponLevel); });
}

Recommendation AdventureController::IsEquipmentAverStrengthenLvReachTarget(int32_t levelID, Heroes heroList) {
    const auto equipmentLevels = [](const HeroData& hero) {
        int32_t sum = 0;
        for (const auto& piece : hero.Equipments()) sum += piece->StrengthenLv;
        return sum;
    };
    return CheckRecommendation(levelID, &config::LevelDefine::RecommendEquipStrengthenLv, [&](int32_t count) {
        // AverageOver gives the summed levels of all pieces per hero; dividing by the number of
        // gear slots turns this into a level per slot, so an empty slot lowers it. If there were
        // four slots, two pieces at 10 would give 5.
        return AverageOver(heroList, count, equipmentLevels) / static_cast<float>(HeroData::GearSlots.size());
    });
}

Recommendation AdventureController::IsTalentAverInputNumReachTarget(int32_t levelID, Heroes heroList) {
    // Unlike the other checks this compares a total over the whole list, so the recommended count
    // isn't used. Heroes with 2, 3 and 0 active talents give 5.
    return CheckRecommendation(levelID, &config::LevelDefine::RecommendTalentFodderNum, [&](int32_t) {
        int32_t total = 0;
        for (const Ref<HeroData>& hero : heroList) total += hero->ActiveTalentNum();
        return static_cast<float>(total);
    });
}

// Reads a maximum of 0 as no recommendation, just as CheckRecommendation does.
bool AdventureController::CheckDisplayConstraint(const config::Int32Range* range) {
    return range && range->Max != 0;
}

void AdventureController::IgnoreLevelDangerous(int32_t levelID) {
    // Keeps the list free of duplicates and spares a needless save.
    if (IsIngoreLevelDangerous(levelID)) return;
    model_->LevelIDToIngoreDangerous.push_back(levelID);
    Archive::Save(*model_);
}

bool AdventureController::IsIngoreLevelDangerous(int32_t levelID) const {
    return std::ranges::count(model_->LevelIDToIngoreDangerous, levelID) > 0;
}

} // namespace client
