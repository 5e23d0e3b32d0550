// The values that RoomTrackController answers.
#include "base/Text.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/levels/IRoomInfo.h"
#include "battle/rundata/RGDataManager.h"
#include "battle/rundata/SkillProto.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameEnvironment.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/LevelRecordModel.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/adventure/map/RegionData.h"
#include "client/run/CurrentRun.h"
#include "client/run/RogueLikeGame.h"
#include "client/run/RunRecords.h"
#include "client/run/tracking/RoomTrackController.h"
#include "client/run/tracking/TimeRecorder.h"
#include "config/enums/AdventureQuitType.h"
#include "config/enums/SkillSlot.h"
#include "config/enums/Token.h"
#include "config/records/SkillCollectionDefine.h"

#include <algorithm>

namespace client {

namespace {

// Gives -1 without an own player, so that this can be told from a player who holds 0 of the token.
int32_t OwnTokenCount(config::Token token) {
    const auto player = battle::RGDataManager::Instance().MyOwnPlayer();
    return player ? player->Inventory.GetToken(token) : -1;
}

int32_t CarriedSkillID(config::SkillSlot slot) {
    const Ref<battle::SkillProto> skill = battle::GameCoreFacade::Creature.GetPlayerAttachedWeapon(slot);
    return skill && skill->Cfg ? skill->Cfg->ID : -1;
}

} // namespace

// --- where the player is

config::PlayMode RoomTrackController::curPlayMode() const {
    // PlayMode is read only from a booted run; until then the answer is the enum value with the
    // number 0.
    const CurrentRun& run = CurrentRun::Instance();
    return run.IsBooted() ? run.PlayMode : config::PlayMode{};
}

int32_t RoomTrackController::now_region_id() const {
    // Only adventure mode looks up a region. The other modes answer 0, as does a level for which
    // no region data is found.
    if (curPlayMode() != config::PlayMode::Adventure) return 0;
    const int32_t levelID = AdventureController::Instance().ChallengeLevelID();
    const auto region = RegionController::Instance().GetRegionDataByLevelID(levelID);
    return region ? region->ID : 0;
}

int32_t RoomTrackController::now_level_id() const {
    return CurrentRun::Instance().LevelID;
}

int32_t RoomTrackController::now_stage_no() const {
    if (!room_) return -1;
    // An infinite run gives infiniteFloor as it stands; otherwise an index is turned into a count,
    // so index 0 is reported as 1. Without a room the answer was already -1.
    return curPlayMode() == config::PlayMode::Infinite ? room_->infiniteFloor : room_->location.mainPathFloorIndex + 1;
}

// Returns a copy that outlives the run data. Without run data the list is empty, and now_pp hands
// that empty list on.
std::vector<battle::ChallengeProto> RoomTrackController::now_level_challenge() const {
    const auto& run = battle::RGDataManager::Instance().RGData;
    return run ? run->Challenges : std::vector<battle::ChallengeProto>();
}

int32_t RoomTrackController::now_pp() const {
    return SumChallengePP(now_level_challenge());
}

// --- what the player has

int32_t RoomTrackController::new_hero_id() const {
    // Asks the run data, not player_ as remain_hp_ratio does, so the two need separate null
    // checks. The fallback here is 0, not -1.
    const auto player = battle::RGDataManager::Instance().MyOwnPlayer();
    return player ? player->HeroID : 0;
}

int32_t RoomTrackController::coin_num() const {
    return OwnTokenCount(config::Token::Silver);
}

int32_t RoomTrackController::now_score() const {
    return OwnTokenCount(config::Token::Score);
}

int32_t RoomTrackController::final_score() const {
    return OwnTokenCount(config::Token::ScoreWithExtra);
}

float RoomTrackController::remain_hp_ratio() const {
    return player_ ? player_->LifeRate().ToFloat() : -1;
}

int32_t RoomTrackController::carry_attack_id() const {
    return CarriedSkillID(config::SkillSlot::Attack);
}

int32_t RoomTrackController::carry_smash_id() const {
    return CarriedSkillID(config::SkillSlot::Smash);
}

int32_t RoomTrackController::carry_special_id() const {
    return CarriedSkillID(config::SkillSlot::Special);
}

// --- times

int64_t RoomTrackController::GetTotalTime(const std::string& key) const {
    return levelRecordModel_->GetTotalTime(key);
}

int32_t RoomTrackController::level_fighting_seconds() const {
    // Also while the run is paused: the pause menu shows this time.
    const float running = std::max(0.0f, TimeRecorder::Instance().GetRecordTime(TimeRecorderKey::RoomFightTime));
    // Adding 0.5 before the cast rounds the running part to the nearest second: with 120 stored
    // and the timer at 7.6, 8.1 becomes 8 and the answer is 128. A missing timer reads -1, which
    // the max above turns into 0, so it takes nothing off the total.
    return static_cast<int32_t>(GetTotalTime(TimeRecorderKey::RoomFightTime)) + static_cast<int32_t>(running + 0.5f);
}

// Nothing is added for a timer that is still going, unlike in level_fighting_seconds.
// level_events_seconds works the same way.
int32_t RoomTrackController::level_idle_seconds() const {
    return static_cast<int32_t>(GetTotalTime(TimeRecorderKey::HangOutShopTime));
}

int32_t RoomTrackController::level_events_seconds() const {
    return static_cast<int32_t>(GetTotalTime(TimeRecorderKey::EventInteractTime));
}

int64_t RoomTrackController::level_clear_level_seconds() const {
    return levelRecordModel_->GetClearLevelTime();
}

float RoomTrackController::GetFightTimeInCurrentRoom() const {
    const float running = TimeRecorder::Instance().GetRecordTime(TimeRecorderKey::RoomFightTime);
    // A timer at 0 counts as present; only the -1 of a missing or unstarted one falls back to
    // savedRoomFightTime_. With the timer at 4 and 12 saved the answer is 4, and without the timer
    // it is 12. The outer max covers a negative saved value.
    return std::max(0.0f, running >= 0 ? running : savedRoomFightTime_); // a keepers' room has no fight
}

float RoomTrackController::GetTotalTimeSinceStart() const {
    const auto room = battle::GameCoreFacade::Level.GetCurrentRoomInfo();
    if (!room) return 0;
    // From Cleared on, the stored clear time replaces the sum below. The comparison depends on the
    // order of GameStatus, so a new status must be placed with that in mind.
    if (battle::GameEnvironment::Status() >= battle::GameStatus::Cleared)
        return static_cast<float>(level_clear_level_seconds());
    const float inRoom = TimeRecorder::Instance().GetRecordTime(TimeRecorderKey::TimeSinceEnterRoom);
    // The current room is excluded from the stored total because the running timer supplies its
    // time; otherwise stored time of this room would count twice. With 300 stored for other rooms
    // and 12.5 in this one, the sum is 312.5.
    return static_cast<float>(levelRecordModel_->GetTotalTimeExclude(room->Location())) + std::max(0.0f, inRoom);
}

config::AdventureQuitType RoomTrackController::GetQuitType(QuitReason reason) {
    // Reasons are carried over by number, so Manual to Pass must match the numbers of
    // AdventureQuitType. A reason below Manual or above Pass becomes 0.
    const bool isKnown = reason >= QuitReason::Manual && reason <= QuitReason::Pass;
    return config::AdventureQuitType{isKnown ? static_cast<int32_t>(reason) : 0};
}

// --- for developers

std::string RoomTrackController::GetParams(int32_t coinNum) const {
    std::string text;
    const auto line = [&](std::string_view name, auto value) { text += Format("{0}: {1}\n", name, value); };
    line("now_region_id", now_region_id());
    line("now_level_id", now_level_id());
    line("now_stage_no", now_stage_no());
    line("now_room_id", now_room_id());
    // The caller's count, not coin_num(): the report of a closed window passes the silver from its
    // opening instead of the present amount.
    line("coin_num", coinNum);
    line("now_score", now_score());
    line("final_score", final_score());
    line("now_pp", now_pp());
    line("remain_hp_ratio", remain_hp_ratio());
    line("carry_attack_id", carry_attack_id());
    line("carry_smash_id", carry_smash_id());
    line("carry_special_id", carry_special_id());
    line("open_pause_ui_count", open_pause_ui_count);
    line("clear_to_npc_show_seconds", clear_to_npc_show_seconds);
    line("doctor_cure_count", doctor_cure_count);
    line("use_smash_count", use_smash_count);
    line("use_special_count", use_special_count);
    line("dodge_count", dodge_count);
    line("new_hero_id", new_hero_id());
    return text;
}

std::string RoomTrackController::GetStopWatchText() const {
    const TimeRecorder& timers = TimeRecorder::Instance();
    std::string text;
    const auto line = [&](std::string_view name, auto seconds) {
        text += Format("{0}: {1:f2}\n", name, static_cast<double>(seconds));
    };
    line("EventInteractTime", timers.GetRecordTime(TimeRecorderKey::EventInteractTime));
    line("HangOutShopTime", timers.GetRecordTime(TimeRecorderKey::HangOutShopTime));
    line("RoomFightTime", timers.GetRecordTime(TimeRecorderKey::RoomFightTime));
    line("level_fighting_seconds", level_fighting_seconds());
    line("level_idle_seconds", level_idle_seconds());
    line("level_events_seconds", level_events_seconds());
    line("level_clear_level_seconds", level_clear_level_seconds());
    line("totaltime_since_start", GetTotalTimeSinceStart());
    line("current_room_fight_time", GetFightTimeInCurrentRoom());
    // A tenth line, in Beat mode alone. StopWatchOverlay draws a background for ten lines, so a
    // further one needs a taller box.
    if (curPlayMode() == config::PlayMode::Beat)
        line("beat_timer", battle::GameCoreFacade::Racing.GetBeatTimer().ToFloat());
    return text;
}

} // namespace client
