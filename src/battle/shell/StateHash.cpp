/*
 * Mixes the battle's state into 64 bits, one value after another, and returns the low 32. Each
 * step builds on the result of the one before, so order counts: equal battles match if they list
 * their players and creatures in the same order.
 */
#include "battle/shell/StateHash.h"

#include "battle/combat/GeneralProperty.h"
#include "battle/creatures/BattleCreature.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameSystemManager.h"
#include "battle/shell/RandomExtensions.h"
#include "config/enums/Token.h"
#include "engine/core/Transform.h"

#include <vector>

namespace battle {

int32_t HashOfState() {
    uint64_t hash = 0;
    const auto add = [&](FP value) {
        // The multiplication carries a difference only towards higher bits; the shift brings the
        // upper half down into the 32 bits that are returned.
        hash = (hash ^ static_cast<uint64_t>(value.raw)) * 0x9E3779B97F4A7C15u;
        hash ^= hash >> 32;
    };
    add(static_cast<int32_t>(GameEnvironment::Status()));
    Random next = RandomExtensions::Rnd();
    // Draws from a local copy, so the battle's own generator doesn't advance.
    add(next.Next());
    for (const Ref<RGPlayer>& player : RGDataManager::Instance().RGData->Players) {
        add(player->HeroID);
        add(player->Inventory.GetToken(config::Token::Silver));
        add(static_cast<int32_t>(player->Relics.size()));
    }
    std::vector<BattleCreature*> creatures;
    if (const auto all = GameSystemManager::Get<CreatureSubSystem>()) all->GetAllCreatures(creatures);
    for (BattleCreature* creature : creatures) {
        const FPVector3 position = creature->transform->Position();
        add(position.x);
        add(position.z);
        add(creature->BaseProperty()->CurHP());
    }
    return static_cast<int32_t>(hash);
}

} // namespace battle
