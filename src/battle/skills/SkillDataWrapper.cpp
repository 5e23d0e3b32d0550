/*
 * Answers questions about a skill's numbers, flags and valid targets by combining its record with
 * the alterations from its owner's affix table and its own. Most numbers pass through Corrected,
 * which keeps computed additions for reuse; flags pass through ToggleValue, where a switch
 * replaces the recorded value. ForgetOutdated guards both the kept additions and the mask of
 * affected targets, so it has to run before either is read. Without an owner, Corrected and
 * ToggleValue return the recorded value unchanged.
 */
#include "battle/skills/SkillDataWrapper.h"

#include "battle/combat/AffixeTable.h"
#include "battle/combat/AlterContext.h"
#include "battle/creatures/HumanBody.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/skills/Skill.h"
#include "battle/util/CoreExtension.h"
#include "config/enums/FieldOption.h"
#include "config/enums/FieldType.h"
#include "config/enums/OptionSwitch.h"
#include "config/enums/SkillSlot.h"

#include <algorithm>
#include <span>

namespace battle {

namespace {

// The options with which alterations can change the flags of a field. Other flags can't be changed.
template <class Flag>
struct Switch {
    Flag flag;
    FieldOption option;
};

constexpr Switch<MoveCrossType> MoveCrossSwitches[] = {
    {MoveCrossType::Creature, FieldOption::Creature},
    {MoveCrossType::Parapet, FieldOption::Parapet},
    {MoveCrossType::Wall, FieldOption::Wall},
    {MoveCrossType::Border, FieldOption::Border},
};
// Creature has no entry here, although both tables are used with the same field, S_T_MoveCross.
constexpr Switch<EffectMoveCrossType> EffectCrossSwitches[] = {
    {EffectMoveCrossType::Parapet, FieldOption::Parapet},
    {EffectMoveCrossType::Wall, FieldOption::Wall},
    {EffectMoveCrossType::Border, FieldOption::Border},
};
// OppsiteCreature, Player and MySelf have no entry, so these flags come from the record alone.
constexpr Switch<SkillAffectTarget> AffectTargetSwitches[] = {
    {SkillAffectTarget::OwnSideCreature, FieldOption::OwnSideCreature},
    {SkillAffectTarget::OppsiteSkill, FieldOption::OppsiteSkill},
    {SkillAffectTarget::OppsiteEffect, FieldOption::OppsiteEffect},
};
// Each condition that Strike::Meets handles has an entry. A new condition needs a case there and
// an entry here, or alterations can't address it by its own option. Note that ElementIs is paired
// with an option of a different name.
constexpr Switch<CritCondition> CritConditionSwitches[] = {
    {CritCondition::Always, FieldOption::Always},
    {CritCondition::BackStab, FieldOption::BackStab},
    {CritCondition::ByTheWall, FieldOption::ByTheWall},
    {CritCondition::TargetHasBuff, FieldOption::TargetHasBuff},
    {CritCondition::SelfHasBuff, FieldOption::SelfHasBuff},
    {CritCondition::LifeRateGreaterThan, FieldOption::LifeRateGreaterThan},
    {CritCondition::DistanceGreaterThan, FieldOption::DistanceGreaterThan},
    {CritCondition::SelfLifeRateLowerThan, FieldOption::SelfLifeRateLowerThan},
    {CritCondition::LifeRateLowerThan, FieldOption::LifeRateLowerThan},
    {CritCondition::TargetMonsterRank, FieldOption::TargetMonsterRank},
    {CritCondition::DistanceLessThan, FieldOption::DistanceLessThan},
    {CritCondition::OwnerDistanceGreaterThan, FieldOption::OwnerDistanceGreaterThan},
    {CritCondition::DisplacementGreaterThan, FieldOption::DisplacementGreaterThan},
    {CritCondition::SelfLifeRateGreaterThan, FieldOption::SelfLifeRateGreaterThan},
    {CritCondition::OwnerDistanceLessThan, FieldOption::OwnerDistanceLessThan},
    {CritCondition::ElementIs, FieldOption::SkillElementType},
    {CritCondition::FrontDmg, FieldOption::FrontDmg},
    {CritCondition::DisplacementLessThan, FieldOption::DisplacementLessThan},
};
constexpr Switch<MonsterRank> MonsterRankSwitches[] = {
    {MonsterRank::Minion, FieldOption::Minion}, {MonsterRank::Normal, FieldOption::Normal},
    {MonsterRank::Elite, FieldOption::Elite},   {MonsterRank::Boss, FieldOption::Boss},
    {MonsterRank::Trap, FieldOption::Trap},
};

template <class Flag, size_t N>
FieldOption OptionOf(const Switch<Flag> (&switches)[N], Flag flag) {
    // None means that the flag has no option of its own. MoveInput and ReflectOnHitWall pass the
    // same None for fields that are a single flag, so the callers for crossing and affected
    // targets test for it and keep the recorded value.
    const auto found = std::ranges::find(switches, flag, &Switch<Flag>::flag);
    return found == std::end(switches) ? FieldOption::None : found->option;
}

} // namespace

// `data` must not be null. The slot follows the root skill, so an effect launched by a roll is
// altered as part of the roll's slot. The skill's own type is used if there is no root or the root
// has no data yet.
SkillDataWrapper::SkillDataWrapper(const Skill* rootSkill, BattleCreature* owner, const SkillData* data)
    : rawData(data), owner_(owner), rootSkill_(rootSkill) {
    // Skill types and slots have the same numbers.
    const SkillType type = rootSkill && rootSkill->data ? rootSkill->data->Type() : data->type;
    // The cast relies on the equal numbering: a type numbered 3 becomes the slot numbered 3.
    bindSlot = static_cast<SkillSlot>(type);
}

void SkillDataWrapper::ComputeInitValue() {
    // Without a root skill, the four values below keep what they had.
    if (!rootSkill_) return;
    // These values are stored and don't follow later alterations unless this is called again. The
    // scan count is stored as a finished number, the others as additions without a base value. The
    // context names the owner, unlike the empty one in Corrected.
    initiativeScanCount_ =
        ComputeAdditiveValue(rawData->initiativeScanCount, FieldType::S_N_InitiativeScanCount, {.self = owner_});
    // With `onlyEffectUse`, the addition leaves out the scale of the owner's body;
    // `collectionRange_` includes it.
    collectionRangeOnlyEffect_ =
        ComputeAddition(FieldType::S_N_CollectionRange, {.self = owner_, .onlyEffectUse = true});
    collectionRange_ = ComputeAddition(FieldType::S_N_CollectionRange, {.self = owner_});
    effectDuration_ = ComputeAddition(FieldType::S_N_EffectDuration, {.self = owner_});
}

MotionBaseOn SkillDataWrapper::MotionBaseOn() const {
    // The record's setting is ignored for skills that count as moves.
    return IsMoves() ? battle::MotionBaseOn::Speed : rawData->motionBaseOn;
}
SkillMask SkillDataWrapper::Mask() const {
    // Types from Normal to Amulet each have a bit of their own, at their number minus one: number
    // 3 gives 1 << 2, which is 4. The others share the Effect mask.
    const bool hasOwn = Type() >= SkillType::Normal && Type() <= SkillType::Amulet;
    return hasOwn ? static_cast<SkillMask>(1 << (static_cast<int32_t>(Type()) - 1)) : SkillMask::Effect;
}

// Drops what was derived from alterations if they have changed since the last call. Needs an
// owner, so callers check that first.
void SkillDataWrapper::ForgetOutdated() const {
    // The table's version fills the upper 32 bits and the skill's own count the lower ones, so a
    // change in either gives a different value. Version 2 and count 3 give 2 * 2^32 + 3 =
    // 8589934595.
    const uint64_t version = static_cast<uint64_t>(owner_->affixeTable->Version()) << 32 | OwnCount();
    if (version == keptVersion_) return;
    keptVersion_ = version;
    // Resetting the count is enough, because Corrected searches only that many entries.
    keptCount_ = 0;
    affectTarget_ = 0;
    // Rebuilds the mask from the record, one flag at a time, so switches that no longer apply
    // leave no trace.
    for (const EnumValue& target : ValuesOf<SkillAffectTarget>()) {
        const bool affects = HasFlag(rawData->affectTarget, static_cast<int32_t>(target.value));
        const FieldOption option = OptionOf(AffectTargetSwitches, static_cast<SkillAffectTarget>(target.value));
        if (option == FieldOption::None ? affects : ToggleValue(affects, FieldType::S_T_AffectTarget, option))
            affectTarget_ |= static_cast<int32_t>(target.value);
    }
}

// ------------------------------------------------------------------------------------------------ numbers

BattleNumbericAddition SkillDataWrapper::ComputeAddition(FieldType fieldType, const AlterContext& context) const {
    // There is no affix table to ask without an owner, so the addition stays empty.
    if (!owner_) return {};
    const int32_t relicCount = owner_->RelicCount();
    BattleNumbericAddition addition = owner_->affixeTable->GetSkillAdditionAlter(
        rootSkill_, bindSlot, rawData->SkillGroupType(), DataID(), fieldType, relicCount, context);
    // Works on the addition that the table returned, so both sources end up in one result. The
    // body scale has to follow this call to apply to whatever both have left in `paramC`.
    BaseDataWrapper::ComputeAddition(addition, fieldType, relicCount, context);
    // The range of a creature's own skills scales with the size of its body.
    if (fieldType == FieldType::S_N_CollectionRange && !context.onlyEffectUse)
        addition.paramC *= owner_->humanBody->SkillScale();
    return addition;
}
FP SkillDataWrapper::ComputeAdditiveValue(FP baseValue, FieldType fieldType, const AlterContext& context) const {
    // Computed anew for every call, because the result may depend on the caller's context.
    // Corrected reuses additions and can do so because its context is empty.
    return ComputeAddition(fieldType, context).Apply(baseValue);
}
FP SkillDataWrapper::Corrected(FP recordValue, FieldType fieldType) const {
    if (!owner_) return recordValue;
    ForgetOutdated();
    // Entries beyond the count are leftovers from before the last reset and must not be found.
    const std::span<const Kept> kept(kept_.data(), keptCount_);
    const auto known = std::ranges::find(kept, fieldType, &Kept::fieldType);
    // The addition is kept rather than the result, so the same entry serves any record value that
    // is passed with this field.
    if (known != kept.end()) return known->addition.Apply(recordValue);
    const BattleNumbericAddition addition = ComputeAddition(fieldType, {});
    // An addition is kept only if neither source reports the field as changing; otherwise a later
    // call could get an outdated number. When the array is full, further fields are simply
    // computed each time.
    if (keptCount_ < kept_.size() && !owner_->affixeTable->IsChanging(fieldType) &&
        !AffixeTable::IsChanging(GetAlters(), fieldType))
        kept_[keptCount_++] = {fieldType, addition};
    return addition.Apply(recordValue);
}

FP SkillDataWrapper::DamageFactor() const {
    // The multiple from the launch is applied after all alterations: if a power of 2 is altered to
    // 3, a multiple of 0.5 gives 1.5.
    return Corrected(rawData->power, FieldType::S_N_Power) * damageFactorMultiple_;
}
FP SkillDataWrapper::AngerAdd() const {
    return Corrected(rawData->angerAdd, FieldType::S_N_AngerFactor);
}
FPVector3 SkillDataWrapper::Velocity() const {
    const Point3DF& velocity = rawData->velocity;
    // Only the forward part, z, is altered; the sideways and vertical parts come straight from the
    // record.
    return {velocity.x, velocity.y, Corrected(velocity.z, FieldType::S_N_MovementSpeed)};
}
FP SkillDataWrapper::CrossNum() const {
    return Corrected(rawData->crossNum, FieldType::S_N_CrossNum);
}
FP SkillDataWrapper::MoveCollisionCount() const {
    return Corrected(rawData->moveCollisionCount, FieldType::S_N_MoveCollisionCount);
}
FP SkillDataWrapper::UseCount() const {
    return Corrected(rawData->useCount, FieldType::S_N_SmashUseCount);
}
FP SkillDataWrapper::HealFactor() const {
    return Corrected(rawData->healFactor, FieldType::S_N_HealParam);
}
int32_t SkillDataWrapper::AlterID() const {
    // Treated as a number like the others, so an alteration can exchange the ID itself.
    return Corrected(rawData->alterID, FieldType::S_N_SkillAlterID).ToInt();
}
FP SkillDataWrapper::TriggerFactor() const {
    return Corrected(rawData->triggerFactor, FieldType::S_N_TriggerFactor);
}
FP SkillDataWrapper::PowerAlongTime() const {
    return Corrected(rawData->powerAlongTime, FieldType::S_N_PowerAlongTime);
}
FP SkillDataWrapper::CritFactor() const {
    return Corrected(rawData->critFactor, FieldType::S_N_CritAdd);
}
FP SkillDataWrapper::RotateSpeed() const {
    return Corrected(rawData->rotateSpeed, FieldType::S_N_RotateSpeed);
}

BattleNumbericAddition SkillDataWrapper::GetBaseAddition(const BattleCreature& owner, SkillGroupType skillGroupType,
                                                         int32_t skillDataID, SkillSlot bind, FieldType fieldType,
                                                         int32_t relicCount) {
    // Serves skills that needn't be running: it passes no root skill and an empty context. Only
    // the owner's table contributes, without a skill's own alterations or the body scale.
    return owner.affixeTable->GetSkillAdditionAlter(nullptr, bind, skillGroupType, skillDataID, fieldType, relicCount,
                                                    {});
}

// ------------------------------------------------------------------------------------------------ options

bool SkillDataWrapper::ToggleValue(bool value, FieldType fieldType, FieldOption option) const {
    // Returns the recorded value unless a switch exists for this field and option.
    if (!owner_) return value;
    OptionSwitch optionSwitch{};
    // The owner's table is asked first. If it has a switch, the skill's own one isn't looked at,
    // so the table wins when they disagree.
    const bool isSwitched = owner_->affixeTable->HasSkillToggleAlter(rootSkill_, bindSlot, rawData->SkillGroupType(),
                                                                     DataID(), fieldType, option, optionSwitch) ||
                            HasToggle(fieldType, option, optionSwitch);
    // `optionSwitch` counts only if one of the two calls found something. Any setting other than
    // On turns the flag off.
    return isSwitched ? optionSwitch == OptionSwitch::On : value;
}

bool SkillDataWrapper::MoveInput() const {
    return ToggleValue(rawData->moveInput, FieldType::S_T_MoveInput, FieldOption::None);
}
bool SkillDataWrapper::ReflectOnHitWall() const {
    return ToggleValue(rawData->reflectOnHitWall, FieldType::S_T_ReflectOnHitWall, FieldOption::None);
}
bool SkillDataWrapper::SkillCross(MoveCrossType type) const {
    const bool crosses = rawData->SkillCross(type);
    const FieldOption option = OptionOf(MoveCrossSwitches, type);
    // Asking with None would look for a switch of the whole field instead of this one flag.
    return option == FieldOption::None ? crosses : ToggleValue(crosses, FieldType::S_T_MoveCross, option);
}
bool SkillDataWrapper::EffectCross(EffectMoveCrossType type) const {
    const bool crosses = rawData->EffectCross(type);
    const FieldOption option = OptionOf(EffectCrossSwitches, type);
    return option == FieldOption::None ? crosses : ToggleValue(crosses, FieldType::S_T_MoveCross, option);
}
bool SkillDataWrapper::HasAffectTarget(SkillAffectTarget target) const {
    // Needed before ForgetOutdated, which reads the owner's table; the mask isn't built without an
    // owner.
    if (!owner_) return HasFlag(rawData->affectTarget, target);
    ForgetOutdated();
    return (affectTarget_ & static_cast<int32_t>(target)) != 0;
}
bool SkillDataWrapper::HasCritCondition(CritCondition condition) const {
    // A switch works in both directions: it can enable a condition that the record lacks or
    // disable a recorded one.
    return ToggleValue(rawData->HasCritCondition(condition), FieldType::S_T_CritCondition,
                       OptionOf(CritConditionSwitches, condition));
}
bool SkillDataWrapper::HasCritParam(MonsterRank rank) const {
    return ToggleValue(rawData->HasCritParam(rank), FieldType::S_T_TargetMonsterRank,
                       OptionOf(MonsterRankSwitches, rank));
}

// ------------------------------------------------------------------------------------------------ valid targets

bool SkillDataWrapper::IsOppsite(const BattleCreature& owner, const BattleCreature& target) const {
    // A different subgroup is enough to be an opponent: group 1, subgroup 0 opposes group 1,
    // subgroup 1.
    return HasAffectTarget(SkillAffectTarget::OppsiteCreature) &&
           (owner.group != target.group || owner.subGroup != target.subGroup);
}
bool SkillDataWrapper::IsOwnSide(const BattleCreature& owner, const BattleCreature& target) const {
    // Both numbers must match, which is also true for the owner itself. OwnSideCreature therefore
    // includes the user, while MySelf covers the user alone.
    return owner.group == target.group && owner.subGroup == target.subGroup &&
           HasAffectTarget(SkillAffectTarget::OwnSideCreature);
}
bool SkillDataWrapper::CanHurtThisActor(const BattleCreature* owner, const BattleCreature* actor) const {
    // Skills without any affected targets never hit, regardless of alterations.
    if (!actor || !actor->CanBeHurted() || rawData->affectTarget == 0) return false;
    // Tested before the sides, so this flag reaches players of every group, including a player who
    // uses the skill.
    if (HasAffectTarget(SkillAffectTarget::Player) && actor->GetCreatureType() == CreatureType::Player) return true;
    if (HasAffectTarget(SkillAffectTarget::MySelf) && actor == owner) return true;
    // Both calls read the owner's group, so `owner` must not be null if the decision gets this
    // far.
    return IsOppsite(*owner, *actor) || IsOwnSide(*owner, *actor);
}

ElementType SkillDataWrapper::ElementType() const {
    const Maybe<PlayerCreature> player = owner_ ? owner_->AsPlayer() : nullptr;
    // The slot comes from the root skill, so effects launched by a player's attack take the
    // element of the main weapon too. Other slots and owners that aren't players use the record's
    // element.
    return bindSlot == SkillSlot::Attack && player ? player->MainWeaponElementType() : rawData->elementType;
}

} // namespace battle
