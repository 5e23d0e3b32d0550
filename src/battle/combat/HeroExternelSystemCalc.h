// Converts what a hero brings into a run (weapon, stones, equipment, skins, talents and awakenings) to property changes
// and affixes.
//
// The functions append to the lists; pass null for a list that isn't needed. An item uses the higher of its own
// strengthen level and that of its slot on the current hero.
#pragma once

#include "base/Object.h"
#include "base/OrderedMap.h"
#include "base/math/FP.h"
#include "battle/Names.h"

#include <optional>
#include <span>
#include <vector>

namespace config {
struct WeaponAscendDefine;
struct WeaponDefine;
} // namespace config

namespace battle {

struct EquipAttribute;
struct EquipmentProto;
struct HeroProto;
struct PropertyEffect;
struct StoneProto;
struct WeaponProto;

class HeroExternelSystemCalc {
public:
    static void GetWeaponAdditions(int32_t currentHeroStrengthenLv, const WeaponProto& weapon,
                                   std::vector<PropertyEffect>* effects, std::vector<int32_t>* affixeList);
    static std::vector<PropertyEffect> GetWeaponPropertyEffectsByLevelAndRank(const WeaponDefine& weaponDefine,
                                                                              const WeaponAscendDefine& ascendDefine,
                                                                              int32_t level);
    static void GetStoneAdditions(int32_t currentHeroStrengthenLv, const StoneProto& stone,
                                  std::vector<PropertyEffect>* effects, std::vector<int32_t>* affixeList);
    static std::vector<PropertyEffect> GetPropertyEffects(int32_t stoneID, int32_t enhanceLv, int32_t ascendID);
    // Strengthen levels by equipment part.
    static void GetEquipAdditions(const OrderedMap<int32_t, int32_t>& currentEquipStrengthenLv,
                                  std::span<const EquipmentProto> equips, std::vector<PropertyEffect>& effects,
                                  std::vector<int32_t>& affixeList);
    static void GetSkinAdditions(std::span<const int32_t> ownSkins, int32_t heroID, std::vector<int32_t>& affixeList);
    static void GetTrialHeroAdditions(int32_t trialHeroID, std::vector<int32_t>& affixeList);
    static void GetTalentAdditions(const RGPlayer& player, std::span<const Ref<HeroProto>> heros,
                                   const HeroProto& currentHero, std::vector<int32_t>& affixeList);
    static void GetAwakenAdditions(std::span<const Ref<HeroProto>> heros, const HeroProto& currentHero,
                                   std::vector<int32_t>& affixeList);

    // Returns the growth of a piece's basic attribute from its own level to another one; nullopt if they are equal.
    static std::optional<FP> GetBasicAttributeGrowth(const EquipmentProto& equipData, const EquipAttribute& basic,
                                                     int32_t level);
    // Returns a piece's basic attribute at another strengthen level, or -1 if it has none.
    static FP CalculateStrengthenBaseAttributeDataByLevel(const EquipmentProto& equipData, int32_t level);
};

} // namespace battle
