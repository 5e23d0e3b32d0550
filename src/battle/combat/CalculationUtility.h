// What numbers come to: the properties of creatures.
#pragma once

#include "battle/combat/GeneralProperty.h"
#include "config/AttributeColumns.h"

#include <span>
#include <vector>

namespace config {
enum class SkillSlot : int32_t;
}

namespace battle {

struct PropertyEffect;
struct RetinueProto;

class CalculationUtility {
public:
    // Writes what the effects make of a set into another one.
    static void ComputePropertyChanges(const GeneralProperty& prop, std::span<const PropertyEffect> changes,
                                       GeneralProperty& gProp);

    // The base sets of creatures. The floor's record, or none, makes monsters stronger.
    static Ref<GeneralProperty> CreatePlayerProperty(int32_t heroID, int32_t trialID, int32_t roleID,
                                                     int32_t playerLevel);
    static Ref<GeneralProperty> CreateNPCProperty(const RoleDefine* monsterDef, const AttributeRecord& floorDefine,
                                                  int32_t level);
    static Ref<GeneralProperty> CreateTokenProperty(const RoleDefine* monsterDef, int32_t level,
                                                    const BattleCreature* sommoner, SkillSlot sommonerPropSlot);
    static Ref<GeneralProperty> CreateRetinueProperty(const RetinueProto* retinueProto,
                                                      const std::vector<Ref<RetinueProto>>& helpRetinues,
                                                      const RoleDefine* monsterDef, int32_t level,
                                                      const BattleCreature* sommoner);
};

} // namespace battle
