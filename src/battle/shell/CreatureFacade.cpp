#include "battle/shell/CreatureFacade.h"

#include "base/NotBuilt.h"
#include "battle/rundata/RGDataManager.h"

namespace battle {

Maybe<IPlayerCreatureInfo> CreatureFacade::GetPlayerCreatureInfo() const {
    return NotBuilt("PlayerManager.myOwnPlayer");
}

std::vector<IPlayerCreatureInfo*> CreatureFacade::GetPlayerList() const {
    return NotBuilt("PlayerManager.players");
}

Maybe<ICreatureInfo> CreatureFacade::GetShopKeeperCreatureInfo(int32_t) const {
    return NotBuilt("RogueEventSubSystem.GetShopKeeper");
}

Ref<SkillProto> CreatureFacade::GetPlayerAttachedWeapon(SkillSlot) const {
    return NotBuilt("PlayerCreature.GetAttachedSkill");
}

bool CreatureFacade::IsSkillUnlocked(SkillSlot slot) const {
    return RGDataManager::Instance().MyOwnPlayer()->IsSkillAvailable(slot);
}

} // namespace battle
