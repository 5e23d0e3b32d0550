// The fight of a room: spawns players, waves and bosses, and distributes the room's drops to the monsters.
#pragma once

#include "base/Delegate.h"
#include "base/OrderedMap.h"
#include "base/math/FPVector3.h"
#include "battle/Names.h"
#include "battle/config/RoomData.h"
#include "battle/rundata/StuffProto.h"

#include <map>
#include <set>
#include <vector>

namespace engine {
class Transform;
}

namespace battle {

class Portal;
enum class FlagsRelation : int32_t;
enum class HeroStatus : int32_t;
struct RoomSpawn;
struct Wave;

class RoomSpawning final : public Object {
public:
    static constexpr int32_t WavesDone = 999; // wave index of a room whose fight is over

    std::map<int32_t, Ref<MonsterCreature>> bosses; // they appear together; a new form replaces the old one
    int32_t liveBossCount = 0;
    int32_t waveIndex = 0; // of the next wave
    bool hasDoneWaves = false;
    bool hasBossPerformance = false;

    explicit RoomSpawning(Room* room);
    ~RoomSpawning() override;

    void Init(const RoomSpawn* spawn, bool hasDoneWaves, int32_t backFromRiftID);
    void Clear();
    void Tick(FP deltaTime);

    void SpawnPlayers(bool riseRoomCleanedEvent, HeroStatus heroOldStatus);
    void ResetOwnsideCreaturesAtEntrance();
    void SetAtEntrancePos(Transform* transform) const;
    void CheckIfWaveGapTimeEnable();
    void CheckIfDelayToEnableAI();

    void CheckBossSpawn();
    void BossExtend(MonsterCreature* boss, int32_t childRoleID, const Delegate<void(BattleCreature*)>& callback);
    // Called for every monster that joins the fight, including those of play modes and challenges.
    void OnMonsterCreated(MonsterCreature* monster);

    bool HasDoneAllWave() const;
    bool ContainsAnyEnemys(int32_t creatureAttributes, FlagsRelation relation, bool asFastMode) const;
    bool AddWaveKilledMonsterCount(int32_t index); // returns true if it was the wave's last
    // Returns the silver that a creature drops for a player.
    int32_t DropSilver(int32_t playerIndex, FP costValue);

private:
    struct MonsterCount {
        int32_t count = 0; // killed
        int32_t totalCount = 0;
    };

    void InitDrop();
    std::vector<RoomEffectData> MergeEffects() const;
    void SpawnRoomEffects(FP deltaTime);
    void SpawnMonsters(FP deltaTime);
    bool UpdateBossPerformance(FP deltaTime); // returns true if the fight can continue
    void RunWaves(FP deltaTime);
    bool IsWaveDue(FP deltaTime);
    void ReleaseWave(const Wave& wave);
    void RiseWaveCreatedEvent(int32_t index);
    bool BossBorn();
    void OnBossDying(BattleCreature* boss);
    void GiveDrops(BattleCreature* creature, int32_t spawnIndex);
    Maybe<MonsterCreature> Create(int32_t roleID, FPVector2 at, int32_t wave, bool withPerformance);

    Room* room_;
    const RoomSpawn* spawn_ = nullptr;
    std::set<int32_t> effectSpawnFlags_;
    std::vector<RoomEffectData> roomEffects_;
    FP effectSpawnTimer_;
    FPVector3 bornPos_;
    bool hasEffectSpawningFinished_ = false;
    bool hasBoss_ = false;
    bool bossAllCreated_ = false;
    bool delayToEnableAI_ = false;
    bool enableWaveGapTime_ = false;
    FP bossPerformanceTime_;
    FP waveGapTimer_;
    FP bornShowsTimer_;
    FP spawnFirstMonstersDelay_;
    int32_t bornEnemyCount_ = 0;                             // also the spawn index of the next monster
    OrderedMap<int32_t, std::vector<StuffProto>> dropFlags_; // by spawn index
    OrderedMap<int32_t, MonsterCount> waveMonsterClearCount_;
    FP totalCostWeight_;
    int32_t totalMonsterCountGainingSilver_ = 0;
    std::vector<int32_t> monsterCountDroppingSilver_; // by player index
    std::vector<FP> totalGainedSilver_;
};

} // namespace battle
