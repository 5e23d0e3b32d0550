// The heroes of all players by player index, and operations on all of them.
#pragma once

#include "base/OwnerScope.h"
#include "base/math/FPVector3.h"
#include "battle/Names.h"

#include <vector>

namespace config {
enum class RoomClearEvent : int32_t;
enum class Token : int32_t;
} // namespace config

namespace battle {

enum class CharacterState : int32_t;
enum class CreatureFlag : int32_t;
enum class SpawnReason : int32_t;
struct ChallengeExtraDrop;

class PlayerManager final : public Object {
public:
    // Null until the player's creature has been created.
    std::vector<Ref<PlayerCreature>> players;

    PlayerManager();
    ~PlayerManager() override;
    void OnInit();
    void OnUninit();

    // Clears the list if the count changes.
    void ResetPlayerCount(int32_t playerCount);
    void SetPlayer(int32_t playerIndex, PlayerCreature* player);
    Maybe<PlayerCreature> MyOwnPlayer() const; // this client's player; only use it for display
    // Returns the first player's hero, which is the same on every machine. Use it where one hero represents all.
    Maybe<PlayerCreature> Leader() const;
    // Returns the players' heroes, without the additional team members.
    std::vector<Ref<PlayerCreature>> Heroes() const;

    bool IsPlayerInState(CharacterState state) const;
    bool DoesPlayerHaveFlag(CreatureFlag flag) const;
    bool IsPlayerNotDead(bool treatingGhostsAsDead) const;
    // Returns the average position and direction; false without players.
    bool GetAverageGeometryInfo(FP& radius, FPVector3& position, FPVector3& forward) const;

    void SetOutOfBattle(bool outOfBattle);
    void AbortMoves();
    // Gives a dying creature's drops to each player.
    void Drop(BattleCreature* creature, const ChallengeExtraDrop& challengeExtraDrop, float costValue);
    void OnRoomCleaned(Room* room, bool passed, RoomClearEvent eventType, int32_t eventID);
    void SingleMode_CheckIsPlayerDead(bool isPlayerDead);
    void KillAllMyOwnAttendants();

private:
    void OnSkillCreated(Skill* skill);
    void OnSkillDestroyed(Skill* skill);
    void OnTokenBeginToSpawnEvent(int32_t tokenID, BattleCreature* summoner, SpawnReason reason);
    void OnTokenSpawnedEvent(BattleCreature* token, SpawnReason reason);
    void OnUnloadRoom();
    void OnAdventureTokenChanged(RGPlayer* client, Token token, int32_t addition, int32_t total);

    template <class Call>
    void ForEach(Call&& call) const;
    template <class Test>
    bool Any(Test&& test) const;

    OwnerScope scope_; // its subscriptions
};

} // namespace battle
