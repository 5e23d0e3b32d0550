// The stage between the login and the hall: features prepare their data, and new players start their first fight.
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
