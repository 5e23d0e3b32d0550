// The lobby: where players are between their runs. One that was interrupted is offered first, or goes on at once.
#pragma once

#include "base/OwnerScope.h"
#include "client/Names.h"
#include "client/run/RunOptions.h"
#include "framework/stage/StageManager.h"

#include <cstdint>
#include <string>

namespace config {
enum class PlayMode : int32_t;
}

namespace client {

class HallStage final : public StageBase {
public:
    void OnEnter() override;
    void OnExit() override;

private:
    // What the server says of an interrupted run; level 0: there is none.
    struct Interrupted {
        BootQuitOption option = BootQuitOption::None;
        int32_t levelID = 0;
        int32_t resumeCount = 0;
        std::string fightID;
    };

    Task<> Enter();
    Task<Interrupted> CheckBreakPoint();
    Task<bool> ResumeFightAutomatically(Interrupted run);
    Task<> LoadStage(Interrupted run);
    static void OfferResume(const Interrupted& run);
    static void ShowRestIsMissing();

    OwnerScope visit_;
};

} // namespace client
