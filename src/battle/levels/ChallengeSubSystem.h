// The challenges that a run has taken on, and those of the rift that the players are in. Each is a list of influences:
// costlier rooms, other monsters, affixes for monsters and players, relics, and further play modes.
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
    enum class Group : int32_t { All, Init, Extra }; // Init: of the run, Extra: of the rift

    void Initialize() override;

    // What challenges make of the room's costs.
    FP GetRoomTotalCostMultiple() const;
    FP GetRoomStartCostMultiple() const;
    // Who comes in place of a monster.
    int32_t LookUpMonsterIDReplacement(int32_t monsterID) const;
    // Appends the play modes that a group switches on, the same with every call. False when there are none.
    bool GetGameModes(Group group, std::vector<GameplayIDPair>& list) const;
    // For the rest of the run.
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
    // The run's before the rift's, each in the order in which they were loaded.
    Influences GetInfluences(Group group, InfluenceType type) const;
    FP GetValue(InfluenceType type, FP none) const;

    InfluencesByType challenges_;
    InfluencesByType extraChallenges_;
    Influences playerAffixeNew_; // not handed out yet
    int32_t extraChallengesRiftID_ = 0;
    bool waitingForApplyNewChallenges_ = false;
    bool initialized_ = false;
};

} // namespace battle
