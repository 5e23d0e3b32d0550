// The challenges of the current room: their countdown, monsters and effects, and the affixes that they give to heroes
// and monsters until the room is cleared or left.
#pragma once

#include "battle/levels/RoomChallengeAffixeCollection.h"
#include "battle/shell/GameSystemBase.h"
#include "battle/util/ObjectValue.h"
#include "engine/containers/BitSet.h"

namespace engine {
class Table;
}

namespace battle {

class RoomChallenge;
enum class RoomChallengeEvent : int32_t;

class RoomChallengeSubSystem final : public GameSystemBase {
public:
    static constexpr SubSytemType Type = SubSytemType::RoomChallenge;
    using Defines = std::vector<const RoomChallengeDefine*>;

    RoomChallengeSubSystem();
    ~RoomChallengeSubSystem() override;
    void Initialize() override;
    void OnTick(FP deltaTime) override;

    // Returns true if the room may be cleared. A challenge without a countdown doesn't prevent it.
    bool HasChallengeDone() const;
    const Defines& GetCurRoomChallengeDefines() const { return challengeDefines_; }
    // Returns true if another monster would exceed the room's cost limit.
    bool IsOverCostLimit(FP cost) const;

private:
    enum class State : int32_t { Stopped, Beginning, Running };
    enum class Flags : int32_t { ShowEnterEffect, BeginTimer, CountdownHalfPassed, CountdownRemainsTen, EndTimer };

    void OnRoomChallengeEventStart(const Defines& defines);
    void OnRoomCleaned(Room* room, bool passed, RoomClearEvent eventType, int32_t eventID);
    void OnUnloadRoom();
    void OnPlayerReady(PlayerCreature* player);
    void OnMonsterSpawnedEvent(MonsterCreature* monster);
    void OnEnemyDying(BattleCreature* creature, int32_t liveEnemyCount);
    void OnPlayerRoleSwitch(PlayerCreature* player);

    void Begin();
    void Reset();
    void UpdateCountdown(FP deltaTime);
    void RiseTimerEvent();

    Ref<PlayerCreature> player_; // the most recent one
    std::vector<Ref<RoomChallenge>> challenges_;
    Defines challengeDefines_;
    RoomChallengeAffixeCollection affixeCollection_;
    const Ref<ObjectValue<int32_t>> countdownObj_ = Make<ObjectValue<int32_t>>(); // whole seconds, for the client
    const Ref<Table> eventArgs_;
    BitSet32 flags_;
    FP halfCountdown_;
    FP countdown_;
    FP currentCost_; // of the living monsters
    State state_ = State::Stopped;
};

} // namespace battle
