// Saves the run at its save points, first with the server, then on the device; and resumes one that was interrupted.
//
//   breakPoints.SetBreakPoint(BreakPointType::OpenDoor, {}, ShowGate, GameStatus::Cleared);
//   breakPoints.RequestResumeFight(BootQuitOption::None, playMode, levelID, RequestAchirveType::Normal, onLoaded);
#pragma once

#include "base/Delegate.h"
#include "base/OwnerScope.h"
#include "battle/rundata/GameArchive.h"
#include "client/features/adventure/BattleBreakPointModel.h"
#include "client/run/RunOptions.h"
#include "framework/mvc/BaseController.h"

#include <functional>
#include <optional>

namespace protocol {
struct RaiseFightEventC2S_Item;
struct ResumeFightResult;
struct RoomLocation;
} // namespace protocol

namespace client {

struct MakeBreakPointOption {
    bool giveUpFinalRoomRechallenge = false;
    bool makePrivelegeArchive = false; // another one, from which the final boss can be fought again
};

enum class RequestAchirveType : int32_t { Normal, Privilege };
BASE_ENUM(RequestAchirveType, Normal, Privilege)

class BattleBreakPointController final : public BaseController<BattleBreakPointController> {
public:
    // What came of it: level 0 when the run can't be resumed.
    using ResumeCall =
        std::function<void(BootQuitOption option, int32_t levelID, int32_t resumeCount, const std::string& fightID)>;

    void OnModuleInitialize() override { model_ = Ref<BattleBreakPointModel>(GetModel<BattleBreakPointModel>()); }
    BattleBreakPointModel& Model() { return *model_; }

    void SetLevelAndMode(int32_t levelID, Ref<battle::Mode> mode);
    // Where the last snapshot goes on; before the first floor without one.
    battle::RoomTopologyLocation LocationInfo() const;
    int32_t PassedFloorIndex() const { return LocationInfo().mainPathFloorIndex; }
    int32_t GetInfiniteModeFloor() const;

    // `saveFightCall` comes once the run may go on: at once where nothing is to be saved.
    void SetBreakPoint(battle::BreakPointType type, MakeBreakPointOption option, Action saveFightCall,
                       battle::GameStatus status);
    void RequestUploadFightDataBeforeStopFight(Action callback);

    bool HasResumeBreakPoint(config::PlayMode& playMode, int32_t& levelID) const;
    void RequestResumeFight(BootQuitOption option, config::PlayMode playMode, int32_t levelID,
                            RequestAchirveType archiveType, ResumeCall resumeCall);
    // The server forgets an interrupted run.
    void RequestDropFight(int32_t levelID, config::PlayMode playMode);
    // The final boss is fought again, for one of the tries that are left.
    Task<> RequestDecreaseFinalBossRoomRechallengeCount(int32_t levelID);
    // The server counts how often a run was resumed.
    void RequestIncreaseResumeCount(int32_t levelID);
    void ResumeFight(BootQuitOption option, int32_t resumeLevelID, const std::string& fightID);
    // The run to boot from the snapshot. None without a sound one.
    Ref<battle::RGData> GeneratePlayer() const;

private:
    using Item = protocol::RaiseFightEventC2S_Item;

    Task<> Save(std::vector<Item> items, std::string data, Action saveFightCall);
    Task<> UploadFightData(Action callback);
    Task<> Resume(BootQuitOption option, config::PlayMode playMode, int32_t levelID, RequestAchirveType archiveType,
                  ResumeCall resumeCall);
    bool SetResume(const protocol::ResumeFightResult& resume, config::PlayMode playMode, bool isPrivilegeArchive);
    bool SetupBattleInfo(int32_t levelID, config::PlayMode playMode, int32_t resumeCount);
    bool NeedsSaving(battle::BreakPointType type) const;

    Ref<BattleBreakPointModel> model_ = Make<BattleBreakPointModel>();
    OwnerScope requests_;
};

} // namespace client
