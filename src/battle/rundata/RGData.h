// The data of a run: its level, players and challenges, and the growth of an endless run. It outlives rooms and floors.
#pragma once

#include "base/Object.h"
#include "battle/rundata/ChallengeProto.h"
#include "battle/rundata/InfiniteCounter.h"
#include "battle/rundata/LevelConstData.h"
#include "battle/rundata/RGPlayer.h"
#include "config/enums/PlayMode.h"

#include <vector>

namespace battle {

class RGData final : public Object {
public:
    RGData() = default;
    explicit RGData(int32_t playerCount) : Players(static_cast<size_t>(playerCount)) {}

    battle::InfiniteCounter InfiniteCounter;
    battle::LevelConstData LevelConstData;
    std::vector<Ref<RGPlayer>> Players; // by PlayerIndex
    std::vector<ChallengeProto> Challenges;
    std::vector<ChallengeProto> ChallengesPool; // can still be added
    std::vector<PropertyEffect> MonsterPropertyAdditions;
    std::vector<PropertyEffect> StartCostAdditions;
    std::vector<PropertyEffect> CostSumAdditions;
    std::vector<PropertyEffect> TokenNumAdditions;
    std::vector<ChallengeProto> InitAddedChallenges; // drawn from the pool at the start
    int32_t SumChallengeValue = 0;                   // total points of Challenges
    std::vector<int32_t> ClosedRifts;
    bool IsAfkCombatFakeMultiPlayerMode = false; // player 0's heroes fight together

    int32_t InfiniteModeID() const { return LevelConstData.InfiniteModeID; }
    int32_t CatchMonsterRegionID() const { return LevelConstData.CatchMonsterRegionID; }
    // Returns this client's player; before LocateMyOwnPlayer, the first one.
    Maybe<RGPlayer> MyOwnPlayer() const;
    void LocateMyOwnPlayer(int64_t myPlayerID);
    bool IsSinglePlayerMode() const { return Players.size() == 1 + static_cast<size_t>(PartnerCount()); }
    int32_t PartnerCount() const;
    int32_t PlayerCount() const { return static_cast<int32_t>(Players.size()); }

    int32_t GetReviveCount() const;
    int32_t GetRelayCount() const;
    int32_t GetRescueCount() const;
    PlayMode GetPlayMode() const;
    const LevelDefine* GetLevelConfig() const { return LevelConstData.LevelDef(); }
    // Adds the token to every player.
    void AddToken(Token type, FP addition, bool riseEvent);

    void InitChallengesPool(std::vector<ChallengeProto> pool) { ChallengesPool = std::move(pool); }
    void UpdateSumChallengeValue();

    // Completes the data of a new run before anything uses it: trial heroes, the challenges of an endless run, team
    // members, and the levels that heroes inherit from the starting hero.
    void BuildData();
    void BuildAfkCombatFakeMultiPlayerData();

private:
    void BuildTrialHeroData();
    void BuildChallengeData();
    void BuildHeroData();

    Ref<RGPlayer> myOwnPlayer_;
};

} // namespace battle
