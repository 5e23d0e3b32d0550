// The active challenges of a run and of the rift that the players are in. A challenge is a list of influences: higher
// room costs, replaced monsters, affixes for monsters and players, relics, and additional play modes.
#pragma once

#include "battle/levels/GameplayIDPair.h"
#include "battle/rundata/ChallengeProto.h"
#include "battle/shell/GameSystemBase.h"

#include <map>
#include <vector>

namespace config {
enum class InfluenceType : int32_t;
struct ChallengeInfluence;
} // namespace config

namespace battle {

class ChallengeSubSystem final : public GameSystemBase {
public:
    static constexpr SubSytemType Type = SubSytemType::LevelChallenge;
    enum class Group : int32_t { All, Init, Extra }; // Init: the run's, Extra: the rift's

    void Initialize() override;

    // Factors for the room's costs.
    FP GetRoomTotalCostMultiple() const;
    FP GetRoomStartCostMultiple() const;
    // Returns the replacement for a monster.
    int32_t LookUpMonsterIDReplacement(int32_t monsterID) const;
    // Appends the play modes that a group enables, without consuming them. Returns false if there are none.
    bool GetGameModes(Group group, std::vector<GameplayIDPair>& list) const;
    // Adds challenges for the rest of the run.
    void AddChallenges(const std::vector<ChallengeProto>& challenges);

private:
    using Influences = std::vector<const ChallengeInfluence*>;
    using InfluencesByType = std::map<InfluenceType, Influences>;

    void OnRoomLoading(Room* room, bool hasDoneWaves, bool continueWithBP);
    void OnRoomLoaded(Room* room, bool hasDoneWaves, bool continueWithBP);
    void OnPlayerClientInitialized(PlayerCreature* player, bool firstCreate, bool triggerEnterNewRoom);
    void OnPlayerRoleSwitch(PlayerCreature* player);
    void OnMonsterSpawned(MonsterCreature* monster);

    void LoadRiftChallenges(int32_t riftID, bool continueWithBP);
    void AddChallenges(InfluencesByType& target, const std::vector<ChallengeProto>& challenges,
                       bool applyGameplayImmediately);
    // Returns the run's influences before the rift's, each in loading order.
    Influences GetInfluences(Group group, InfluenceType type) const;
    FP GetValue(InfluenceType type, FP none) const;

    InfluencesByType challenges_;
    InfluencesByType extraChallenges_;
    Influences playerAffixeNew_; // not applied yet
    int32_t extraChallengesRiftID_ = 0;
    bool waitingForApplyNewChallenges_ = false;
    bool initialized_ = false;
};

} // namespace battle
