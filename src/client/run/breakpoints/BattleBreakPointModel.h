// The interrupted runs, which can be resumed. CurrentRun is the one that is played or loaded.
#pragma once

#include "base/TypeInfo.h"
#include "battle/rundata/BreakPoint.h"
#include "client/Names.h"
#include "client/run/CurrentRun.h"
#include "config/enums/PlayMode.h"
#include "framework/mvc/BaseModel.h"
#include "protocol/Types.h"

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace client {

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

    std::vector<Bp> Bps;                  // the interrupted runs, in the server's order
    bool AwaitingResumePrivilege = false; // the next entry of the hall resumes the run before its final boss
    std::optional<Bp> QuickResumeBp;      // the run that the client was last in; kept in the player archive
    // Runs that were left because they could not go on. The hall doesn't resume them before the next login.
    std::vector<Bp> SuspendedBps;

    // After login. Without a list only the quick-resume record is loaded.
    void Init(std::optional<std::vector<Bp>> bps);
    void AddBattleBreakPoint(config::PlayMode playMode, int32_t levelID);
    // Drops the current run's snapshot. With quitDirectly the run stays in Bps, so it can be resumed.
    void ClearBattleBreakPoint(config::PlayMode playMode, int32_t levelID, bool quitDirectly);
    void SetQuickResumeBp(config::PlayMode playMode, int32_t levelID);
    void ClearQuickResumeBp();
    void Reset() override;

    std::vector<protocol::Stuff> LateRewards; // of runs whose settlement the client hasn't seen

private:
    void SaveQuickResumeBp() const;
};

} // namespace client
