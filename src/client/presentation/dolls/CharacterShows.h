// Makes the doll of each creature.
#pragma once

#include "battle/shell/ICharacterShows.h"
#include "client/presentation/GameShowsBase.h"

namespace client {

class CharacterShows final : public GameShowsBase, public battle::ICharacterShows {
public:
    // Always returns a doll: an empty one if that is asked for, or the model can't be loaded.
    Ref<battle::ICharacterDoll> Create(battle::CreatureType type, battle::ICreatureInfo* creature,
                                       const battle::CharacterConfig* cfg, const config::RoleDefine* extCfg,
                                       const FPVector3& position, const FPQuaternion& rotation, float scale, FP maxHP,
                                       bool emptyDoll) override;

    static int32_t GetPoolType(battle::CreatureType type);
};

} // namespace client
