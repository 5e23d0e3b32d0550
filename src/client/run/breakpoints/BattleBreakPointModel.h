// The state of the run that is being played, saved or resumed, and the list of interrupted runs.
#pragma once

#include "base/TypeInfo.h"
#include "battle/levels/Mode.h"
#include "battle/rundata/BreakPoint.h"
#include "battle/shell/GameEnvironment.h"
#include "client/Names.h"
#include "config/enums/PlayMode.h"
#include "framework/mvc/BaseModel.h"
#include "protocol/Types.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace client {

struct DPTaskArchive;

struct BreakPointHelper {
    // Counted from 1; 0 without a snapshot.
    static int32_t GetInfiniteModeFloor(const battle::BreakPoint* breakPoint) {
        return breakPoint ? breakPoint->Basic.InfiniteModeFloor : 0;
    }
};

class BattleBreakPointModel final : public BaseModel {
public:
    struct Bp {
        config::PlayMode PlayMode = config::PlayMode::Others;
        int32_t LevelID = 0;
        bool operator==(const Bp&) const = default;
        std::string ToString() const;
        BASE_RECORD(Bp, PlayMode, LevelID)
    };

    std::vector<Bp> Bps; // the interrupted runs, in the server's order
    int32_t LevelID = 0;
    int32_t ModeID = 0;
    int32_t HeroID = 0;
    battle::GameStatus GameStatus{}; // at the last save
    int32_t TicketsCostNum = 0;
    int32_t ResumeCount = 0;
    int32_t FinalRoomRechallengeCount = 0;
    std::string FightID; // without the fight number
    Ref<battle::Mode> Mode;
    Ref<battle::BreakPoint> Breakpoint;                 // the last snapshot saved or loaded
    std::shared_ptr<const DPTaskArchive> DpTaskArchive; // the state of its quests; may be null
    config::PlayMode PlayMode{};
    bool AwaitingResumePrivilege = false; // the next entry of the hall resumes the run before its final boss
    bool IsPrivilegeArchive = false;      // the run was resumed before its final boss
    std::string Key;                      // encrypts the run's files; never stored
    std::optional<Bp> QuickResumeBp;      // the run that the client was last in; kept in the player archive
    // Runs that were left because they could not go on. The hall doesn't resume them before the next login.
    std::vector<Bp> SuspendedBps;

    int64_t RandomSeed() const { return Mode ? Mode->Seed : 0; }
    int32_t PassedFloorID() const { return Breakpoint ? Breakpoint->Basic.LevelConstData.PassedFloorID : 0; }
    int32_t InfiniteModeID() const { return Breakpoint ? Breakpoint->Basic.LevelConstData.InfiniteModeID : 0; }

    // After login. Without a list only the quick-resume record is loaded.
    void Init(std::optional<std::vector<Bp>> bps);
    void AddBattleBreakPoint(config::PlayMode playMode, int32_t levelID);
    // Drops the snapshot. With quitDirectly the run stays in Bps, so it can be resumed.
    void ClearBattleBreakPoint(config::PlayMode playMode, int32_t levelID, bool quitDirectly);
    void SetQuickResumeBp(config::PlayMode playMode, int32_t levelID);
    void ClearQuickResumeBp();
    void ClearDPTaskArchive() { DpTaskArchive = nullptr; }
    void Reset() override;

    // What results that were settled late have brought, and the best score among them in the points race.
    std::vector<protocol::Stuff> LateRewards;
    int32_t LateRaceScore = 0;

private:
    void SaveQuickResumeBp() const;
};

} // namespace client
