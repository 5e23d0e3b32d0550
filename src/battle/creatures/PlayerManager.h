// The players' creatures by player index, and what concerns them all. A player without a creature has an empty place.
#pragma once

#include "base/OwnerScope.h"
#include "base/math/FPVector3.h"
#include "battle/creatures/CreatureTypes.h"

#include <vector>

namespace config {
enum class RoomClearEvent : int32_t;
enum class Token : int32_t;
} // namespace config

namespace battle {

struct ChallengeExtraDrop;

class PlayerManager : public Object {
public:
    std::vector<Ref<PlayerCreature>> players;

    PlayerManager();
    ~PlayerManager() override;
    void OnInit();
    void OnUninit();
    void ResetPlayerCount(int32_t playerCount);
    void SetPlayer(int32_t playerIndex, PlayerCreature* player);
    Maybe<PlayerCreature> MyOwnPlayer() const;

    bool IsPlayerInState(CharacterState state) const;
    bool DoesPlayerHaveFlag(CreatureFlag flag) const;
    bool IsPlayerNotDead(bool treatingGhostsAsDead) const;
    void GetAverageGeometryInfo(FP& radius, FPVector3& position, FPVector3& forward) const;

    void SetOutOfBattle(bool outOfBattle);
    void AbortMoves();
    void Drop(BattleCreature* creature, const ChallengeExtraDrop& challengeExtraDrop, float costValue);
    void OnRoomCleaned(Room* room, bool passed, RoomClearEvent eventType, int32_t eventID);
    void SingleMode_CheckIsPlayerDead(bool isPlayerDead);
    void KillAllMyOwnAttendants();

private:
    OwnerScope scope_;
};

} // namespace battle
