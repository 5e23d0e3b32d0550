// Between the login and the hall: every feature prepares what it makes of the player's data. New players go into their
// first fight from here.
#pragma once

#include "base/OwnerScope.h"
#include "client/Names.h"
#include "framework/stage/StageManager.h"

namespace client {

class EntryStage final : public StageBase {
public:
    void OnEnter() override;
    void OnExit() override;

private:
    static Task<> StartFirstFight();

    OwnerScope visit_;
};

} // namespace client
