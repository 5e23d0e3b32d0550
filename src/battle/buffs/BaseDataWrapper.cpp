#include "battle/buffs/BaseDataWrapper.h"

#include "battle/combat/AffixeTable.h"

namespace battle {

void BaseDataWrapper::ComputeAddition(BattleNumbericAddition& addition, FieldType fieldType, int32_t relicCount,
                                      const AlterContext& context) const {
    AffixeTable::ComputeAddition(addition, alters_, fieldType, relicCount, context);
    for (const AlterParam& param : customParams_)
        if (param.Type == fieldType) addition.Add(param.Correction, param.Value);
}

bool BaseDataWrapper::HasToggle(FieldType fieldType, FieldOption option, OptionSwitch& optionSwitch) const {
    return AffixeTable::HasToggle(alters_, fieldType, option, optionSwitch);
}

} // namespace battle
