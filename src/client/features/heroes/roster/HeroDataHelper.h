// Computations on hero records. A null hero gives false, 0 or nothing.
#pragma once

#include "base/OrderedMap.h"
#include "client/features/heroes/roster/HeroData.h"
#include "client/features/heroes/roster/SkillData.h"

#include <optional>
#include <vector>

namespace client {

class WeaponData;

namespace HeroDataHelper {

bool IsActivated(const HeroData* hero);
// The hero is locked, and the player holds the fodder to unlock them.
bool CanActivate(const HeroData* hero);
std::vector<int32_t> GetHeroStoryQuestIDList(const HeroData* hero);

// --- levels. Sums saturate at the largest 32-bit number.

int32_t GetHeroExpCostFodderID(const HeroData* hero);
// The experience that one unit of that fodder gives; at least 1.
int32_t Fodder2HeroExpExchangeRatio(const HeroData* hero);
int32_t GetNeedExpNumUpToLv(const HeroData* hero, int32_t targetLv);
int32_t GetNeedFodderNumUpToLv(const HeroData* hero, int32_t targetLv);
int32_t GetNeedGoldNumUpToLv(const HeroData* hero, int32_t targetLv);
int32_t GetNextLvNeedExpNum(const HeroData* hero);
int32_t GetNextLvNeedFodderNum(const HeroData* hero);
int32_t GetNextLvNeedGoldNum(const HeroData* hero);
// The level that so much experience reaches. The step to the cap counts as reached with any amount.
int32_t GetUpToLvByExpNum(const HeroData* hero, int64_t exp);
// The same for the fodder that the player holds.
int32_t GetUpToLvByResource(const HeroData* hero);
// The level that is left once all experience fodder has been taken back. 0 if the hero never had that much experience.
int32_t GetLevelAfterReturn(const HeroData* hero);
bool IsHeroExpOverflow(const HeroData* hero);

// --- weapons and stones

bool CanEquipWeapon(const HeroData* hero, const WeaponData* weapon);
bool CanEquipSkillStone(const HeroData* hero, const SkillStone* stone);
std::optional<SkillData> AttackSkill(const HeroData* hero);
std::optional<SkillData> SmashSkill(const HeroData* hero);
std::optional<SkillData> SpecialSkill(const HeroData* hero);

// --- awakenings and talents. "AllHeroAffect": only the affixes that apply to every hero.

std::vector<int32_t> GetAffixesIDFromAwaken(const HeroData* hero);
std::vector<int32_t> GetAllHeroAffectAffixIDFromAwaken(const HeroData* hero);
std::vector<int32_t> GetAffixesIDFromTalent(const HeroData* hero);
std::vector<int32_t> GetAllHeroAffectAffixIDFromTalent(const HeroData* hero);
// The fodder that the activated talents cost, by id.
OrderedMap<int32_t, int32_t> GetHeroAllActivatedTalentCostFodderDic(const HeroData* hero);
int32_t GetHeroResetAllTalentCostFodderNum(const HeroData* hero);

// --- red dots

// The fighting hero's weapon or stones can be improved or bettered.
bool HeroAbilityTabShowStrongRedDot();
bool HeroAbilityTabShowNewTag();
bool RetinueBagShowStrongTag();
bool RetinueBagShowNewTag();

} // namespace HeroDataHelper
} // namespace client
