// The challenges that a run has taken on.
#pragma once

#include "base/NotBuilt.h"
#include "battle/shell/GameSystemBase.h"

namespace battle {

class ChallengeSubSystem final : public GameSystemBase {
public:
    static constexpr SubSytemType Type = SubSytemType::LevelChallenge;

    // Who comes in place of a monster.
    int32_t LookUpMonsterIDReplacement(int32_t monsterID) const {
        NotBuilt("ChallengeSubSystem.LookUpMonsterIDReplacement");
        return monsterID;
    }
};

} // namespace battle
