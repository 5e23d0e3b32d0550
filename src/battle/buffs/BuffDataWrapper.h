// The numbers of a buff, corrected by the affixes of the creature that gave it.
//
//   const FP speed = buff->data.Speed();
#pragma once

#include "battle/buffs/BaseDataWrapper.h"
#include "battle/config/BuffData.h"

namespace battle {

class BuffDataWrapper final : public BaseDataWrapper {
public:
    const BuffData* rawData = nullptr;

    // Without an owner or a user nothing is corrected.
    void Init(BattleCreature* owner, BattleCreature* user, const Buff* buff, const BuffData* data);

    int32_t DataID() const { return rawData->id; }
    const std::vector<int32_t>& GetTriggerList() const { return rawData->triggerList; }
    FP DamageFactor() const;
    FP DamageElectrificationRate() const;
    FP Speed() const;
    FP RoleScale() const;
    FP ComputeAdditiveValue(FP baseValue, FieldType fieldType, const AlterContext& context) const;

    bool Cross(MoveCrossType type) const;
    bool HasElectrificationSourceFlag(DamageSouceType flag) const;
    bool ToggleValue(bool value, FieldType fieldType, FieldOption option) const;

    // What the affixes of a creature add to a number of its buffs, also before there is one.
    static BattleNumbericAddition GetBaseAddition(const BattleCreature& owner, SkillSlot slot, int32_t dataID,
                                                  FieldType fieldType, int32_t relicCount, const AlterContext& context);
    static bool HasBaseToggle(const BattleCreature& owner, SkillSlot slot, int32_t dataID, FieldType fieldType,
                              FieldOption option, OptionSwitch& optionSwitch);

private:
    BattleCreature* owner_ = nullptr; // the buff keeps them
    BattleCreature* user_ = nullptr;
    const Buff* buff_ = nullptr;
};

} // namespace battle
