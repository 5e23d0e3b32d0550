// Leads a run through its rooms: selects the next room, opens the gate, and scales an endless run.
#pragma once

#include "base/Task.h"
#include "battle/levels/Mode.h"
#include "battle/levels/Room.h"
#include "battle/rundata/BreakPoint.h"
#include "battle/shell/GameSystemBase.h"

namespace config {
enum class Correction : int32_t;
enum class PlayMode : int32_t;
enum class RoomClearEvent : int32_t;
enum class RoomTimeline : int32_t;
struct CatchMonsterRegionDefine;
struct InfiniteModeDefine;
} // namespace config

namespace battle {

class CatchMonster;
enum class PurchaseCatchMonsterItemType : int32_t;

class LevelSubSystem final : public GameSystemBase, public IRoomEventReceiver {
public:
    static constexpr SubSytemType Type = SubSytemType::Level;

    Ref<battle::Mode> Mode;
    Ref<Room> room;
    int32_t PassFloorIndex = 0; // index of the main-path floor that completes the level
    int32_t MonsterLv = 1;
    FP ScoreRate = 1;
    const InfiniteModeDefine* InfiniteModeDef = nullptr;             // null unless the run is endless
    const CatchMonsterRegionDefine* CatchMonsterRegionDef = nullptr; // null unless the run is a hunt

    LevelSubSystem();
    ~LevelSubSystem() override;
    void Initialize() override;
    void OnTick(FP deltaTime) override;
    void Uninitialize() override;

    // Loads the first room of a battle. With a snapshot, the run continues from there; dropBP abandons it.
    Task<void> LoadMode(Ref<battle::Mode> mode, Ref<BreakPoint> breakPoint, bool dropBP);
    bool HasFloor(const RoomTopologyLocation& location) const;
    // onFailure is called if the room can't be loaded; the run can't continue then.
    void EnterFloor(const RoomTopologyLocation& location, bool hasDoneWaves, Action onFailure = {});
    void EnterPreviousFloor();
    void EnterLastFloor();

    void OnEnterGate(const RoomTopologyLocation& nextLocation) override;
    void OnRoomCleaned(bool skipStoryEvent) override;
    void CheckShowingGate(bool skipCondition);

    // The snapshot that the run was resumed from, or a later one.
    Ref<BreakPoint> GetBreakPointData() const { return breakPoint_; }
    void SaveAndSetBreakPoint(PlayerCreature* of);

    config::PlayMode PlayMode() const;
    int32_t LevelID() const;
    std::vector<StuffProto> GetDroppedStuffListByPassedFloorIndex() const;
    int32_t GetFloorIDWithIndex(int32_t floorIndex) const; // 0 if there is none
    void SetLastFloorToNext(int32_t bossDifficulty);
    bool IsPassableFloor() const; // returns true if clearing this floor wins the level
    bool IsStoryForbidden() const;
    bool IsBossUnlocked(int32_t bossRoleID);
    bool IsRogueEventRemoved(RoomClearEvent eventType, int32_t eventID) const;

private:
    enum class ClearStep : int32_t { Default, Story };

    Task<void> EnterRoom(bool hasDoneWaves, Action onFailure);
    void HandleClearEvent();
    void OpenGate();
    void InfiniteModeDataUpgrade();
    void AddRandomChallenge();
    void SetMonsterLevel(const PlayerCreature& player);

    void OnPlayerClientInitialized(PlayerCreature* player, bool firstCreate, bool triggerEnterNewRoom);
    void OnPlayerDie(PlayerCreature* player);
    void OnStoryEnd(RoomTimeline point);
    void OnRoomStartEvent();
    void OnPerformanceFinished();
    void OnEnemyDestroyed(BattleCreature* killed, int32_t remaining);
    void OnEnemyDyingBeforeVoice(BattleCreature* creature);
    void OnEnemyDying(BattleCreature* creature, int32_t liveEnemyCount);
    void OnShowGate();
    void OnRoomChallengeEnd();
    void OnEnterRoomStoryEnd();
    void OnEnterBattleState();
    void OnDestroyBuff(Buff* buff);
    void OnPurchaseCatchMonsterItem(PurchaseCatchMonsterItemType type);

    RoomTopologyLocation curLocation_; // of the last loaded room
    Ref<BreakPoint> breakPoint_;
    const LevelDefine* levelDefine_ = nullptr;
    ClearStep clearStep_ = ClearStep::Default;
    std::optional<std::vector<int32_t>> lockedBossRoleID_;
    std::unique_ptr<CatchMonster> catchMonster_;
};

} // namespace battle
