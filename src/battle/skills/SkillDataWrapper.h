// The record of a skill with all that changes it.
#pragma once

#include "base/NotBuilt.h"
#include "battle/combat/BattleNumbericAddition.h"
#include "battle/config/SkillData.h"

namespace config {
enum class FieldType : int32_t;
enum class SkillSlot : int32_t;
} // namespace config

namespace battle {

class SkillDataWrapper {
public:
    const SkillData* const rawData;
    SkillSlot bindSlot{};

    SkillDataWrapper(Skill* /*rootSkill*/, BattleCreature* /*owner*/, const SkillData* data) : rawData(data) {}

    FP UseCount() const { return rawData->useCount; }
    bool MoveInput() const { return rawData->moveInput; } // the joystick moves its user
    FP TriggerFactor() const { return rawData->triggerFactor; }
    FP InitiativeScanCount() const { return rawData->initiativeScanCount; }
    FP MoveCollisionCount() const { return rawData->moveCollisionCount; }
    config::ElementType ElementType() const { return rawData->elementType; }

    // What a creature's affixes add to a field of its skills.
    static BattleNumbericAddition GetBaseAddition(BattleCreature& /*owner*/, SkillGroupType, int32_t /*skillDataID*/,
                                                  SkillSlot, FieldType, int32_t /*relicCount*/) {
        return NotBuilt("SkillDataWrapper.GetBaseAddition");
    }
};

} // namespace battle
