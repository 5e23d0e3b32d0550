// The current room. The same object is used for all rooms of a run and loaded again for each one.
//
// Loading (Room.cpp) requests the scene from the presentation, builds the map and its obstacles, and creates players
// and monsters. The gate and portals are in RoomExits.cpp, the room's costs and contents in RoomNumbers.cpp.
#pragma once

#include "base/Delegate.h"
#include "base/OrderedMap.h"
#include "base/Task.h"
#include "battle/levels/IRoomInfo.h"
#include "battle/levels/MapData.h"
#include "battle/levels/Mode.h"
#include "battle/levels/RoomSpawn.h"
#include "battle/levels/RoomSpawning.h"
#include "engine/navigation/GridMap2D.h"

#include <string>
#include <vector>

namespace config {
enum class RoomTimeline : int32_t;
}
namespace engine {
class StaticBody;
class Transform;
} // namespace engine

namespace battle {

class Gate;
class Portal;
class Random;
enum class PortalState : int32_t;
struct WaveData;

class IRoomEventReceiver {
public:
    virtual ~IRoomEventReceiver() = default;
    virtual void OnEnterGate(const RoomTopologyLocation& nextLocation) = 0;
    virtual void OnRoomCleaned(bool skipStoryEvent) = 0;
};

class Room final : public Object, public IRoomInfo {
public:
    struct LoadRoomArg {
        bool hasDoneWaves = false;
        int32_t questID = 0;
        bool questFailed = false;
        bool isPlayerDead = false;
    };
    enum class BreakPointOption : int32_t { None, Continue, Drop }; // what to do with a snapshot of the run

    std::unique_ptr<RoomSpawn> spawn; // the planned monsters; null between rooms
    Ref<Floor> floor;
    RoomTopologyLocation location;
    Maybe<const RoomDefine> extRoomDef;
    Maybe<const RoomTypeDefine> roomTypeDef;
    Maybe<const RoomData> inrRoomDef;
    Maybe<const FloorDefine> floorDef;
    Ref<GridMap2D> map;
    battle::MapData mapData{0, 0}; // from the room's scene
    Ref<RoomSpawning> roomSpawning;
    bool showBossGate = false;
    bool charged = false; // its boss is the last one of the run
    bool gateOpenning = false;
    bool playBossDead = false; // the boss's death has been shown
    bool hasDoneWaves = false; // loaded after its fight
    bool hasLivePlayerWhenMonsterClear = false;

    explicit Room(IRoomEventReceiver* receiver = nullptr);
    ~Room() override;

    // Throws if the room doesn't exist; the previous room has already been unloaded then.
    Task<void> Load(RoomTopologyLocation to, LoadRoomArg args, BreakPointOption option);
    void Unload(bool hasNextRoom);
    void Tick(FP deltaTime);

    // The fight.
    void OnEnemyDying(BattleCreature* creature, int32_t liveEnemyCount);
    void OnEnemyDyingBeforeVoice(BattleCreature* creature);
    void OnEnemyDestroyed(BattleCreature* killed, int32_t remaining);
    void CheckRoomClear(int32_t creatureAttributes);
    void GatherAll();
    void RiseWaveCleanedEvent(int32_t waveIndex);
    void KillAllMonsters(int32_t attributes);
    void OnStoryEnd(RoomTimeline point);
    void OnEnterBattleState();
    void BossExtend(MonsterCreature* boss, int32_t childRoleID, const Delegate<void(BattleCreature*)>& callback);

    // Exits.
    void ShowMainGate(bool show);
    void ShowGate(bool show);
    void EnterPortal(int32_t portalIndex);        // after the player's confirmation
    int32_t GetRiftID(int32_t portalIndex) const; // 0 for an exit
    bool IsExit(int32_t portalIndex) const { return GetRiftID(portalIndex) == 0; }
    void SetPortalState(PortalState state);
    bool HasWayOn() const; // returns true if the gate leads anywhere
    void ForceEnterGate();
    int32_t GetReadyPlayerCount() const;
    bool IsGateShowing() const;
    FPVector3 GetGatePosition() const;
    void SetAtGatePos(Transform* transform, bool ignoreEnv) const;
    void SetAtEntrancePos(Transform* transform) const;
    Point2DF GetEntrancePos() const;

    // Monsters and costs.
    std::vector<WaveData> MergeWaves() const;
    std::unique_ptr<RoomSpawn> CreateSapawn(const std::vector<WaveData>& waves, bool findWorldPosition,
                                            bool ignoreTotalCost) const;
    FP GetCostSum() const;
    FP GetStartCost() const;
    int32_t GetDifficulty() const;
    int32_t GetSumSilver() const; // total silver that its monsters drop
    int32_t GetTokenNum() const;
    int32_t GetSkinID(const RoomTopologyLocation& at) const;

    // Convert between a location and the floor number of an endless run, from 1.
    int32_t GetInfiniteFloor() const override { return GetInfiniteFloorByLocation(location); }
    int32_t GetInfiniteFloorByLocation(const RoomTopologyLocation& at) const;
    RoomTopologyLocation GetLocationByInfiniteFloor(int32_t targetFloor) const;
    RoomTopologyLocation GetMaxInfiniteFloorLocation() const;

    // Counters by name, shared by all behaviour trees of the run.
    void AddFlag(const std::string& flag, int32_t count) { flags_[flag] += count; }
    void RemoveFlag(const std::string& flag, int32_t count);
    bool HasFlag(const std::string& flag, int32_t count) const;
    void ClearFlags(const std::vector<std::string>& whiteList);

    void AcceptNPCQuest(int32_t questID);
    void UpdateQuestProgress(bool success);
    bool QuestFailed() const { return questSuccess_ == 0; }
    int32_t NpcQuestID() const { return npcQuestID_; }
    bool HasAcceptedQuestResult() const { return npcQuestID_ == 0 || questSuccess_ != -1; }

    Maybe<const GridMap2D> Map() const override { return map.Get(); }
    Maybe<const RoomDefine> ExtRoomDef() const override { return extRoomDef; }
    Maybe<const RoomTypeDefine> RoomTypeDef() const override { return roomTypeDef; }
    Maybe<const RoomData> InrRoomDef() const override { return inrRoomDef; }
    Maybe<const FloorDefine> FloorDef() const override { return floorDef; }
    const battle::MapData& MapData() const override { return mapData; }
    const RoomTopologyLocation& Location() const override { return location; }
    bool HasLivePlayerWhenMonsterClear() const override { return hasLivePlayerWhenMonsterClear; }
    bool IsCurrentRoomBattle() const override;
    bool IsDroppedBP() const override { return option_ == BreakPointOption::Drop; }
    bool HasKeyMonsterNotKilled() const override;
    bool IsCurrentRoomPasssed() const override;

    bool IsCurrentBossRoom() const;
    bool IsCurrentLastBossRoom() const;
    int32_t GetHowManyBossWillBeCreated() const; // in the first wave
    bool IsLastRoom() const;                     // of the main path
    RoomTopologyLocation PrevLocation() const;
    bool IsFastMode() const;
    int32_t GetEventRandomSeed() const;
    Random& GetDiceRandomSeed() const; // for rerolls in shops
    const std::vector<Ref<Portal>>& Portals() const { return portals_; }

private:
    void Leave(RoomTopologyLocation to, const LoadRoomArg& args, BreakPointOption option);
    void FindRecords();
    void Build(battle::MapData data);
    void BuildObstacles();
    void Enter(bool isFirstFloor);
    void OnRoomFirstFrame();
    void CheckTimeout(FP deltaTime);

    void InitGate();
    void InitPortals();
    void CheckGateStyle();
    void ShowPortals(bool forbidMainGate);
    // `place` is the corner next to the gate: 0 or 1.
    void CreatePortal(int32_t place, int32_t riftID, bool hasDoneWaves);
    FPVector2 PlaceOfPortal(int32_t place) const;
    void OnEnterPortal(int32_t portalIndex);
    void OnLeavePortal(int32_t portalIndex);

    IRoomEventReceiver* receiver_;
    std::vector<Ref<Portal>> portals_; // by index
    std::vector<Ref<StaticBody>> walls_;
    Ref<Gate> gate_; // reused for all rooms
    OrderedMap<std::string, int32_t> flags_;
    BreakPointOption option_ = BreakPointOption::None;
    FP durationSinceEnterRoom_;
    int32_t backFromRiftID_ = 0; // the rift that the players are leaving, or 0
    int32_t npcQuestID_ = 0;
    int32_t questSuccess_ = -1; // 0: failed, 1: done, -1: undecided
    bool isFastMode_ = false;
    bool triggeredTimeout_ = false;
    bool isPlayerDead_ = false; // when the snapshot was taken
    bool firstFrame_ = false;
    bool gatheredAll_ = false;
};

} // namespace battle
