#include "battle/buffs/BuffDataWrapper.h"

#include "base/Logger.h"
#include "battle/buffs/Buff.h"
#include "battle/combat/AffixeTable.h"
#include "battle/combat/AlterContext.h"
#include "battle/creatures/BattleCreature.h"

namespace battle {

namespace {

// The obstacle types that alterations can enable or disable.
struct CrossOption {
    MoveCrossType cross;
    FieldOption option;
};
constexpr CrossOption CrossOptions[] = {
    {MoveCrossType::Creature, FieldOption::Creature},
    {MoveCrossType::Parapet, FieldOption::Parapet},
    {MoveCrossType::Wall, FieldOption::Wall},
    {MoveCrossType::Border, FieldOption::Border},
};

} // namespace

void BuffDataWrapper::Init(BattleCreature* owner, BattleCreature* user, const Buff* buff, const BuffData* data) {
    owner_ = owner;
    user_ = user;
    buff_ = buff;
    rawData = data;
}

FP BuffDataWrapper::DamageFactor() const {
    return ComputeAdditiveValue(rawData->damageFactor, FieldType::B_N_DOTFactor, {});
}
FP BuffDataWrapper::DamageElectrificationRate() const {
    return ComputeAdditiveValue(rawData->damageElectrificationRate, FieldType::B_N_DamageElectrificationRate, {});
}
FP BuffDataWrapper::Speed() const {
    return ComputeAdditiveValue(rawData->speed, FieldType::B_N_Speed, {});
}
FP BuffDataWrapper::RoleScale() const {
    return ComputeAdditiveValue(rawData->roleScale, FieldType::B_N_RoleScale, {});
}

FP BuffDataWrapper::ComputeAdditiveValue(FP baseValue, FieldType fieldType, const AlterContext& context) const {
    if (!owner_ || !user_) return baseValue;
    const int32_t relicCount = owner_->RelicCount();
    BattleNumbericAddition addition =
        GetBaseAddition(*user_, buff_->GetRootSkillSlot(), DataID(), fieldType, relicCount, context);
    ComputeAddition(addition, fieldType, relicCount, context);
    return addition.Apply(baseValue);
}

bool BuffDataWrapper::ToggleValue(bool value, FieldType fieldType, FieldOption option) const {
    if (!owner_ || !user_) return value;
    OptionSwitch optionSwitch{};
    const bool isSwitched = HasBaseToggle(*user_, buff_->GetSkillSlot(), DataID(), fieldType, option, optionSwitch) ||
                            HasToggle(fieldType, option, optionSwitch);
    return isSwitched ? optionSwitch == OptionSwitch::On : value;
}

bool BuffDataWrapper::Cross(MoveCrossType type) const {
    const bool crosses = rawData->Cross(type);
    for (const auto& [cross, option] : CrossOptions)
        if (cross == type) return ToggleValue(crosses, FieldType::S_T_MoveCross, option);
    return crosses;
}

bool BuffDataWrapper::HasElectrificationSourceFlag(DamageSouceType flag) const {
    const bool hasFlag = rawData->HasElectrificationSourceFlag(flag);
    return flag == DamageSouceType::Dot ? ToggleValue(hasFlag, FieldType::B_T_DamageSouceFlag, FieldOption::Dot)
                                        : hasFlag;
}

BattleNumbericAddition BuffDataWrapper::GetBaseAddition(const BattleCreature& owner, SkillSlot slot, int32_t dataID,
                                                        FieldType fieldType, int32_t relicCount,
                                                        const AlterContext& context) {
    const Profiler::Sample sample("GetBaseAddition");
    return owner.affixeTable->GetBuffAdditionAlter(slot, dataID, fieldType, relicCount, context);
}
bool BuffDataWrapper::HasBaseToggle(const BattleCreature& owner, SkillSlot slot, int32_t dataID, FieldType fieldType,
                                    FieldOption option, OptionSwitch& optionSwitch) {
    return owner.affixeTable->HasBuffToggleAlter(slot, dataID, fieldType, option, optionSwitch);
}

} // namespace battle
