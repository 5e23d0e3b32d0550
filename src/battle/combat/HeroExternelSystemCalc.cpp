/*
 * Turns the items and unlocks of a hero into two flat lists: property effects, which are all base
 * additions, and affix ids. Each source has its own entry function, which looks up table rows by
 * id, works out the numbers and appends to the caller's lists without clearing them or removing
 * duplicates. Weapons and stones scale a growth row by the ascension step and then by the item's
 * own share, while equipment starts from values stored in the piece and adds the growth between
 * two strengthen levels. Skins, trial heroes, talents and awakenings give only affixes. The
 * functions keep no state and don't depend on each other's order, apart from the order of the
 * entries in the lists.
 */
#include "battle/combat/HeroExternelSystemCalc.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "battle/config/PropertyEffect.h"
#include "battle/rundata/RGPlayer.h"
#include "config/AttributeColumns.h"
#include "config/DefineExtensions.h"
#include "config/enums/AffixesType.h"
#include "config/records/EquipAttrAddValDefine.h"
#include "config/records/EquipLvDataDefine.h"
#include "config/records/EquipSuitDefine.h"
#include "config/records/HeroAwakenDefine.h"
#include "config/records/HeroDefine.h"
#include "config/records/HeroSkinDefine.h"
#include "config/records/HeroTrialDefine.h"
#include "config/records/MorphDefine.h"
#include "config/records/SkillStoneAscendDefine.h"
#include "config/records/SkillStoneDefine.h"
#include "config/records/SkillStoneGrowDefine.h"
#include "config/records/TalentDefine.h"
#include "config/records/WeaponAscendDefine.h"
#include "config/records/WeaponDefine.h"
#include "config/records/WeaponGrowDefine.h"

#include <algorithm>

namespace battle {

namespace {

// Takes the first items of the list, at most the given number. The minimum keeps the end iterator
// within the list: with 3 items, a limit of 5 appends 3 and a limit of 2 appends the first 2.
void Append(std::vector<int32_t>& list, const List<int32_t>& items, size_t most = SIZE_MAX) {
    list.insert(list.end(), items.begin(), items.begin() + std::min(items.size(), most));
}
// A negative number would turn into a huge size_t and make Append take the whole list, so it
// becomes 0.
size_t Count(int32_t count) {
    return static_cast<size_t>(std::max(count, 0));
}

// Applies an ascension step to a number.
FP Ascended(FP number, Attribute attribute, const AttributeRecord& ascend) {
    // Both columns are needed; if either is absent, the number stays as it is. With a factor of
    // 1.2 and an addition of 15, 100 becomes 100 * 1.2 + 15 = 135.
    const std::optional<float> factor = ascend.Get(attribute, AttributePrefix::Mul);
    const std::optional<float> added = ascend.Get(attribute, AttributePrefix::Add);
    return factor && added ? number * *factor + *added : number;
}

// All effects of these functions are made here, so they enter the property formula at the same
// position.
PropertyEffect Adding(Attribute attribute, FP number) {
    return {attribute, BuffPropertyFormulaPos::BaseAdd, number};
}

// Equipment values are stored exactly, but used in single precision.
FP Stored(const EquipAttribute& attribute) {
    // The way through float drops the digits that single precision can't hold, so the result may
    // differ slightly from the raw value.
    return FP::FromRaw(attribute.FpRawValue).ToFloat();
}

// Adds the affixes of the current hero's talents or awakenings, and those of other heroes that apply to all heroes.
template <class Find>
void AddOfHeros(std::span<const Ref<HeroProto>> heros, const HeroProto& currentHero,
                std::vector<int32_t> HeroProto::*ids, Find find, std::vector<int32_t>& affixeList) {
    // The current hero's own entries count whether or not they apply to all heroes. Ids without a
    // table row are skipped.
    for (const int32_t id : currentHero.*ids)
        if (const auto define = find(id)) affixeList.push_back(define->AffixesID);
    for (const Ref<HeroProto>& hero : heros) {
        // Compares addresses, so the current hero must be the very object in the list. With a
        // copy, its entries for all heroes would be added a second time.
        if (hero == &currentHero) continue;
        for (const int32_t id : (*hero).*ids)
            if (const auto define = find(id); define && define->AllHeroEffect) affixeList.push_back(define->AffixesID);
    }
}

} // namespace

// The two lists are filled independently, so either may be null. A weapon or ascension level
// without a table row adds nothing to either of them.
void HeroExternelSystemCalc::GetWeaponAdditions(int32_t currentHeroStrengthenLv, const WeaponProto& weapon,
                                                std::vector<PropertyEffect>* effects,
                                                std::vector<int32_t>* affixeList) {
    const auto& tables = ConfigData();
    const Maybe<const WeaponDefine> define = tables.GetWeaponByID(weapon.WeaponID);
    const Maybe<const WeaponAscendDefine> ascend = tables.GetWeaponAscendByID(weapon.AscendLv);
    if (!define || !ascend) return;
    if (affixeList) {
        // Without a morph level the lookup is skipped, and the null morph selects the weapon's own
        // basic affixes below.
        const Maybe<const MorphDefine> morph = weapon.MorphLv > 0 ? tables.GetMorphByID(define->MorphID) : nullptr;
        // The basic affixes of a morph replace those of the weapon, whereas its other affixes come
        // on top of the weapon's.
        Append(*affixeList, morph ? morph->BasicsAffixesID : define->BasicsAffixesID);
        Append(*affixeList, define->AffixesID, Count(ascend->AffixesNum));
        // Morph affixes are limited by both the ascension and the morph level: with an AffixesNum
        // of 3 and a morph level of 2, the weapon gives its first 3 affixes and the morph its
        // first 2.
        if (morph) Append(*affixeList, morph->AffixesID, Count(std::min(ascend->AffixesNum, weapon.MorphLv)));
    }
    if (effects) {
        const int32_t level = std::max(weapon.StrengthenLv, currentHeroStrengthenLv);
        const std::vector<PropertyEffect> own = GetWeaponPropertyEffectsByLevelAndRank(*define, *ascend, level);
        effects->insert(effects->end(), own.begin(), own.end());
    }
}

// The weapon's own columns hold shares of the growth row, not final values. With a share of 0.5, a
// growth of 200 and an ascension of 1.1 and 10, the effect is (200 * 1.1 + 10) * 0.5 = 115.
std::vector<PropertyEffect> HeroExternelSystemCalc::GetWeaponPropertyEffectsByLevelAndRank(
    const WeaponDefine& weaponDefine, const WeaponAscendDefine& ascendDefine, int32_t level) {
    const AttributeRecord growth = ConfigData().GetWeaponGrowByLevel(level).Get();
    std::vector<PropertyEffect> effects;
    for (const Attribute attribute : AttributeColumnsOf<WeaponDefine>().Attributes()) {
        const FP share = *AttributeOf(weaponDefine, attribute);
        // Attributes that the weapon doesn't raise produce no effect at all, unlike those of
        // stones.
        if (share <= 0) continue;
        const std::optional<float> grown = growth.Get(attribute);
        effects.push_back(Adding(attribute, (grown ? Ascended(*grown, attribute, &ascendDefine) : share) * share));
    }
    return effects;
}

// As for weapons, either list may be null. The affixes come from the stone itself and from its
// morph, the effects from GetPropertyEffects.
void HeroExternelSystemCalc::GetStoneAdditions(int32_t currentHeroStrengthenLv, const StoneProto& stone,
                                               std::vector<PropertyEffect>* effects, std::vector<int32_t>* affixeList) {
    const auto& tables = ConfigData();
    if (affixeList) {
        using Ascension = SkillStoneAscendExtension;
        const Maybe<const SkillStoneAscendDefine> ascend = tables.GetSkillStoneAscendByID(stone.AscendLv);
        // The stone carries its rolled affixes; the ascension decides by their type which of them
        // are active. The others are left out but stay on the stone.
        for (const StoneAffixe& affixe : stone.AffixeList)
            if (Ascension::GetAffixActiveStateByType(ascend, static_cast<AffixesType>(affixe.Key)))
                affixeList->push_back(affixe.AffixeID);
        const Maybe<const SkillStoneDefine> define = tables.GetSkillStoneByID(stone.StoneID);
        // The stone's row is checked before its MorphID is read, so an unknown stone simply has no
        // morph. The lower of the active affix count and the morph level limits the affixes: 3
        // active and morph level 1 give 1.
        if (const Maybe<const MorphDefine> morph =
                define && stone.MorphLv > 0 ? tables.GetMorphByID(define->MorphID) : nullptr)
            Append(*affixeList, morph->AffixesID,
                   Count(std::min(Ascension::GetAffixActiveCount(ascend), stone.MorphLv)));
    }
    if (effects) {
        const std::vector<PropertyEffect> own =
            GetPropertyEffects(stone.StoneID, std::max(stone.StrengthenLv, currentHeroStrengthenLv), stone.AscendLv);
        effects->insert(effects->end(), own.begin(), own.end());
    }
}

// Needs all three rows. If one is absent, it logs the three ids and returns an empty list, so the
// stone gives no properties.
std::vector<PropertyEffect> HeroExternelSystemCalc::GetPropertyEffects(int32_t stoneID, int32_t enhanceLv,
                                                                       int32_t ascendID) {
    const Maybe<const SkillStoneDefine> stone = ConfigData().GetSkillStoneByID(stoneID);
    const Maybe<const SkillStoneGrowDefine> growth = ConfigData().GetSkillStoneGrowByLevel(enhanceLv);
    const Maybe<const SkillStoneAscendDefine> ascend = ConfigData().GetSkillStoneAscendByID(ascendID);
    if (!stone || !growth || !ascend) {
        GAME_WARNING("读取配置出错，SkillStoneID:{0},SkillStoneGrow:{1},SkillStoneAscend:{2}", stoneID, enhanceLv,
                     ascendID);
        return {};
    }
    std::vector<PropertyEffect> effects;
    for (const Attribute attribute : AttributeColumnsOf<SkillStoneDefine>().Attributes()) {
        // An attribute without growth starts at 0 but can still gain from the ascension: with a
        // factor of 1.2, an addition of 5 and a share of 2, the effect is (0 * 1.2 + 5) * 2 = 10.
        // Effects of 0 are kept in the list.
        const FP grown = AttributeOf(*growth, attribute).value_or(0);
        effects.push_back(
            Adding(attribute, Ascended(grown, attribute, ascend.Get()) * *AttributeOf(*stone, attribute)));
    }
    return effects;
}

void HeroExternelSystemCalc::GetEquipAdditions(const OrderedMap<int32_t, int32_t>& currentEquipStrengthenLv,
                                               std::span<const EquipmentProto> equips,
                                               std::vector<PropertyEffect>& effects, std::vector<int32_t>& affixeList) {
    // Counts the pieces of each suit first, since a suit's affixes depend on the whole set and not
    // on a single piece.
    OrderedMap<int32_t, int32_t> pieces; // by suit
    for (const EquipmentProto& equip : equips) pieces[equip.SuitID]++;
    for (const auto& [suitID, count] : pieces) {
        const Maybe<const EquipSuitDefine> suit = ConfigData().GetEquipSuitByID(suitID);
        if (!suit) continue;
        // Every threshold that is reached adds its affix, not just the highest: with thresholds 2
        // and 4, four pieces give both affixes and three give the first. The shorter of the two
        // lists sets the end, so a threshold without an affix is ignored.
        for (int32_t i = 0; i < std::min(suit->SuitActivationNum.Count(), suit->AffixesID.Count()); i++)
            if (count >= suit->SuitActivationNum[i]) affixeList.push_back(suit->AffixesID[i]);
    }
    for (const EquipmentProto& equip : equips) {
        // The slot's level is looked up by the part where the piece is worn, so a weaker piece
        // benefits from the level already reached there.
        const int32_t level = std::max(equip.StrengthenLv, currentEquipStrengthenLv.GetOr(equip.Part));
        // Only the basic attribute grows with the level; the others use their stored values. The
        // calculation finds the piece's first basic attribute by itself, so a piece is expected to
        // have no more than one.
        for (const EquipAttribute& attribute : equip.Attributes)
            effects.push_back(Adding(
                static_cast<Attribute>(attribute.Type),
                attribute.IsBasic ? CalculateStrengthenBaseAttributeDataByLevel(equip, level) : Stored(attribute)));
    }
}

// Also returns nullopt if the tables have no row for the piece's level or for the attribute. The
// caller then keeps the stored value.
std::optional<FP> HeroExternelSystemCalc::GetBasicAttributeGrowth(const EquipmentProto& equipData,
                                                                  const EquipAttribute& basic, int32_t level) {
    const Maybe<const EquipLvDataDefine> levels = ConfigData().GetEquipLvDataByLv(equipData.Level);
    const Maybe<const EquipAttrAddValDefine> growth =
        ConfigData().GetEquipAttrAddValByAttribute(static_cast<Attribute>(basic.Type));
    if (!levels || !growth) return std::nullopt;
    // Must come before the comparison: a piece at level 20 with a maximum of 20 that is asked for
    // level 25 ends up at 20 and has no growth.
    level = std::min(level, levels->StrengthenLvMax);
    if (level == equipData.StrengthenLv) return std::nullopt;

    // The bonus at a strengthen level is the product of a value for the attribute and a
    // coefficient for the piece's level. An unstrengthened piece has none, and the tables aren't
    // asked for step 0.
    const auto bonusAt = [&](int32_t strengthenLv) -> FP {
        if (strengthenLv <= 0) return 0;
        return FP(growth->MainInitialStrengthen.ForStep(strengthenLv)) *
               FP(levels->MainInitialStrengthenCoeff.ForStep(strengthenLv));
    };
    // The stored value already includes the bonus of the piece's own level, so only the difference
    // is returned. With an initial value of 100, a curve value of 1.5 and bonuses of 0.2 and 0.5,
    // the growth is 100 * 1.5 * (0.5 - 0.2) = 45.
    return FP(growth->MainInitial) * FP(levels->GrowingCurve.Get(growth->MainInitialGrowingID)) *
           (bonusAt(level) - bonusAt(equipData.StrengthenLv));
}

FP HeroExternelSystemCalc::CalculateStrengthenBaseAttributeDataByLevel(const EquipmentProto& equipData, int32_t level) {
    const auto basic = std::ranges::find(equipData.Attributes, true, &EquipAttribute::IsBasic);
    // GetEquipAdditions doesn't meet this case, as it calls only for pieces where it has just
    // found a basic attribute.
    if (basic == equipData.Attributes.end()) return -1;
    const std::optional<FP> growth = GetBasicAttributeGrowth(equipData, *basic, level);
    // Growth is added to the exact raw value; only an unchanged value is rounded to single
    // precision.
    return growth ? FP::FromRaw(basic->FpRawValue) + *growth : Stored(*basic);
}

// All owned skins that the hero can use count, not just one that is worn. Going through the hero's
// list ignores skins of other heroes and gives the affixes in table order.
void HeroExternelSystemCalc::GetSkinAdditions(std::span<const int32_t> ownSkins, int32_t heroID,
                                              std::vector<int32_t>& affixeList) {
    const Maybe<const HeroDefine> hero = ConfigData().GetHeroByID(heroID);
    if (!hero) return;
    for (const int32_t skinID : hero->CanUseSkin)
        if (std::ranges::find(ownSkins, skinID) != ownSkins.end())
            if (const Maybe<const HeroSkinDefine> skin = ConfigData().GetHeroSkinByID(skinID))
                Append(affixeList, skin->AffixesID);
}

// Adds only the affixes of the trial; an unknown id adds nothing.
void HeroExternelSystemCalc::GetTrialHeroAdditions(int32_t trialHeroID, std::vector<int32_t>& affixeList) {
    if (const Maybe<const HeroTrialDefine> trial = ConfigData().GetHeroTrialByID(trialHeroID))
        Append(affixeList, trial->AffixesID);
}

// The player's global talents come after those of the heroes and are added without checking
// AllHeroEffect.
void HeroExternelSystemCalc::GetTalentAdditions(const RGPlayer& player, std::span<const Ref<HeroProto>> heros,
                                                const HeroProto& currentHero, std::vector<int32_t>& affixeList) {
    const auto find = [](int32_t id) { return ConfigData().GetTalentByID(id); };
    AddOfHeros(heros, currentHero, &HeroProto::TalentID, find, affixeList);
    for (const int32_t id : player.GlobalTalent)
        if (const Maybe<const TalentDefine> talent = find(id)) affixeList.push_back(talent->AffixesID);
}

// Follows the same rules as the heroes' talents, but has no global entries.
void HeroExternelSystemCalc::GetAwakenAdditions(std::span<const Ref<HeroProto>> heros, const HeroProto& currentHero,
                                                std::vector<int32_t>& affixeList) {
    AddOfHeros(
        heros, currentHero, &HeroProto::AwakenID, [](int32_t id) { return ConfigData().GetHeroAwakenByID(id); },
        affixeList);
}

} // namespace battle
