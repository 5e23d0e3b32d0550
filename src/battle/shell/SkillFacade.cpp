/*
 * Reads a creature's buffs from the buff subsystem for the client; only the count has a fallback,
 * 0, without that subsystem.
 */
#include "battle/shell/SkillFacade.h"

#include "battle/buffs/Buff.h"
#include "battle/buffs/BuffSubSystem.h"
#include "battle/creatures/ICreatureInfo.h"

namespace battle {

int32_t SkillFacade::GetSameBuffCount(int32_t chrID, int32_t buffDataID) const {
    const Maybe<BuffSubSystem> buffs = GameSystemManager::Get<BuffSubSystem>();
    return buffs ? buffs->GetSameBuffCount(chrID, buffDataID) : 0;
}

// Appends without clearing the list first. Needs a running battle and a non-null creature.
void SkillFacade::GetBuffList(ICreatureInfo* creature, std::vector<IBuffInfo*>& buffList) const {
    for (Buff* buff : GameSystemManager::Get<BuffSubSystem>()->GetBuffList(creature->CreatureID()))
        buffList.push_back(buff);
}

} // namespace battle
