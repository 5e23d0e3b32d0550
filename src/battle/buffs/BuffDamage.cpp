// Periodic effects of buffs: damage, healing, and stacks that expire one by one.
#include "battle/buffs/Buff.h"
#include "battle/buffs/BuffSubSystem.h"
#include "battle/combat/CalculationUtility.h"
#include "battle/config/DisplayConfig.h"
#include "battle/creatures/BattleCreature.h"
#include "battle/creatures/BattleTriggerInput.h"
#include "battle/creatures/DamageStatistics.h"
#include "battle/rundata/SkillProto.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/IComplexShows.h"
#include "battle/shell/ShowTypes.h"
#include "battle/shell/Shows.h"
#include "battle/skills/Skill.h"
#include "battle/util/GameUtils.h"
#include "battle/util/ObjectValue.h"
#include "config/enums/TriggerOccasion.h"

#include <algorithm>

namespace battle {

// The sum of a creature's buffs in one tick.
struct BuffSubSystem::OverTime {
    FP damage;
    FP electrification;
    FP healing;
    bool isProtecting = false;
    Ref<Buff> last;                        // the last buff that had an effect
    std::vector<Ref<Buff>> skillBuffs;     // the first buff of each skill type
    std::vector<std::string_view> effects; // distinct

    void Add(Buff& buff);

private:
    void Hurt(Buff& buff, FP power);
};

void BuffSubSystem::OverTime::Add(Buff& buff) {
    const FP power = buff.owner->GetResistanceFactor(buff.DataID(), buff.data.DamageFactor());
    if (power == 0) return;
    if (power > 0)
        Hurt(buff, power);
    else
        healing += CalculationUtility::ComputeTreating(*buff.owner, -power, TreatingType::Default);
    last = &buff;
    const std::string& effect = buff.display->hitEffect;
    if (!effect.empty() && std::ranges::find(effects, effect) == effects.end()) effects.push_back(effect);
}

void BuffSubSystem::OverTime::Hurt(Buff& buff, FP power) {
    const Ref<Skill>& skill = buff.sourceSkill;
    const Ref<SkillProto> weapon = skill ? skill->GetSkillProto() : nullptr;
    const CombatComputedResult hit = CalculationUtility::ComputeDamage({.attacker = buff.source,
                                                                        .defender = buff.owner,
                                                                        .weapon = weapon,
                                                                        .skill = skill,
                                                                        .elementType = buff.BuffConfig().elementType,
                                                                        .damageFactor = power,
                                                                        .sourceType = DamageSouceType::Dot});
    damage += hit.baseDamage;
    electrification += hit.electrificationDamage;
    isProtecting |= hit.isProtectingTriggerred;
    if (!skill) return;
    const auto typeOf = [](const Ref<Buff>& one) { return one->sourceSkill->RootSkill()->Type(); };
    if (std::ranges::find(skillBuffs, skill->RootSkill()->Type(), typeOf) == skillBuffs.end())
        skillBuffs.emplace_back(&buff);
}

void BuffSubSystem::ApplyDamageOverTime() {
    if (GameEnvironment::IsInStoryState()) return;
    for (const List* buffs : Lists()) {
        OverTime sums;
        for (Buff* buff : *buffs)
            if (!buff->destroyed && !buff->owner->IsDead()) sums.Add(*buff);
        if (!sums.last) continue;
        BattleCreature* const target = sums.last->owner;
        if (sums.damage > 0) HurtOverTime(target, sums);
        if (sums.healing > 0) target->GetHeal(sums.healing, true);
        for (const std::string_view effect : sums.effects)
            Shows::GameShows()->ComplexShows()->PlayEffect(effect, (*buffs)[buffs->size() - 1], target->doll,
                                                           CharacterLocalPos::Middle, FPQuaternion::Identity,
                                                           FPVector3::One, FPVector3::Zero);
    }
}

void BuffSubSystem::HurtOverTime(BattleCreature* target, const OverTime& sums) {
    // For an immune creature, everything runs with a damage of 0.
    const bool isImmune = IsImmuneDamage(target);
    const FP damage = isImmune ? 0 : sums.damage;
    const FP electrification = isImmune ? 0 : sums.electrification;
    const Ref<ObjectValue<FP>> changeable = Make<ObjectValue<FP>>(damage);

    for (const Ref<Buff>& buff : sums.skillBuffs) {
        BattleCreature* const attacker = buff->sourceSkill->owner;
        if (!attacker->HasTrigger(TriggerOccasion::SkillProcessingHurtingTarget)) continue;
        const GeneralProperty& property = target->AffectedProperty();
        const FP most = property.RealMaxHP();
        const TriggerInput input;
        input->SetValue(TriggerInputParam::HPDeltaValue, -(damage / most));
        input->SetValue(TriggerInputParam::HPRateAfterChange, Clamp((property.CurHP() - damage) / most, 0, 1));
        input->SetValue(TriggerInputParam::Skill, buff->sourceSkill);
        input->SetValue(TriggerInputParam::Buff, buff);
        input->SetValue(TriggerInputParam::TargetCreature, target);
        input->SetValue(TriggerInputParam::DamageValue, changeable);
        input->SetValue(TriggerInputParam::IfKillTarget, damage >= target->BaseProperty()->CurHP());
        input->SetValue(TriggerInputParam::IsProtectingLineTriggerred, sums.isProtecting);
        input->SetValue(TriggerInputParam::IfDOT, true);
        input->SetValue(TriggerInputParam::IfElectricDmg, electrification > 0);
        attacker->Trigger(TriggerOccasion::SkillProcessingHurtingTarget, input, false);
    }

    const int32_t attributes =
        GameUtils::GetDamageAttributes(false, true, false, sums.isProtecting, false, electrification != 0);
    target->GetDamage(changeable->Value, electrification, target->transform->Position(), attributes, true,
                      HurtingReason(sums.last));
    if (sums.last->source->group == CharacterGroup::OwnSide) DamageStatistics::RecordDamage(damage + electrification);
}

void BuffSubSystem::UpdateDamping(FP deltaTime) {
    std::vector<Ref<Buff>> due; // collected first, because ending a buff may create new ones
    for (auto& [chrID, groups] : dampingGroups_)
        for (auto& [buffDataID, group] : groups) {
            if (group.buffs.empty()) continue;
            group.timer += deltaTime;
            if (group.timer < group.dampingInternal) continue;
            group.timer -= group.dampingInternal;
            due.push_back(group.buffs.front());
        }
    for (const Ref<Buff>& buff : due)
        if (!buff->destroyed) buff->DestroySelf(false);
}

} // namespace battle
