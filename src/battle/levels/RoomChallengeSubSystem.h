// The challenges of the room that is played: their countdown, their monsters and effects, and what they give to heroes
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

    // Whether the room may be cleared. A challenge without a countdown doesn't hold it.
    bool HasChallengeDone() const;
    const Defines& GetCurRoomChallengeDefines() const { return challengeDefines_; }
    // Whether a further monster would cost more than the room may.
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

    Ref<PlayerCreature> player_; // the last one that came
    std::vector<Ref<RoomChallenge>> challenges_;
    Defines challengeDefines_;
    RoomChallengeAffixeCollection affixeCollection_;
    const Ref<ObjectValue<int32_t>> countdownObj_ = Make<ObjectValue<int32_t>>(); // whole seconds, for the client
    const Ref<Table> eventArgs_;
    BitSet32 flags_;
    FP halfCountdown_;
    FP countdown_;
    FP currentCost_; // of the monsters that live
    State state_ = State::Stopped;
};

} // namespace battle
