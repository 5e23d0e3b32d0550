// Loads what an update may have changed: the configuration, the battle's tables and the shared UI packages.
#pragma once

#include "base/OwnerScope.h"
#include "client/Names.h"
#include "client/services/LoadMessage.h"
#include "framework/stage/StageManager.h"

namespace client {

class LoadingStage final : public StageBase {
public:
    void OnEnter() override;
    void OnExit() override;

private:
    Task<> InitializeForEnterGame();
    static void LoadTables();
    static void ApplyPatches();
    static void LoadBattleTables();

    OwnerScope visit_;
    OwnerScope readingAhead_; // goes on in the next stages
    bool hasReadAhead_ = false;
    LoadMessage message_;
};

} // namespace client
