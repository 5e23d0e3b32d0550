// Saves the run at its save points, first on the device and then with the server, and resumes interrupted runs.
//
//   breakPoints.SetBreakPoint(BreakPointType::OpenDoor, {}, ShowGate, GameStatus::Cleared);
//
//   const ResumeResult run = co_await breakPoints.RequestResumeFight(playMode, levelID, RequestAchirveType::Normal);
//   if (run.IsLoaded()) breakPoints.ResumeFight(BootQuitOption::None, run.levelID, run.fightID);
//
// What is saved and loaded is the CurrentRun. Model() lists the interrupted runs.
#pragma once

#include "base/Delegate.h"
#include "battle/rundata/GameArchive.h"
#include "client/run/CurrentRun.h"
#include "client/run/RunOptions.h"
#include "client/run/breakpoints/BattleBreakPointModel.h"
#include "client/services/Requests.h"
#include "framework/mvc/BaseController.h"
#include "protocol/Request.h"

#include <optional>
#include <string>
#include <vector>

namespace battle {
class IRoomInfo;
}

namespace client {

struct MakeBreakPointOption {
    bool giveUpFinalRoomRechallenge = false;
    bool makePrivelegeArchive = false; // also keep a copy from which the final boss can be fought again
};

// A snapshot that is ready to be reported and written.
struct PendingSave {
    std::optional<protocol::RaiseFightEventC2S_Item> normalItem;
    std::optional<protocol::RaiseFightEventC2S_Item> privilegeItem;
    std::string snapshotBytes; // zipped JSON
    std::string taskBytes;     // JSON; empty if there is no quest archive
};

enum class RequestAchirveType : int32_t { Normal, Privilege, NormalAndCheckPrivilege };
BASE_ENUM(RequestAchirveType, Normal, Privilege, NormalAndCheckPrivilege)

struct ResumeResult {
    enum class Outcome {
        Unavailable, // the server gave no resume record; keep the run and try again later
        Unreadable,  // the local files are damaged, or of an earlier run than the one that another device has saved
        Loaded,
    };

    Outcome outcome = Outcome::Unavailable;
    int32_t levelID = 0;
    int32_t resumeCount = 0;
    std::string fightID = {}; // with the number of this resume

    bool IsLoaded() const { return outcome == Outcome::Loaded; }
};

class BattleBreakPointController final : public BaseController<BattleBreakPointController> {
public:
    static constexpr const char* RaiseFightEventBadNetworkTag = "OpenDoorBadNetwork";

    void OnModuleInitialize() override { model_ = Ref<BattleBreakPointModel>(GetModel<BattleBreakPointModel>()); }
    void OnModuleUninitialize() override { requests_.Cancel(); }
    BattleBreakPointModel& Model() { return *model_; }

    void SetLevelAndMode(int32_t levelID, Ref<battle::Mode> mode);
    // Puts the drops, by floor and room, into the mode's rooms. Rooms without drops keep their goods.
    void SetModeDropList(const std::vector<std::vector<std::vector<battle::StuffProto>>>& dropList);
    bool HasBreakPoint(config::PlayMode playMode, int32_t levelID) const;

    // --- the held snapshot

    // Where the run goes on; before the first floor without a snapshot.
    battle::RoomTopologyLocation LocationInfo() const;
    int32_t PassedFloorIndex() const { return LocationInfo().mainPathFloorIndex; }
    int32_t GetInfiniteModeFloor() const { return BreakPointHelper::GetInfiniteModeFloor(run_.Breakpoint.Get()); }
    bool IsPlayerDead() const; // true without a snapshot
    int32_t GetScore() const;
    int32_t GetPP() const;

    // --- saving

    // saveFightCall runs once the run may go on, at once if nothing needs saving. After a refused save the player
    // retries, or leaves the run; it is then not called.
    void SetBreakPoint(battle::BreakPointType type, MakeBreakPointOption option, Action saveFightCall,
                       battle::GameStatus status);
    // Takes a snapshot without sending it. The caller sends normalItem and then calls SaveLocal. If there is no such
    // item, saveFightCall runs at once.
    PendingSave GenBreakPointMsg(battle::BreakPointType type, const Action& saveFightCall, battle::GameStatus status);
    // Keeps a snapshot that the player pays for until the answer has come.
    void SaveBeforeReport(const PendingSave& save) const;
    // Writes the files if the server has accepted the save.
    void SaveLocal(const PendingSave& save, protocol::Code code) const;
    static bool IsBossRoom(const battle::IRoomInfo* room);
    // False for races, hunts and other short runs, which can't be resumed.
    bool HasSavePoints() const;

    // The score and the heroes played.
    protocol::RaiseFightEventC2S ReportsBeforeStopFight() const;
    // Returns false if that was refused and the player chose to leave.
    Task<bool> RequestUploadFightDataBeforeStopFight();
    // The server has counted this progress, so that a run which is resumed in spite of it must not add it again.
    void OnQuestsReported(const OrderedMap<int32_t, int32_t>& progress);

    // --- resuming

    bool HasResumeBreakPoint(config::PlayMode& playMode, int32_t& levelID) const;
    // Returns nullopt if the request fails.
    Task<std::optional<protocol::RaiseFightEventS2C>> RequestGetResumeBreakPoint(config::PlayMode playMode,
                                                                                 int32_t levelID,
                                                                                 bool usePrivilegeArchive);
    // Loads the run into CurrentRun. On failure a tip has already been shown.
    Task<ResumeResult> RequestResumeFight(config::PlayMode playMode, int32_t levelID, RequestAchirveType archiveType);
    void ResumeFight(BootQuitOption option, int32_t resumeLevelID, const std::string& fightID);
    // Builds the run data from the held snapshot. Returns null if no run can go on from it.
    Ref<battle::RGData> GeneratePlayer() const;
    void RequestIncreaseResumeCount(int32_t levelID);
    // Gives an interrupted run up without settling it.
    void RequestDropFight(int32_t levelID, config::PlayMode playMode);

    // --- fighting the final boss again

    bool CanRechallengeFinalBossRoom() const;
    // Leaves the battle for the hall, which then resumes from the privileged snapshot.
    void PrepareResumingPrivilegeArchive();
    // Spends one re-challenge. If the server refuses, nothing changes and false is returned.
    Task<bool> RequestDecreaseFinalBossRoomRechallengeCount(int32_t levelID);

private:
    using Item = protocol::RaiseFightEventC2S_Item;

    protocol::RaiseFightEventC2S FightEventRequest(int32_t levelID, std::vector<Item> items) const;
    int32_t SavedTokenCount(config::Token token) const;

    // BattleBreakPointController.cpp
    PendingSave SetBreakPointRaw(battle::BreakPointType type, MakeBreakPointOption option, battle::GameStatus status);
    void RecordFloorProgress(const battle::BreakPoint& snapshot) const;
    std::string GenTaskBytes(battle::GameStatus status);
    bool NeedsSaving(battle::BreakPointType type) const;
    Task<> SendSave(PendingSave save, Action saveFightCall);
    Task<protocol::Code> ReportSave(PendingSave save, Action onDelay);
    Task<bool> ReportBeforeStopFight(Item item);

    // BattleBreakPointResume.cpp
    Task<ResumeResult> LoadRun(config::PlayMode playMode, int32_t levelID, bool isPrivilegeArchive);
    bool SetResume(const protocol::ResumeFightResult& resume, config::PlayMode playMode, bool isPrivilegeArchive);
    bool SetupBattleInfo(int32_t levelID, config::PlayMode playMode, int32_t resumeCount);
    void LoadTaskArchive(int32_t levelID, config::PlayMode playMode);

    CurrentRun& run_ = CurrentRun::Instance();
    Ref<BattleBreakPointModel> model_ = Make<BattleBreakPointModel>();
    Requests requests_;
};

} // namespace client
