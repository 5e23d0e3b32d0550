// Skill overrides. They are reference-counted, because several buffs can request the same one.
#include "base/Logger.h"
#include "battle/config/SkillTypes.h"
#include "battle/creatures/BattleCreature.h"
#include "config/records/RoleDefine.h"

#include <algorithm>

namespace battle {

// Groups other than Skill share effectOverrides_. The tables are separate, so the same ID can be
// replaced differently in each.
BattleCreature::SkillOverrides& BattleCreature::OverridesOf(SkillGroupType skillGroup) {
    return skillGroup == SkillGroupType::Skill ? skillOverrides_ : effectOverrides_;
}
const BattleCreature::SkillOverrides& BattleCreature::OverridesOf(SkillGroupType skillGroup) const {
    return skillGroup == SkillGroupType::Skill ? skillOverrides_ : effectOverrides_;
}

// If 5 is already replaced by 7, another request for 7 is accepted and one for 8 is refused.
bool BattleCreature::CanOverride(SkillGroupType skillGroup, int32_t oldSkillID, int32_t newSkillID) const {
    const SkillOverride* there = OverridesOf(skillGroup).Find(oldSkillID);
    return !there || there->newSkillID == newSkillID;
}

void BattleCreature::AddSkillOverride(SkillGroupType skillGroup, int32_t oldSkillID, int32_t newSkillID) {
    if (!CanOverride(skillGroup, oldSkillID, newSkillID)) return;
    SkillOverride& override = OverridesOf(skillGroup)[oldSkillID];
    override.newSkillID = newSkillID;
    // Further requests only raise the count; the mapping stays the same, so the animation events
    // needn't be bound again.
    if (++override.count == 1 && skillGroup == SkillGroupType::Skill) RebindAnimEvent(false);
}

void BattleCreature::RemoveSkillOverride(SkillGroupType skillGroup, int32_t oldSkillID, int32_t newSkillID) {
    SkillOverrides& overrides = OverridesOf(skillGroup);
    SkillOverride* there = overrides.Find(oldSkillID);
    // The count drops only if the pair matches, so taking back a request that AddSkillOverride
    // refused doesn't remove another's override. A count of 2 becomes 1 and the override stays;
    // the next removal deletes it.
    if (!there || there->newSkillID != newSkillID || --there->count > 0) return;
    overrides.Remove(oldSkillID);
    if (skillGroup == SkillGroupType::Skill) RebindAnimEvent(false);
}

// Follows chains: with 1 to 2 and 2 to 3, skill 1 gives 3 at the third lookup, which is why the
// loop allows one step more than there are overrides. A cycle gives back the ID passed in.
int32_t BattleCreature::GetRealSkillID(SkillGroupType skillGroup, int32_t skillID) const {
    const SkillOverrides& overrides = OverridesOf(skillGroup);
    int32_t current = skillID;
    // More steps than overrides mean that there is a cycle.
    for (int32_t step = 0; step <= overrides.Count(); step++) {
        const SkillOverride* next = overrides.Find(current);
        if (!next) return current;
        current = next->newSkillID;
    }
    GAME_ERROR("Skill:{0} exchange is recursive on creature:{1}", skillID, externalCfg ? externalCfg->ID : 0);
    return skillID;
}

} // namespace battle
