// The properties of creatures: their base sets, and what effects make of them.
#include "battle/combat/BattleNumbericAddition.h"
#include "battle/combat/CalculationUtility.h"
#include "battle/combat/CreatureProperties.h"
#include "battle/config/ConfigData.h"
#include "battle/config/PropertyEffect.h"
#include "battle/creatures/BattleCreature.h"
#include "battle/rundata/RetinueProto.h"
#include "config/records/HeroGrowDefine.h"
#include "config/records/MonsterGrowDefine.h"

#include <bitset>

namespace battle {

namespace {

using AttributeSet = std::bitset<GeneralProperty::AttributeCount>;

void AddTo(BattleNumbericAddition& addition, const PropertyEffect& effect) {
    switch (effect.Pos) {
    case BuffPropertyFormulaPos::BaseAdd: addition.paramO += effect.FormulaParam; break;
    case BuffPropertyFormulaPos::AdditionRate: addition.paramA += effect.FormulaParam; break;
    case BuffPropertyFormulaPos::PlusAfterMultiply: addition.paramB += effect.FormulaParam; break;
    case BuffPropertyFormulaPos::LastMultiply: addition.paramC *= effect.FormulaParam; break;
    }
}

Ref<GeneralProperty> AtLevel(Ref<GeneralProperty> property, int32_t level) {
    property->SetLevel(level);
    return property;
}

} // namespace

void CalculationUtility::ComputePropertyChanges(const GeneralProperty& prop, std::span<const PropertyEffect> changes,
                                                GeneralProperty& gProp) {
    gProp.SetRealMaxHP(prop.RealMaxHP());
    gProp.SetLevel(prop.Level());
    gProp.SetCurHP(prop.CurHP());
    prop.CopyTo(gProp);
    if (changes.empty()) return;

    std::array<BattleNumbericAddition, GeneralProperty::AttributeCount> additions; // those in use are set up
    AttributeSet inUse;
    for (const PropertyEffect& effect : changes) {
        const auto attribute = static_cast<size_t>(effect.Type);
        if (!inUse.test(attribute)) additions[attribute] = {};
        inUse.set(attribute);
        AddTo(additions[attribute], effect);
    }
    for (size_t i = 0; i < additions.size(); i++)
        if (inUse.test(i)) gProp.Set(static_cast<int32_t>(i), additions[i].Apply(prop.Attributes()[i]));
}

Ref<GeneralProperty> CalculationUtility::CreatePlayerProperty(int32_t heroID, int32_t trialID, int32_t roleID,
                                                              int32_t playerLevel) {
    const auto& tables = ConfigData();
    const Maybe<const RoleDefine> role = tables.GetRoleByID(roleID);
    if (trialID != 0)
        if (const Maybe<const HeroTrialDefine> trial = tables.GetHeroTrialByID(trialID))
            return AtLevel(Make<TrailHeroProperty>(role, trial), playerLevel);
    const Maybe<const HeroGrowDefine> growth = tables.GetHeroGrowByLevel(playerLevel);
    return AtLevel(Make<PlayerProperty>(tables.GetHeroByID(heroID), role, growth), playerLevel);
}

Ref<GeneralProperty> CalculationUtility::CreateNPCProperty(const RoleDefine* monsterDef,
                                                           const AttributeRecord& floorDefine, int32_t level) {
    Maybe<const MonsterGrowDefine> growth = ConfigData().GetMonsterGrowByLevel(level);
    if (!growth && !ConfigData().MonsterGrow.empty()) growth = &ConfigData().MonsterGrow[0];
    return AtLevel(Make<NPCProperty>(monsterDef, growth, floorDefine), level);
}

Ref<GeneralProperty> CalculationUtility::CreateTokenProperty(const RoleDefine* monsterDef, int32_t level,
                                                             const BattleCreature* sommoner,
                                                             SkillSlot sommonerPropSlot) {
    return AtLevel(Make<TokenProperty>(monsterDef, sommoner->AffectedProperty(sommonerPropSlot)), level);
}

Ref<GeneralProperty> CalculationUtility::CreateRetinueProperty(const RetinueProto* retinueProto,
                                                               const std::vector<Ref<RetinueProto>>& helpRetinues,
                                                               const RoleDefine* monsterDef, int32_t level,
                                                               const BattleCreature* sommoner) {
    return AtLevel(Make<RetinueProperty>(retinueProto, helpRetinues, monsterDef, sommoner->AffectedProperty()), level);
}

} // namespace battle
