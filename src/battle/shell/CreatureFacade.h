// The client's queries about creatures.
#pragma once

#include "base/Object.h"
#include "battle/Names.h"

#include <cstdint>
#include <vector>

namespace config {
enum class SkillSlot : int32_t;
}

namespace battle {

struct SkillProto;

class CreatureFacade {
public:
    // Return null without a battle.
    Maybe<IPlayerCreatureInfo> GetPlayerCreatureInfo() const; // the local player's
    std::vector<IPlayerCreatureInfo*> GetPlayerList() const;  // by player index
    Maybe<ICreatureInfo> GetShopKeeperCreatureInfo(int32_t eventIndex) const;
    Ref<SkillProto> GetPlayerAttachedWeapon(SkillSlot slot) const;

    bool IsSkillUnlocked(SkillSlot slot) const;
};

} // namespace battle
