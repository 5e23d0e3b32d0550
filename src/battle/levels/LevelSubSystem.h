// The course of a run through its rooms: which comes next, when its gate opens, and how an endless run grows.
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
    int32_t PassFloorIndex = 0; // of the main path's floor that ends the level
    int32_t MonsterLv = 1;
    FP ScoreRate = 1;
    const InfiniteModeDefine* InfiniteModeDef = nullptr;             // of an endless run
    const CatchMonsterRegionDefine* CatchMonsterRegionDef = nullptr; // of a hunt

    LevelSubSystem();
    ~LevelSubSystem() override;
    void Initialize() override;
    void OnTick(FP deltaTime) override;
    void Uninitialize() override;

    // The first room of a battle. With a snapshot the run goes on where it ended; dropBP gives it up there.
    Task<void> LoadMode(Ref<battle::Mode> mode, Ref<BreakPoint> breakPoint, bool dropBP);
    // onFailure hears of a room that can't be loaded: the run can't go on then.
    void EnterFloor(const RoomTopologyLocation& location, bool hasDoneWaves, Action onFailure = {});
    void EnterPreviousFloor();
    void EnterLastFloor();

    void OnEnterGate(const RoomTopologyLocation& nextLocation) override;
    void OnRoomCleaned(bool skipStoryEvent) override;
    void CheckShowingGate(bool skipCondition);

    // The snapshot that the run went on from, or has made since.
    Ref<BreakPoint> GetBreakPointData() const { return breakPoint_; }
    void SaveAndSetBreakPoint(PlayerCreature* of);

    config::PlayMode PlayMode() const;
    int32_t LevelID() const;
    std::vector<StuffProto> GetDroppedStuffListByPassedFloorIndex() const;
    int32_t GetFloorIDWithIndex(int32_t floorIndex) const; // 0 for none
    void SetLastFloorToNext(int32_t bossDifficulty);
    bool IsPassableFloor() const; // whether clearing this floor wins the level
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

    RoomTopologyLocation curLocation_; // of the room that was loaded last
    Ref<BreakPoint> breakPoint_;
    const LevelDefine* levelDefine_ = nullptr;
    ClearStep clearStep_ = ClearStep::Default;
    std::optional<std::vector<int32_t>> lockedBossRoleID_;
    std::unique_ptr<CatchMonster> catchMonster_;
};

} // namespace battle
