// The properties of creatures: base values and changes.
#include "battle/combat/BattleNumbericAddition.h"
#include "battle/combat/CalculationUtility.h"
#include "battle/combat/CreatureProperties.h"
#include "battle/combat/HeroExternelSystemCalc.h"
#include "battle/config/ConfigData.h"
#include "battle/config/PropertyEffect.h"
#include "battle/creatures/BattleCreature.h"
#include "battle/rundata/RGPlayer.h"
#include "config/records/HeroDefine.h"
#include "config/records/HeroGrowDefine.h"
#include "config/records/MonsterGrowDefine.h"

#include <bitset>

namespace battle {

namespace {

using AttributeSet = std::bitset<GeneralProperty::AttributeCount>;

// Sets the level on the object itself and hands the same reference back, so each factory below can
// build, level and return in one expression.
Ref<GeneralProperty> AtLevel(Ref<GeneralProperty> property, int32_t level) {
    property->SetLevel(level);
    return property;
}

} // namespace

// Each touched attribute is computed from its value in `prop`, not from a partly changed `gProp`.
// The effects are first gathered per attribute and applied once at the end, so an effect on one
// attribute doesn't feed into the result of another.
void CalculationUtility::ComputePropertyChanges(const GeneralProperty& prop, std::span<const PropertyEffect> changes,
                                                GeneralProperty& gProp) {
    gProp.SetRealMaxHP(prop.RealMaxHP());
    gProp.SetLevel(prop.Level());
    gProp.SetCurHP(prop.CurHP());
    prop.CopyTo(gProp);
    // Without changes the target is already finished as a copy of the base.
    if (changes.empty()) return;

    std::array<BattleNumbericAddition, GeneralProperty::AttributeCount> additions;
    AttributeSet inUse;
    for (const PropertyEffect& effect : changes) {
        if (!GeneralProperty::HasPlaceFor(effect.Type)) continue;
        const auto attribute = static_cast<size_t>(effect.Type);
        // The cast turns a negative number into a huge one, so this single comparison rejects both
        // ends of the range before it is used as an index.
        if (attribute >= additions.size()) continue; // tables may contain any number
        inUse.set(attribute);
        // Several effects on one attribute collect in the same addition; `Pos` selects which part
        // of it receives the parameter.
        additions[attribute].Correct(CorrectionOf(effect.Pos), effect.FormulaParam);
    }
    // Attributes that no effect touched are skipped and keep the value copied from `prop`. The
    // writes follow the attribute numbers, not the order of the effects.
    for (size_t i = 0; i < additions.size(); i++)
        if (inUse.test(i)) gProp.Set(static_cast<int32_t>(i), additions[i].Apply(prop.Attributes()[i]));
}

// A trial ID of 0, or one without a row, leads to the ordinary hero. With a trial row the result
// is built from the role and the trial alone: neither `heroID` nor the growth table is used, and
// `playerLevel` only sets the level.
Ref<GeneralProperty> CalculationUtility::CreatePlayerProperty(int32_t heroID, int32_t trialID, int32_t roleID,
                                                              int32_t playerLevel) {
    const auto& tables = ConfigData();
    const Maybe<const RoleDefine> role = tables.GetRoleByID(roleID);
    if (trialID != 0)
        if (const Maybe<const HeroTrialDefine> trial = tables.GetHeroTrialByID(trialID))
            return AtLevel(Make<TrailHeroProperty>(role, trial), playerLevel);
    // Growth is looked up by level, so a hero at level 30 uses the row for 30. There is no
    // substitute row here, unlike for monsters.
    const Maybe<const HeroGrowDefine> growth = tables.GetHeroGrowByLevel(playerLevel);
    return AtLevel(Make<PlayerProperty>(tables.GetHeroByID(heroID), role, growth), playerLevel);
}

Ref<GeneralProperty> CalculationUtility::CreateNPCProperty(const RoleDefine* monsterDef,
                                                           const AttributeRecord& floorDefine, int32_t level) {
    Maybe<const MonsterGrowDefine> growth = ConfigData().GetMonsterGrowByLevel(level);
    // A level without a row uses the first growth row, while the property still gets the level
    // that was asked for. Growth stays null only if the whole table is empty.
    if (!growth && !ConfigData().MonsterGrow.empty()) growth = &ConfigData().MonsterGrow[0];
    return AtLevel(Make<NPCProperty>(monsterDef, growth, floorDefine), level);
}

// Starts from the summoner's changed properties for the given slot, so buffs and effects that
// count for that slot carry over to the token. The summoner is dereferenced and must not be null.
Ref<GeneralProperty> CalculationUtility::CreateTokenProperty(const RoleDefine* monsterDef, int32_t level,
                                                             const BattleCreature* sommoner,
                                                             SkillSlot sommonerPropSlot) {
    return AtLevel(Make<TokenProperty>(monsterDef, sommoner->AffectedProperty(sommonerPropSlot)), level);
}

// Unlike a token, a retinue takes the summoner's properties without naming a slot. Here too the
// summoner must not be null.
Ref<GeneralProperty> CalculationUtility::CreateRetinueProperty(const RetinueProto* retinueProto,
                                                               const std::vector<Ref<RetinueProto>>& helpRetinues,
                                                               const RoleDefine* monsterDef, int32_t level,
                                                               const BattleCreature* sommoner) {
    return AtLevel(Make<RetinueProperty>(retinueProto, helpRetinues, monsterDef, sommoner->AffectedProperty()), level);
}

// Returns only the base properties; the bonuses come back separately in `additions` and `affixes`
// and are not applied here. Both lists are emptied first, so they are empty when the hero is
// unknown and null is returned.
Ref<GeneralProperty> CalculationUtility::GenInitProperty(const RGPlayer& client, std::vector<PropertyEffect>& additions,
                                                         std::vector<int32_t>& affixes) {
    additions.clear();
    affixes.clear();
    const Maybe<const HeroDefine> heroDef = ConfigData().GetHeroByID(client.HeroID);
    if (!heroDef) return nullptr;
    // This assignment replaces the whole list, so it has to come before the calls below, which are
    // handed the same list to extend.
    additions = client.CommonExternalPropertyAdditions;

    using Calc = HeroExternelSystemCalc;
    // The current hero is dereferenced without a test, so it must be set whenever `HeroID` has a
    // row.
    const HeroProto& hero = *client.CurrentHero;
    if (const Maybe<const WeaponProto> weapon = hero.GetWeaponProto(hero.EquipedMainWeaponID))
        Calc::GetWeaponAdditions(client.GetCurrentHeroWeaponStrengthenLv(), *weapon, &additions, nullptr);
    // Only the amulet's affixes are added here; those of other stones belong to their skills.
    if (const Maybe<const StoneProto> smash = hero.GetSmashStoneProto(hero.EquipedSmashStoneID))
        Calc::GetStoneAdditions(client.GetCurrentHeroSmashStoneStrengthenLv(), *smash, &additions, nullptr);
    if (const Maybe<const StoneProto> special = hero.GetSpecialStoneProto(hero.EquipedSpecialStoneID))
        Calc::GetStoneAdditions(client.GetCurrentHeroSpecialStoneStrengthenLv(), *special, &additions, nullptr);
    if (const Maybe<const StoneProto> amulet = hero.GetAmuletProto(hero.EquipedAmuletStoneID))
        Calc::GetStoneAdditions(client.GetCurrentHeroAmuletStoneStrengthenLv(), *amulet, &additions, &affixes);
    Calc::GetEquipAdditions(client.GetCurrentHeroEquipStrengthenLv(), hero.Equips, additions, affixes);
    // Skins, the trial, talents and awakening are given only the affix list; none of them can
    // change `additions`.
    Calc::GetSkinAdditions(client.OwnSkins, hero.HeroID, affixes);
    Calc::GetTrialHeroAdditions(hero.HeroTrialID, affixes);
    Calc::GetTalentAdditions(client, client.Heros, hero, affixes);
    Calc::GetAwakenAdditions(client.Heros, hero, affixes);
    return CreatePlayerProperty(hero.HeroID, hero.HeroTrialID, heroDef->RoleID, hero.Level);
}

} // namespace battle
