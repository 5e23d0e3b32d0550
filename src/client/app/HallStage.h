// The lobby: where players are between their runs.
#pragma once

#include "base/OwnerScope.h"
#include "client/Names.h"
#include "framework/stage/StageManager.h"

namespace client {

class HallStage final : public StageBase {
public:
    void OnEnter() override;
    void OnExit() override;

private:
    Task<> LoadStage();
    static void ShowRestIsMissing();

    OwnerScope visit_;
};

} // namespace client
