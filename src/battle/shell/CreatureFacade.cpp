/*
 * Answers each query from the subsystems that exist at that moment and stores nothing itself. The
 * creature queries pass a missing subsystem on as null or an empty list, while the skill check
 * reads the run data instead.
 */
#include "battle/shell/CreatureFacade.h"

#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/HeroSkill.h"
#include "battle/creatures/PlayerCreature.h"
#include "battle/creatures/PlayerManager.h"
#include "battle/creatures/ShopKeeperCreature.h"
#include "battle/levels/RogueEventSubSystem.h"
#include "battle/levels/events/RogueEventBase.h"
#include "battle/rundata/RGDataManager.h"

namespace battle {

Maybe<IPlayerCreatureInfo> CreatureFacade::GetPlayerCreatureInfo() const {
    const Maybe<CreatureSubSystem> creatures = GameSystemManager::Get<CreatureSubSystem>();
    return creatures ? creatures->MyOwnPlayer().Get() : nullptr;
}

// Null entries are skipped, so later players move up: {A, null, B} gives {A, B}.
std::vector<IPlayerCreatureInfo*> CreatureFacade::GetPlayerList() const {
    std::vector<IPlayerCreatureInfo*> players;
    if (const Maybe<CreatureSubSystem> creatures = GameSystemManager::Get<CreatureSubSystem>())
        for (const Ref<PlayerCreature>& player : creatures->playerManager->players)
            if (player) players.push_back(player);
    return players;
}

// Null if the events subsystem, the event or its shopkeeper is missing.
Maybe<ICreatureInfo> CreatureFacade::GetShopKeeperCreatureInfo(int32_t eventIndex) const {
    const auto events = GameSystemManager::Get<RogueEventSubSystem>();
    const auto event = events ? events->GetEvent(eventIndex) : nullptr;
    return event ? event->shopKeeper.Get() : nullptr;
}

// Builds on GetPlayerCreatureInfo; a missing player or an empty slot gives null.
Ref<SkillProto> CreatureFacade::GetPlayerAttachedWeapon(SkillSlot slot) const {
    const Maybe<IPlayerCreatureInfo> player = GetPlayerCreatureInfo();
    const Maybe<HeroSkill> skill = player ? player->GetAttachedSkill(slot) : nullptr;
    return skill ? skill->proto : nullptr;
}

// Needs the own player's run data to exist, as the result is used without a check.
bool CreatureFacade::IsSkillUnlocked(SkillSlot slot) const {
    return RGDataManager::Instance().MyOwnPlayer()->IsSkillAvailable(slot);
}

} // namespace battle
