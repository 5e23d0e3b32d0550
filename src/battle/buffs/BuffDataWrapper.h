// The numbers of a buff, altered by the affixes of the creature that applied it.
//
//   const FP speed = buff->data.Speed();
#pragma once

#include "battle/buffs/BaseDataWrapper.h"
#include "battle/config/BuffData.h"

namespace battle {

class BuffDataWrapper final : public BaseDataWrapper {
public:
    const BuffData* rawData = nullptr;

    // Without an owner or a user, nothing is altered.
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

    // Returns what a creature's affixes add to a field of its buffs. Doesn't need an existing buff.
    static BattleNumbericAddition GetBaseAddition(const BattleCreature& owner, SkillSlot slot, int32_t dataID,
                                                  FieldType fieldType, int32_t relicCount, const AlterContext& context);
    static bool HasBaseToggle(const BattleCreature& owner, SkillSlot slot, int32_t dataID, FieldType fieldType,
                              FieldOption option, OptionSwitch& optionSwitch);

private:
    BattleCreature* owner_ = nullptr; // kept alive by the buff
    BattleCreature* user_ = nullptr;
    const Buff* buff_ = nullptr;
};

} // namespace battle
