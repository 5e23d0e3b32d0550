/*
 * Gathers the effects of a hero's gear, talents, stones and retinues, applies them to the hero's
 * own values and lists the result. Effects are collected first as one flat list, then
 * ListWithEffects runs them through the battle formula and pairs the values before and after. The
 * hero totals, the retinue's inheritance, the rating and the single-attribute getters all build on
 * that step. The text functions at the end need no hero and work on plain numbers through
 * AttributeDisplay.
 */
#include "client/features/heroes/attributes/AttributeUtility.h"

#include "base/Logger.h"
#include "battle/combat/CalculationUtility.h"
#include "battle/combat/GeneralProperty.h"
#include "client/features/heroes/attributes/AttributeDisplay.h"
#include "client/features/heroes/equipment/EquipStrengthenRules.h"
#include "client/features/heroes/equipment/EquipmentController.h"
#include "client/features/heroes/retinues/RetinueController.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroDataHelper.h"
#include "client/features/heroes/stones/SkillStone.h"
#include "client/features/heroes/stones/SkillStoneHelper.h"
#include "client/features/heroes/talents/PublicTalentController.h"
#include "client/features/heroes/talents/TalentController.h"
#include "client/features/heroes/weapons/Weapon.h"
#include "client/features/heroes/weapons/WeaponHelper.h"
#include "config/DataTableManager.h"
#include "config/GameDefEnumExtension.h"
#include "config/records/AffixesDefine.h"
#include "config/records/AttributeDefaultValueDefine.h"
#include "config/records/EquipSuitDefine.h"
#include "config/records/HeroDefine.h"
#include "framework/localization/LocalizationManager.h"

#include <algorithm>

namespace client {

using config::Attribute;
using Effects = AttributeUtility::Effects;
using Properties = AttributeUtility::Properties;

namespace {

void AppendEffects(Effects& effects, const Effects& more) {
    effects.insert(effects.end(), more.begin(), more.end());
}

// Adds one effect for each attribute of each affix. Unknown IDs and affixes bound to a skill's
// attribute are passed over, and an ID that occurs twice counts twice.
void AppendAffixes(Effects& effects, std::span<const int32_t> affixIDs) {
    const auto tables = config::DataTableManager::Instance().ConfigData();
    for (const int32_t id : affixIDs) {
        const auto affix = tables->GetAffixesByID(id);
        if (!affix || !affix->BindSkillAttribute.empty()) continue;
        // The three lists are read in parallel, so the shortest one sets the limit: with lengths
        // 3, 3 and 2 the affix gives two effects.
        const int32_t count =
            std::min({affix->Attribute.Count(), affix->Correction.Count(), affix->CorrectionValue.Count()});
        if (count < affix->Attribute.Count()) GAME_ERROR("The attribute lists of affix {0} differ in length", id);
        for (int32_t i = 0; i < count; i++)
            effects.push_back({affix->Attribute[i], static_cast<battle::BuffPropertyFormulaPos>(affix->Correction[i]),
                               FP(affix->CorrectionValue[i])});
    }
}

// Shared by both equipment overloads, which differ only in valueOf, the number taken for an
// attribute of a piece. Empty slots in the span may be null and are skipped.
template <class ValueOf>
Effects EffectsOfPieces(AttributeUtility::Pieces pieces, ValueOf valueOf) {
    Effects effects;
    OrderedMap<int32_t, int32_t> suitCounts;
    for (const Ref<EquipData>& piece : pieces) {
        if (!piece) continue;
        // Suit 0 means that the piece belongs to no suit.
        if (piece->SuitID != 0) suitCounts[piece->SuitID]++;
        for (const EquipValueAttribute& attribute : piece->ValueAttributeList)
            effects.push_back({attribute.Type, static_cast<battle::BuffPropertyFormulaPos>(attribute.Correction()),
                               FP(valueOf(*piece, attribute))});
    }
    // Has to wait until the loop is done, because a suit's affixes depend on how many of its
    // pieces are present.
    for (const auto& [suitID, count] : suitCounts) AppendAffixes(effects, EquipSuit(suitID, count).ActivatedAffixes());
    return effects;
}

// The hero's values from role and level alone, with no effects applied. The hero must have a
// configuration row, as its RoleID is read without a test.
Ref<battle::GeneralProperty> OwnPropertyOf(const HeroData& hero) {
    return battle::CalculationUtility::CreatePlayerProperty(hero.ID, 0, hero.HeroCfg()->RoleID, hero.Level);
}

// Applies the effects to a fresh property object, so `before` can still supply DefaultValue. The
// list follows the order of the table's rows, with an entry even for attributes that no effect
// touches.
Properties ListWithEffects(const battle::GeneralProperty& before, const Effects& effects) {
    const auto after = Make<battle::GeneralProperty>();
    battle::CalculationUtility::ComputePropertyChanges(before, effects, *after);
    Properties properties;
    for (const auto& row : config::DataTableManager::Instance().ConfigData()->AttributeDefaultValue)
        properties.push_back({row.Type, after->Get(row.Type).ToFloat(), before.Get(row.Type).ToFloat()});
    return properties;
}

std::optional<PlayerPropertyData> EntryOf(const Properties& properties, Attribute attribute) {
    const auto found = std::ranges::find(properties, attribute, &PlayerPropertyData::Type);
    return found == properties.end() ? std::nullopt : std::optional(*found);
}

// The entry of the attribute that scales this one.
std::optional<PlayerPropertyData> ScaleOf(const Properties& properties, Attribute attribute) {
    // Only these three have a scale attribute. Callers take an empty result as "leave the value
    // alone".
    switch (attribute) {
    case Attribute::Attack: return EntryOf(properties, Attribute::AttackScale);
    case Attribute::Armor: return EntryOf(properties, Attribute::ArmorScale);
    case Attribute::MaxHP: return EntryOf(properties, Attribute::MaxHPScale);
    default: return std::nullopt;
    }
}

// Without such a hero the list is empty and the result is an entry of the right type with both
// values 0. Otherwise an attack of 1000 with an attack scale of 1.2 gives a Value of 1200.
PlayerPropertyData ScaledAttributeOf(int32_t heroID, Attribute attribute) {
    const Properties properties = AttributeUtility::GetPropertiesFromAll(heroID);
    PlayerPropertyData entry = EntryOf(properties, attribute).value_or(PlayerPropertyData{attribute});
    if (const auto scale = ScaleOf(properties, attribute)) entry.Value *= scale->Value;
    return entry;
}

} // namespace

// --- effects

Effects AttributeUtility::GetPropertyEffectsByAffixIDList(std::span<const int32_t> affixIDs) {
    Effects effects;
    AppendAffixes(effects, affixIDs);
    return effects;
}

Effects AttributeUtility::GetRetinuePropertyEffectsByAffixIDList() {
    Effects effects;
    // Uses the affixes that a retinue gives to the fighting retinue. Those it gives to the hero
    // are added in GetAllPropertyEffectsFromOutsideCultivate.
    for (const Ref<RetinueData>& retinue : RetinueController::Instance().ActiveRetinue())
        if (retinue) AppendAffixes(effects, retinue->ActiveToFightRetinueAffixesID());
    return effects;
}

Effects AttributeUtility::GetEquipPropertyEffectsFromEquipment(Pieces equipment) {
    return EffectsOfPieces(equipment,
                           [](const EquipData&, const EquipValueAttribute& attribute) { return attribute.Value(); });
}

Effects AttributeUtility::GetEquipPropertyEffectsFromEquipment(Pieces equipment, Pieces fightHeroEquipment) {
    return EffectsOfPieces(equipment, [&](const EquipData& piece, const EquipValueAttribute& attribute) {
        // Only basic attributes follow the strengthen level here; the others keep the piece's own
        // value.
        if (!attribute.IsBasic) return attribute.Value();
        const auto other = std::ranges::find_if(
            fightHeroEquipment, [&](const Ref<EquipData>& worn) { return worn && worn->PartType == piece.PartType; });
        const int32_t otherLevel = other == fightHeroEquipment.end() ? 0 : (*other)->StrengthenLv;
        // A piece at level 3 is valued at level 5 if the fighting hero wears a level 5 piece of
        // the same part type. With nothing worn there the other level counts as 0, so the piece
        // keeps its own level 3.
        return EquipStrengthenRules::BasicAttributeAtLevel(piece, std::max(piece.StrengthenLv, otherLevel));
    });
}

// Puts the effects of each source one after another, without merging: the same attribute and
// position can occur many times. An unknown hero gives an empty list. A new source of attributes
// that should reach hero totals, rating and retinue inheritance belongs here, since those start
// from this list.
Effects AttributeUtility::GetAllPropertyEffectsFromOutsideCultivate(int32_t heroID) {
    const HeroController& heroes = HeroController::Instance();
    const Maybe<HeroData> hero = heroes.GetHeroData(heroID);
    if (!hero) return {};

    Effects effects = EquipmentController::Instance().GetEquipPropertyEffectsFromEquips(heroID);
    AppendAffixes(effects, HeroDataHelper::GetAffixesIDFromTalent(hero));
    // Other heroes' talents can affect this hero too. The hero's own were added just above, so
    // they are excluded here and not counted twice; the awakening affixes below are handled in the
    // same way.
    AppendAffixes(effects, TalentController::GetAllHeroAffectTalentAffixExcludeHeroID(heroID));
    AppendAffixes(effects, PublicTalentController::Instance().GetAffixesIDFromTalent());
    AppendAffixes(effects, HeroDataHelper::GetAffixesIDFromAwaken(hero));
    AppendAffixes(effects, heroes.GetAllHeroAffectAwakenAffixExcludeHeroID(heroID));
    if (const Ref<Weapon> weapon = hero->CurEquippedWeapon())
        AppendEffects(effects, WeaponHelper::GetWeaponPropertyEffects(weapon.Get()));
    AppendEffects(effects, heroes.GetAllActiveHeroSkinProperty(heroID));
    for (const config::SkillStoneType slot : HeroData::StoneSlots) {
        const Maybe<SkillStone> stone = hero->GetEquippedSkillStoneByType(slot);
        // A stone counts only while its slot is open, even if one is still equipped there.
        if (stone && heroes.IsStoneSlotOpen(*hero, slot))
            AppendEffects(effects, SkillStoneHelper::GetAllPropertyEffects(stone));
    }
    for (const Ref<RetinueData>& retinue : RetinueController::Instance().ActiveRetinue())
        if (retinue) AppendAffixes(effects, retinue->ActiveToHeroAffixesID());
    return effects;
}

// The position is part of the key because it decides where a number enters the formula, so amounts
// at different positions must not be summed. Attack 10, armour 5 and attack 20, all at the same
// position, become attack 30 and armour 5.
void AttributeUtility::AssemblePropertyEffects(Effects& effects) {
    Effects merged;
    for (const battle::PropertyEffect& effect : effects) {
        const auto kept = std::ranges::find_if(merged, [&](const battle::PropertyEffect& one) {
            return one.Type == effect.Type && one.Pos == effect.Pos;
        });
        if (kept == merged.end())
            merged.push_back(effect);
        else
            kept->FormulaParam += effect.FormulaParam;
    }
    effects = std::move(merged);
}

// --- attributes

Properties AttributeUtility::GetAllPropertyDataEffectFromExternal(const HeroData* hero,
                                                                  const Effects& externalPropertyAdditions) {
    return hero ? ListWithEffects(*OwnPropertyOf(*hero), externalPropertyAdditions) : Properties();
}

// Works in two steps: the fighting hero's full values are computed first and become the base, then
// the given affix effects are applied on top. Each resulting Value is multiplied by the retinue's
// inheritance rate, while DefaultValue stays the hero's unscaled total. With no retinue or no
// fighting hero the list is empty.
Properties AttributeUtility::GetAllPropertyDataEffectFromExternal(const RetinueBase* retinueData,
                                                                  const Effects& affixesPropertyAdditions) {
    const Maybe<HeroData> hero = HeroController::Instance().GetFightHeroData();
    if (!retinueData || !hero) return {};
    const auto heroTotal = Make<battle::GeneralProperty>();
    battle::CalculationUtility::ComputePropertyChanges(*OwnPropertyOf(*hero),
                                                       GetAllPropertyEffectsFromOutsideCultivate(hero->ID), *heroTotal);

    Properties properties = ListWithEffects(*heroTotal, affixesPropertyAdditions);
    const std::vector<RetinueAttr> rates = retinueData->TotalRetinueAttr();
    for (PlayerPropertyData& entry : properties) {
        const auto rate = std::ranges::find(rates, entry.Type, &RetinueAttr::AttributeType);
        // An attribute without an inheritance rate is multiplied by its table default instead: a
        // default of 0 drops it, a default of 1 passes it on whole. The row exists, as the entry
        // was made from that table.
        if (rate == rates.end()) {
            entry.Value *= entry.DefaultValueDefine()->Value;
            continue;
        }
        GAME_LOG_T("随从功能", "计算英雄属性类型:{0},值为{1},出战随从最终继承率为:{2},最终值为:{3}",
                   LocalizedStr(config::GameDefEnumExtension::Text(entry.Type)), entry.Value, rate->FightValue,
                   entry.Value * rate->FightValue);
        // Must come after the log, which prints the value before inheritance as well as the
        // product. A hero attack of 1000 at a rate of 0.3 leaves 300.
        entry.Value *= rate->FightValue;
    }
    return properties;
}

Properties AttributeUtility::GetPropertiesFromAll(int32_t heroID) {
    const HeroData* hero = HeroController::Instance().GetHeroData(heroID);
    return hero ? GetAllPropertyDataEffectFromExternal(hero, GetAllPropertyEffectsFromOutsideCultivate(heroID))
                : Properties();
}

// Attack, armour and life come back without their scale here. Use GetHeroAtk and its siblings, or
// GetValueByAttribute, for the scaled number. Each call computes the hero's whole list.
std::optional<PlayerPropertyData> AttributeUtility::GetPropertyByAttribute(int32_t heroID, Attribute attribute) {
    return EntryOf(GetPropertiesFromAll(heroID), attribute);
}

std::optional<PlayerPropertyData> AttributeUtility::GetValueByAttribute(Attribute attribute,
                                                                        const Properties& properties) {
    std::optional<PlayerPropertyData> entry = EntryOf(properties, attribute);
    const auto scale = ScaleOf(properties, attribute);
    // Both factors are taken as short decimals, so float tails do not enter the product. The
    // change is made to a copy of the entry; if the list has no scale entry, Value stays as it
    // was.
    if (entry && scale) entry->Value = static_cast<float>(AsDecimal(entry->Value) * AsDecimal(scale->Value));
    return entry;
}

PlayerPropertyData AttributeUtility::GetHeroAtk(int32_t heroID) {
    return ScaledAttributeOf(heroID, Attribute::Attack);
}

PlayerPropertyData AttributeUtility::GetHeroMaxHP(int32_t heroID) {
    return ScaledAttributeOf(heroID, Attribute::MaxHP);
}

PlayerPropertyData AttributeUtility::GetHeroArmor(int32_t heroID) {
    return ScaledAttributeOf(heroID, Attribute::Armor);
}

// Gives 0 if the hero or the attribute's entry is missing.
float AttributeUtility::GetHeroRoomGetTreat(int32_t heroID) {
    return GetPropertyByAttribute(heroID, Attribute::RoomGetTreat).value_or(PlayerPropertyData()).Value;
}

float AttributeUtility::GetHeroFightCapacity(int32_t heroID) {
    float capacity = 0;
    for (const PlayerPropertyData& entry : GetPropertiesFromAll(heroID)) {
        const auto row = entry.DefaultValueDefine();
        // Only the distance from the table default is rated: a value of 120 over a default of 100
        // with a coefficient of 2 adds 40, and a value below its default lowers the rating when
        // the coefficient is positive. The entries are the unscaled ones, with the scale
        // attributes rated as entries of their own.
        capacity += (entry.Value - row->Value) * row->RatingCoefficient;
    }
    return capacity;
}

// --- names and texts

const std::vector<Attribute>& AttributeUtility::AllAttributes() {
    // Built from the enum on the first call and shared by later ones, so the returned reference
    // stays valid.
    static const std::vector<Attribute> all = [] {
        std::vector<Attribute> attributes;
        for (const auto& member : ValuesOf<Attribute>()) attributes.push_back(static_cast<Attribute>(member.value));
        return attributes;
    }();
    return all;
}

const std::map<std::string, Attribute, std::less<>>& AttributeUtility::AllAttributeStrs() {
    static const auto byName = [] {
        std::map<std::string, Attribute, std::less<>> attributes;
        for (const Attribute attribute : AllAttributes()) attributes.emplace(EnumName(attribute), attribute);
        return attributes;
    }();
    return byName;
}

// For an inverted attribute the change is taken from the table default: with a default of 1, a
// change of -0.2 is 1 - 1 + 0.2 and shows as 0.2, or 20.0% if it is a percentage.
std::string AttributeUtility::GetPropertyShowString(Attribute attribute, float num) {
    const AttributeDisplay display(attribute);
    const float shown = display.IsInverted() ? AttributeDisplay::Invert(display.DefaultValue(), num) : num;
    return display.Text(display.Round(shown, AttributeDisplay::Cut::Thousandths));
}

std::string AttributeUtility::GetPropertyShowString(Attribute attribute, float num, float defaultNum) {
    const AttributeDisplay display(attribute);
    // Invert expects a change, so the old value is subtracted first. From 1 to 0.8 the change is
    // -0.2 and the result 0.2. For other attributes defaultNum plays no part.
    const float shown = display.IsInverted() ? AttributeDisplay::Invert(defaultNum, num - defaultNum) : num;
    return display.Text(display.Round(shown, AttributeDisplay::Cut::MixedTenths));
}

std::string AttributeUtility::GetEquipPropertyShowString(Attribute attribute, float num) {
    const AttributeDisplay display(attribute);
    // Inverting here only flips the sign, with no default involved: an equipment bonus of -0.1 is
    // shown as 0.1.
    return display.Text(display.Round(display.IsInverted() ? -num : num, AttributeDisplay::Cut::MixedTenths));
}

} // namespace client
