// The challenges that a run has taken on.
#pragma once

#include "base/NotBuilt.h"
#include "battle/rundata/ChallengeProto.h"
#include "battle/shell/GameSystemBase.h"

namespace battle {

class ChallengeSubSystem final : public GameSystemBase {
public:
    static constexpr SubSytemType Type = SubSytemType::LevelChallenge;

    // What challenges make of the room's costs.
    FP GetRoomTotalCostMultiple() const { return 1; }
    FP GetRoomStartCostMultiple() const { return 1; }
    void AddChallenges(const std::vector<ChallengeProto>&) { NotBuilt("ChallengeSubSystem.AddChallenges"); }
    // Who comes in place of a monster.
    int32_t LookUpMonsterIDReplacement(int32_t monsterID) const {
        NotBuilt("ChallengeSubSystem.LookUpMonsterIDReplacement");
        return monsterID;
    }
};

} // namespace battle
