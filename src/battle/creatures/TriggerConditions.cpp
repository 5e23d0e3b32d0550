// The conditions of triggers.
#include "battle/buffs/Buff.h"
#include "battle/combat/GeneralProperty.h"
#include "battle/config/BuffData.h"
#include "battle/creatures/BattleCreature.h"
#include "battle/creatures/BattleTrigger.h"
#include "battle/creatures/BattleTriggerContext.h"
#include "battle/rundata/SkillProto.h"
#include "battle/skills/Skill.h"
#include "battle/skills/SkillDataWrapper.h"
#include "config/enums/ConditionOperator.h"
#include "config/records/TriggerDefine.h"

#include <algorithm>

namespace battle {

namespace {

// An operator that isn't a comparison gives false.
template <class Number>
bool Compare(ConditionOperator op, Number a, Number b) {
    switch (op) {
    case ConditionOperator::Greater: return a > b;
    case ConditionOperator::Less: return a < b;
    case ConditionOperator::Equal: return a == b;
    case ConditionOperator::NotEqual: return a != b;
    case ConditionOperator::GreaterOrEqual: return a >= b;
    case ConditionOperator::LessOrEqual: return a <= b;
    default: return false;
    }
}

// Joins the result so far with the next condition. An operator other than And and Or gives false.
bool Relation(ConditionOperator op, bool a, bool b) {
    if (op == ConditionOperator::And) return a && b;
    return op == ConditionOperator::Or && (a || b);
}

// A tie isn't enough: with the values 5, 3, 5 and 1 the result is false, because the first doesn't
// exceed the third.
bool IsFirstTheLargest(const GeneralProperty& property, const TriggerCondition& condition) {
    const FP first = property.Get(condition.Attribute1);
    return first > property.Get(condition.Attribute2) && first > property.Get(condition.Attribute3) &&
           first > property.Get(condition.Attribute4);
}

// Looks only at the operator and the types of the left parameters, so it needs no context and says
// nothing about whether the objects will exist.
bool IsWellFormed(const TriggerCondition& condition) {
    using Type = BattleInputParamObjectType;
    const Type left = BattleTriggerHelper::GetParamObjectType(condition.LeftParam1);
    const Type owner = BattleTriggerHelper::GetParamObjectType(condition.LeftParam2);
    // A list can stand alone or belong to a creature that the second parameter names.
    const bool isListOfSomebody = left == Type::List && (owner == Type::None || owner == Type::Creature);
    switch (condition.Operator) {
    case ConditionOperator::Is:
    case ConditionOperator::IsNot: return left == Type::Boolean;
    case ConditionOperator::Contain: return isListOfSomebody;
    case ConditionOperator::FirstAttributeIsTheLargest:
    // These two read attributes or the trigger's own buff counts instead of the left parameters,
    // so there is nothing to check.
    case ConditionOperator::BuffTriggerCount: return true;
    case ConditionOperator::ElementTypeIs: return left == Type::Skill || left == Type::Buff;
    case ConditionOperator::Greater:
    case ConditionOperator::Less:
    case ConditionOperator::Equal:
    case ConditionOperator::NotEqual:
    case ConditionOperator::GreaterOrEqual:
    // The three accepted types match the three readings that CheckComparison tries: a number, a
    // weapon's slot and the count of a list.
    case ConditionOperator::LessOrEqual: return left == Type::RealNumber || left == Type::Weapon || isListOfSomebody;
    default: return false;
    }
}

} // namespace

bool BattleTrigger::CheckConditionsParamsValid() const {
    return std::ranges::all_of(config->Condition, IsWellFormed);
}

// Evaluates all conditions from left to right, without short-circuiting.
bool BattleTrigger::CheckConditions() const {
    // A trigger without conditions passes.
    bool result = true;
    bool isFirst = true;
    for (const TriggerCondition& condition : config->Condition) {
        const bool holds = CheckCondition(condition);
        // The first condition's relation is ignored. And doesn't bind tighter than Or: "true, Or
        // false, And false" is (true or false) and false, which gives false.
        result = isFirst ? holds : Relation(condition.RelationShipWithPrevCondition, result, holds);
        isFirst = false;
    }
    return result;
}

bool BattleTrigger::CheckCondition(const TriggerCondition& condition) const {
    switch (condition.Operator) {
    case ConditionOperator::Is:
    case ConditionOperator::IsNot: {
        bool value = false;
        // Whether the lookup succeeds isn't checked. If the value stays false, Is fails and IsNot
        // holds.
        context_->TryGetBool(condition.LeftParam1, value);
        return value == (condition.Operator == ConditionOperator::Is);
    }
    case ConditionOperator::Contain:
        // The entry to look for is in RightParam1 here, whereas CheckComparison takes it from
        // RightParam2, because it needs RightParam1 for the number to compare with.
        return context_->CountInList(condition.LeftParam1, {.ownerParam = condition.LeftParam2},
                                     condition.RightParam1.GetIntValue()) > 0;
    case ConditionOperator::FirstAttributeIsTheLargest: return IsFirstTheLargest(owner->AffectedProperty(), condition);
    case ConditionOperator::BuffTriggerCount:
        // RightParam2 selects the counter and RightParam1 is the number to exceed: with 3, the
        // condition holds from a count of 4.
        return buffAddCount_.GetOr(condition.RightParam2.GetIntValue()) > condition.RightParam1.GetIntValue();
    case ConditionOperator::ElementTypeIs: return IsElement(condition);
    default: return CheckComparison(condition);
    }
}

// The parameter is tried as a skill first. If it is one, its element decides and no buff is looked
// up; if it is neither, the result is false.
bool BattleTrigger::IsElement(const TriggerCondition& condition) const {
    const auto wanted = static_cast<ElementType>(condition.RightParam1.GetIntValue());
    if (Ref<Skill> skill; context_->TryGetSkill(condition.LeftParam1, skill))
        return skill->data->ElementType() == wanted;
    Ref<Buff> buff;
    return context_->TryGetBuff(condition.LeftParam1, buff) && buff->BuffConfig().elementType == wanted;
}

// Tries the left parameter as a number, then as a list to count, then as a weapon. The first
// reading that succeeds decides, and without one the result is false. Only the number is compared
// as a float.
bool BattleTrigger::CheckComparison(const TriggerCondition& condition) const {
    const ConditionOperator op = condition.Operator;
    float number = 0;
    if (context_->TryGetFloat(condition.LeftParam1, {.filterValue = condition.RightParam2}, number))
        return Compare(op, number, condition.RightParam1.GetFloatValue());
    const int32_t wanted = condition.RightParam1.GetIntValue();
    if (const auto count = context_->CountInList(condition.LeftParam1, {.ownerParam = condition.LeftParam2},
                                                 condition.RightParam2.GetIntValue()))
        return Compare(op, *count, wanted);
    Ref<SkillProto> weapon;
    // A weapon is compared by its slot's number, so Equal with 2 holds for the weapon in the slot
    // numbered 2.
    return context_->TryGetWeapon(condition.LeftParam1, weapon) &&
           Compare(op, static_cast<int32_t>(weapon->Slot), wanted);
}

} // namespace battle
