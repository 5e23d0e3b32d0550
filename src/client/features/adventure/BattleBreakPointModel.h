// The run that is played, saved or resumed now, and those that were interrupted.
#pragma once

#include "battle/levels/Mode.h"
#include "battle/rundata/BreakPoint.h"
#include "battle/shell/GameEnvironment.h"
#include "client/Names.h"
#include "config/enums/PlayMode.h"
#include "framework/mvc/BaseModel.h"

#include <cstdint>
#include <string>
#include <vector>

namespace client {

class BattleBreakPointModel final : public BaseModel {
public:
    struct Bp {
        config::PlayMode PlayMode = config::PlayMode::Others;
        int32_t LevelID = 0;
        bool operator==(const Bp&) const = default;
        std::string ToString() const;
    };

    std::vector<Bp> Bps; // the interrupted ones, as the server names them
    int32_t LevelID = 0;
    int32_t ModeID = 0;
    int32_t HeroID = 0;
    battle::GameStatus GameStatus{}; // when it was saved last
    int32_t TicketsCostNum = 0;
    int32_t ResumeCount = 0;
    int32_t FinalRoomRechallengeCount = 0;
    std::string FightID;
    Ref<battle::Mode> Mode;
    Ref<battle::BreakPoint> Breakpoint; // the last snapshot
    config::PlayMode PlayMode{};
    bool AwaitingResumePrivilege = false; // the final boss is fought again once the player is back in the hall
    bool IsPrivilegeArchive = false;
    std::string Key; // the files of the run are encrypted with it

    int64_t RandomSeed() const { return Mode ? Mode->Seed : 0; }
    int32_t InfiniteModeID() const { return Breakpoint ? Breakpoint->Basic.LevelConstData.InfiniteModeID : 0; }

    void Init(std::vector<Bp> bps);
    void AddBattleBreakPoint(config::PlayMode playMode, int32_t levelID);
    // Directly: it stays resumable.
    void ClearBattleBreakPoint(config::PlayMode playMode, int32_t levelID, bool quitDirectly);
    void Reset() override;
};

} // namespace client
