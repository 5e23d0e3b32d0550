/*
 * Computes the attributes, affixes and level caps of weapons from config rows, and filters lists
 * of items. Attributes start in GetWeaponAttrs, are turned into effects by WeaponData, and return
 * to GetWeaponPropertyEffects, which appends the effects of the affixes. The functions keep no
 * state of their own; the default character level and the marks come from controllers. Rows that
 * can't be found mostly lead to an empty list or 0 instead of a failure.
 */
#include "client/features/heroes/weapons/WeaponHelper.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/heroes/attributes/AttributeUtility.h"
#include "client/features/heroes/weapons/WeaponController.h"
#include "client/features/progress/character/CharacterController.h"
#include "config/AscendLadder.h"
#include "config/AttributeColumns.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "config/records/WeaponAscendDefine.h"
#include "config/records/WeaponBaseDefine.h"
#include "config/records/WeaponDefine.h"
#include "config/records/WeaponGrowDefine.h"
#include "framework/localization/LocalizationManager.h"

#include <ranges>

namespace client {

using battle::ConfigData;
using battle::PropertyEffect;

std::vector<PropertyEffect> WeaponHelper::GetWeaponPropertyEffects(const WeaponData* weapon) {
    return weapon ? GetWeaponPropertyEffects(weapon, weapon->StrengthenLevel, weapon->AscendID)
                  : std::vector<PropertyEffect>();
}

// The given level and rank are used throughout in place of the weapon's own, so the result can
// describe a step it hasn't reached, including the affixes which that rank would open.
std::vector<PropertyEffect> WeaponHelper::GetWeaponPropertyEffects(const WeaponData* weapon, int32_t strengthenLv,
                                                                   int32_t rank) {
    if (!weapon) return {};
    std::vector<PropertyEffect> effects = weapon->GetWeaponPropertyEffectsByLevelAndRank(strengthenLv, rank);
    const std::vector<PropertyEffect> ofAffixes =
        AttributeUtility::GetPropertyEffectsByAffixIDList(GetFullAffixesID(weapon, rank));
    effects.insert(effects.end(), ofAffixes.begin(), ofAffixes.end());
    return effects;
}

std::vector<int32_t> WeaponHelper::GetFullAffixesID(const WeaponData* weapon) {
    return GetFullAffixesID(weapon, weapon ? weapon->AscendID : 0);
}

// The basic affixes don't depend on the rank; the active ones are chosen by it. An id found in
// both lists is kept twice.
std::vector<int32_t> WeaponHelper::GetFullAffixesID(const WeaponData* weapon, int32_t rank) {
    if (!weapon) return {};
    std::vector<int32_t> ids = weapon->BasicAffixesID();
    for (const int32_t id : weapon->ActiveAffixesIDsAt(rank)) ids.push_back(id);
    return ids;
}

std::vector<int32_t> WeaponHelper::GetActiveWeaponAffixesID(const WeaponData* weapon) {
    return weapon ? weapon->ActiveAffixesIDs() : std::vector<int32_t>();
}

bool WeaponHelper::HasStrongRedDot(const Weapon* weapon) {
    return weapon && WeaponController::Instance().HasStrongRedDot(*weapon);
}

bool WeaponHelper::IsNewWeaponType(const Weapon* weapon) {
    return weapon && WeaponController::Instance().IsNewWeaponType(*weapon);
}

// With WeaponLvParamB 10, WeaponLvParamA 2 and character level 30 the formula gives 70; a growth
// table of 60 rows lowers that to 60. The row count serves as the highest level, so levels must
// run from 1 without gaps. The product is taken in 64 bits, so it can't overflow before the
// minimum is applied.
int32_t WeaponHelper::MaxStrengthenLevel(int32_t characterLv) {
    if (characterLv == 0) characterLv = CharacterController::Instance().CharacterLv();
    const auto global = config::Global::Define();
    const int64_t cap = global->WeaponLvParamB + int64_t{characterLv} * global->WeaponLvParamA;
    return static_cast<int32_t>(std::min<int64_t>(cap, ConfigData().WeaponGrow.Count()));
}

std::vector<WeaponAttr> WeaponHelper::GetWeaponAttrs(int32_t weaponID, int32_t enhanceLv, int32_t ascendID) {
    const auto weapon = ConfigData().GetWeaponByID(weaponID);
    const auto grow = ConfigData().GetWeaponGrowByLevel(enhanceLv);
    const auto ascend = ConfigData().GetWeaponAscendByID(ascendID);
    // All three rows are needed. If one is missing, a warning is logged and the weapon counts as
    // having no attributes.
    if (!weapon || !grow || !ascend) {
        GAME_WARNING("读取配置出错，WeaponID:{0},WeaponGrow:{1},WeaponAscend:{2}", weaponID, enhanceLv, ascendID);
        return {};
    }
    std::vector<WeaponAttr> attrs;
    for (const config::Attribute attribute : config::AttributeColumnsOf<config::WeaponDefine>().Attributes()) {
        const float factor = *config::AttributeOf(*weapon, attribute);
        // Written as a negation so that a NaN factor is skipped too, along with zero and negative
        // ones.
        if (!(factor > 0)) continue;
        float value = config::AttributeOf(*grow, attribute).value_or(0);
        const auto mul = config::AttributeOf(*ascend, attribute, config::AttributePrefix::Mul);
        const auto add = config::AttributeOf(*ascend, attribute, config::AttributePrefix::Add);
        // The ascension counts only if its row has both columns. With factor 1.5, growth 100, Add
        // 50 and Mul 2 the result is 1.5 * (50 + 2 * 100) = 375; without one of the columns it is
        // 1.5 * 100 = 150.
        if (mul && add) value = *add + *mul * value;
        attrs.push_back({attribute, factor * value});
    }
    return attrs;
}

int32_t WeaponHelper::GetMinAscendLevelAtAscendQuality(config::Quality quality) {
    const auto first = config::AscendLadder(ConfigData().WeaponAscend).FirstOf(quality);
    return first ? first->Level : 0;
}

// RequestResetQuality uses this row as the step to which a weapon falls back.
int32_t WeaponHelper::GetMinAscendIDAtAscendQuality(config::Quality quality) {
    const auto first = config::AscendLadder(ConfigData().WeaponAscend).FirstOf(quality);
    return first ? first->ID : 0;
}

// The pointers refer to the rows of the config table, not to copies, so they must not outlive it.
std::vector<const config::WeaponDefine*> WeaponHelper::GetWeaponDefinesByType(config::WeaponType type) {
    std::vector<const config::WeaponDefine*> rows;
    for (const config::WeaponDefine& row : ConfigData().Weapon)
        if (row.WeaponType == type) rows.push_back(&row);
    return rows;
}

// Splits each WeaponModel at '|', so "a|b" gives two entries. An empty field still gives one empty
// entry, a trailing '|' adds another, and duplicates are kept.
std::vector<std::string> WeaponHelper::GetWeaponModelsByType(config::WeaponType type) {
    std::vector<std::string> models;
    for (const config::WeaponDefine* row : GetWeaponDefinesByType(type)) {
        models.emplace_back();
        for (const char c : std::string_view(row->WeaponModel)) {
            if (c == '|')
                models.emplace_back();
            else
                models.back() += c;
        }
    }
    return models;
}

std::vector<int32_t> WeaponHelper::GetWeaponBasicAffixesIDByWeaponID(int32_t weaponID) {
    const auto row = ConfigData().GetWeaponByID(weaponID);
    if (!row) return {};
    return {row->BasicsAffixesID.begin(), row->BasicsAffixesID.end()};
}

std::vector<int32_t> WeaponHelper::GetWeaponBasicAffixesIDByWeaponBaseID(int32_t weaponBaseID) {
    const auto row = ConfigData().GetWeaponBaseByID(weaponBaseID);
    return row ? GetWeaponBasicAffixesIDByWeaponID(row->WeaponID) : std::vector<int32_t>();
}

// A case-sensitive search anywhere in the name: "CritRate" matches, "critrate" doesn't.
bool WeaponHelper::IsScaleOrRate(std::string_view attributeName) {
    return attributeName.find("Scale") != attributeName.npos || attributeName.find("Rate") != attributeName.npos;
}

config::Attribute WeaponHelper::GetAttributeEnum(std::string_view name) {
    return ParseEnum<config::Attribute>(name).value_or(config::Attribute::MaxHP);
}

StuffData::Stuffs& WeaponHelper::GetExcludedStuffs(StuffData::Stuffs& stuffs, const StuffData::Stuffs& exclusions) {
    // The type is part of the key, so a weapon's unique id can't be confused with an equal fodder
    // id. The item id is widened to 64 bits so that both branches have one type.
    const auto keyOf = [](const StuffData& stuff) {
        return std::pair(stuff.Type, stuff.Type == config::GoodsType::Weapon ? stuff.UID : int64_t{stuff.ID});
    };
    std::multiset<std::pair<config::GoodsType, int64_t>> excluded;
    for (const Ref<StuffData>& stuff : exclusions)
        if (stuff->Type == config::GoodsType::Weapon || stuff->Type == config::GoodsType::Fodder)
            excluded.insert(keyOf(*stuff));
    // extract() takes out a single matching key, so each exclusion removes at most one entry: with
    // two entries of fodder 7 and one exclusion of it, the first goes and the second stays. Num
    // isn't compared. The set is captured by reference because the algorithm may copy the
    // predicate, and the copies must share what has been used up.
    std::erase_if(stuffs, [&](const Ref<StuffData>& stuff) { return !excluded.extract(keyOf(*stuff)).empty(); });
    return stuffs;
}

// Takes the exclusions by value, so filtering them leaves the caller's list unchanged.
StuffData::Stuffs& WeaponHelper::GetExcludedWeapons(StuffData::Stuffs& stuffs, StuffData::Stuffs exclusions) {
    std::erase_if(exclusions, [](const Ref<StuffData>& stuff) { return stuff->Type != config::GoodsType::Weapon; });
    return GetExcludedStuffs(stuffs, exclusions);
}

// Slot 2 and type 3 use texts 12 and 23. Slots must stay below 10, or their text ids would run
// into those of the types.
std::string WeaponUtil::GetWeaponTypeSlotDesc(int32_t slot, int32_t weaponType) {
    constexpr int32_t PatternText = 1112;
    constexpr int32_t FirstSlotText = 10;
    constexpr int32_t FirstTypeText = 20;
    return LocalizedFormatStr(PatternText, LocalizedStr(FirstSlotText + slot),
                              LocalizedStr(FirstTypeText + weaponType));
}

} // namespace client
