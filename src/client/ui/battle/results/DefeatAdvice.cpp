#include "client/ui/battle/results/DefeatAdvice.h"

#include "client/features/adventure/map/AdventureController.h"
#include "client/features/heroes/equipment/EquipData.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroData.h"
#include "client/features/heroes/weapons/Weapon.h"
#include "client/features/heroes/weapons/WeaponHelper.h"
#include "config/records/Int32Range.h"
#include "config/records/LevelDefine.h"

#include <algorithm>
#include <limits>

namespace client {

namespace {

struct TeamStrength {
    float heroLevel = 0;
    float weaponLevel = 0;
    float equipmentLevel = 0;
    float talents = 0;
};

TeamStrength MeasureTeam(const std::vector<Ref<HeroData>>& heroes, float count) {
    TeamStrength team;
    for (const Ref<HeroData>& hero : heroes) {
        team.heroLevel += static_cast<float>(hero->Level);
        if (const auto weapon = hero->CurEquippedWeapon())
            team.weaponLevel += static_cast<float>(weapon->StrengthenLevel);
        for (const auto& piece : hero->Equipments()) team.equipmentLevel += static_cast<float>(piece->StrengthenLv);
    }
    team.heroLevel /= count;
    team.weaponLevel /= count;
    team.equipmentLevel /= count * static_cast<float>(HeroData::GearSlots.size());
    for (const auto& [id, hero] : HeroController::Instance().HeroIDToDataDic())
        if (hero->IsActivated()) team.talents += static_cast<float>(hero->ActiveTalentNum());
    return team;
}

} // namespace

std::vector<DefeatAdvice> FindMissedRecommendations(const config::LevelDefine& level,
                                                    const std::vector<int32_t>& heroIDs) {
    std::vector<Ref<HeroData>> heroes;
    for (const int32_t id : heroIDs)
        if (const auto hero = HeroController::Instance().GetHeroData(id)) heroes.emplace_back(hero.Get());
    if (heroes.empty()) return {};

    const TeamStrength team = MeasureTeam(heroes, static_cast<float>(heroIDs.size()));
    std::vector<DefeatAdvice> missed;
    // `cap` is the highest that the player can reach at the moment.
    const auto check = [&](RecommendType type, const config::Int32Range* range, auto measure, float value,
                           int32_t cap = std::numeric_limits<int32_t>::max()) {
        if (!range || range->Max == 0 || measure(level.ID, heroes).IsReached) return;
        const auto target = static_cast<float>(std::min(range->Max, cap));
        if (value < target) missed.push_back({type, target, value});
    };
    using Adventure = AdventureController;
    check(RecommendType::HeroLv, level.RecommendHeroLv, Adventure::IsHeroAverLvReachTarget, team.heroLevel,
          HeroData::HeroMaxLevel());
    check(RecommendType::WeaponLv, level.RecommendWeaponStrengthenLv, Adventure::IsWeaponAverStrengthenLvReachTarget,
          team.weaponLevel, WeaponHelper::MaxStrengthenLevel(0));
    check(RecommendType::EquipLv, level.RecommendEquipStrengthenLv, Adventure::IsEquipmentAverStrengthenLvReachTarget,
          team.equipmentLevel);
    check(RecommendType::TalentNum, level.RecommendTalentFodderNum, Adventure::IsTalentAverInputNumReachTarget,
          team.talents);
    return missed;
}

} // namespace client
