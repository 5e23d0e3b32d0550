// The rules of weapons that need no owned weapon. A null weapon has no affixes, effects or marks.
#pragma once

#include "client/features/heroes/weapons/Weapon.h"

namespace client {

namespace WeaponHelper {

// Its attributes, then the effects of its affixes.
std::vector<battle::PropertyEffect> GetWeaponPropertyEffects(const WeaponData* weapon);
std::vector<battle::PropertyEffect> GetWeaponPropertyEffects(const WeaponData* weapon, int32_t strengthenLv,
                                                             int32_t rank);
// The basic affixes, then the active ones.
std::vector<int32_t> GetFullAffixesID(const WeaponData* weapon);
std::vector<int32_t> GetFullAffixesID(const WeaponData* weapon, int32_t rank);
std::vector<int32_t> GetActiveWeaponAffixesID(const WeaponData* weapon);
bool HasStrongRedDot(const Weapon* weapon);
bool IsNewWeaponType(const Weapon* weapon);

// 0 stands for the local player's character level.
int32_t MaxStrengthenLevel(int32_t characterLv);
// Each attribute is weapon.X * (ascend.Add_X + ascend.Mul_X * grow.X). Those that the weapon lacks are left out.
std::vector<WeaponAttr> GetWeaponAttrs(int32_t weaponID, int32_t enhanceLv, int32_t ascendID);
// The first step of a quality; 0 if no step has it.
int32_t GetMinAscendLevelAtAscendQuality(config::Quality quality);
int32_t GetMinAscendIDAtAscendQuality(config::Quality quality);

std::vector<const config::WeaponDefine*> GetWeaponDefinesByType(config::WeaponType type);
std::vector<std::string> GetWeaponModelsByType(config::WeaponType type);
std::vector<int32_t> GetWeaponBasicAffixesIDByWeaponID(int32_t weaponID);
std::vector<int32_t> GetWeaponBasicAffixesIDByWeaponBaseID(int32_t weaponBaseID);
bool IsScaleOrRate(std::string_view attributeName);
// MaxHP for an unknown name.
config::Attribute GetAttributeEnum(std::string_view name);

// Removes from `stuffs` one entry for each exclusion: weapons match by unique id, fodder by id.
StuffData::Stuffs& GetExcludedStuffs(StuffData::Stuffs& stuffs, const StuffData::Stuffs& exclusions);
// The same for weapons only.
StuffData::Stuffs& GetExcludedWeapons(StuffData::Stuffs& stuffs, StuffData::Stuffs exclusions);

} // namespace WeaponHelper

namespace WeaponUtil {
std::string GetWeaponTypeSlotDesc(int32_t slot, int32_t weaponType);
}

} // namespace client
