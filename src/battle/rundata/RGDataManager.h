// Holds the current run.
#pragma once

#include "battle/rundata/RGData.h"
#include "engine/core/Singleton.h"

#include <vector>

namespace battle {

// Gives the rest of the battle one place to ask about the run. RGData can be null, and most
// queries then give a neutral answer instead of failing.
class RGDataManager final : public Singleton<RGDataManager> {
public:
    Ref<battle::RGData> RGData;

    Maybe<RGPlayer> MyOwnPlayer() const { return RGData ? RGData->MyOwnPlayer() : nullptr; }
    bool IsSinglePlayerMode() const { return RGData && RGData->IsSinglePlayerMode(); }
    bool IsAfkCombatMode() const { return RGData && RGData->IsAfkCombatFakeMultiPlayerMode; }
    // Without a run this is 1, not 0.
    int32_t PlayerCount() const { return RGData ? RGData->PlayerCount() : 1; }
    // Reads the run directly, so it needs one to be set.
    bool IsPVP() const { return RGData->LevelConstData.FightType == FightType::Pvp; }
    // The own player is looked up only in PvP, where it must exist. The player with index 0 keeps
    // the normal camera.
    bool ReverseCamera() const { return IsPVP() && MyOwnPlayer()->PlayerIndex != 0; }
    int32_t GetReviveCount() const { return RGData ? RGData->GetReviveCount() : 0; }
    int32_t GetRelayCount() const { return RGData ? RGData->GetRelayCount() : 0; }
    int32_t GetRescueCount() const { return RGData ? RGData->GetRescueCount() : 0; }
    void AddToken(Token type, FP addition, bool riseEvent);

    bool IsCurrentUsingHeroByAnyPlayers(int32_t heroID) const;
    // Returns distinct ids, player by player.
    std::vector<int32_t> GetBattleHeroIDFromAllPlayers() const;
};

} // namespace battle
