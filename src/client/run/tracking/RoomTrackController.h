// Follows a single-player run room by room for the analytics reports, the in-run quests, the pause and score views and
// the recorder: where the player is, what the player carries, and the real time spent fighting, idling and in room
// events. The times are stored in the level record, so they survive a resume.
//
// The values are named after the analytics properties that carry them. They can also be read outside a run.
#pragma once

#include "base/OwnerScope.h"
#include "battle/levels/RoomTopologyLocation.h"
#include "battle/rundata/ChallengeProto.h"
#include "client/Names.h"
#include "client/run/RunOptions.h"
#include "framework/mvc/BaseController.h"

#include <optional>
#include <string>
#include <vector>

namespace battle {
class IPlayerCreatureInfo;
class IRoomInfo;
class ISkillInfo;
} // namespace battle
namespace config {
enum class AdventureQuitType : int32_t;
enum class PlayMode : int32_t;
enum class RoomClearEvent : int32_t;
} // namespace config

namespace client {

class LevelRecordModel;

class RoomTrackController final : public BaseController<RoomTrackController> {
public:
    RoomTrackController();
    ~RoomTrackController() override;

    void OnModuleInitialize() override;
    void OnModuleUninitialize() override { tracking_.End(); }

    void Register(int32_t levelID, config::PlayMode playMode);
    // With yieldBattle the run will be resumed, and keeps its level record.
    void Unregister(int32_t levelID, config::PlayMode playMode, bool yieldBattle);
    // Stops the current timer and stores its reading. Call when the run's outcome is decided.
    void QuitAdventureStopTimeRecord();
    // Time that is paused doesn't count, whatever pauses the run.
    void OnRunPaused(bool isPaused);

    // In seconds.
    float GetTotalTimeSinceStart() const;
    float GetFightTimeInCurrentRoom() const;
    int64_t GetTotalTime(const std::string& key) const;

    static config::AdventureQuitType GetQuitType(QuitReason reason);
    // The tracked values, one a line, for the log.
    std::string GetParams(int32_t coinNum) const;
    // The lines of the developer display.
    std::string GetStopWatchText() const;

    config::PlayMode curPlayMode() const;
    int32_t now_region_id() const; // 0 outside the adventure mode
    int32_t now_level_id() const;
    int32_t now_pp() const;
    std::vector<battle::ChallengeProto> now_level_challenge() const;
    int32_t new_hero_id() const;

    // These return -1 while there is no room, player or skill.
    int32_t now_stage_no() const; // the floor, from 1
    int32_t now_room_id() const { return room_ ? room_->id : -1; }
    int32_t coin_num() const;
    int32_t now_score() const;
    int32_t final_score() const; // with the perception bonus
    float remain_hp_ratio() const;
    int32_t carry_attack_id() const;
    int32_t carry_smash_id() const;
    int32_t carry_special_id() const;

    int32_t level_fighting_seconds() const;
    int32_t level_idle_seconds() const;
    int32_t level_events_seconds() const;
    int64_t level_clear_level_seconds() const;

    // Counted in the current room.
    int32_t open_pause_ui_count = 0;
    int64_t clear_to_npc_show_seconds = 0;
    int32_t doctor_cure_count = 0;
    int32_t use_smash_count = 0;
    int32_t use_special_count = 0;
    int32_t dodge_count = 0;

private:
    // Copied from the room, which the core may destroy before the next one is reported.
    struct TrackedRoom {
        battle::RoomTopologyLocation location;
        int32_t id = 0;
        int32_t infiniteFloor = 0;
    };

    void ListenToBattle();
    void ListenToViews();
    void SetRoom(const battle::IRoomInfo& room);
    void OnRoomLoading(battle::IRoomInfo* room);
    void OnRoomLoaded(battle::IRoomInfo* room, bool passed, bool hasBossPerformance);
    void OnBattleStageBegin();
    void OnSkillConstructed(battle::ISkillInfo* skill);
    void EndFight(const battle::IRoomInfo* room);
    void OnOpenDoor();
    void OnEnterDoor(battle::IRoomInfo* room, bool passed);
    void OnOpenPauseUI(bool isLosingFocus);
    void OnClosePauseUI();
    void OnOpenShopUI(config::RoomClearEvent roomClearEvent);
    // Returns the whole seconds for which the room event's window was open, or -1.
    int32_t OnRoomEventClosed();
    void Store(const std::string& key, int64_t seconds);

    WeakRef<battle::IPlayerCreatureInfo> player_;
    std::optional<TrackedRoom> room_;
    Ref<LevelRecordModel> levelRecordModel_;
    float savedRoomFightTime_ = 0;
    bool endFightTime_ = false; // this room's fight has ended
    OwnerScope tracking_;       // from Register to Unregister
};

} // namespace client
