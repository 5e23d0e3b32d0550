// The first stage: sets up what is needed before anything is shown. Runs once per process.
#pragma once

#include "base/OwnerScope.h"
#include "client/Names.h"
#include "framework/stage/StageManager.h"

namespace client {

class PrepareStage final : public StageBase {
public:
    void OnEnter() override;

private:
    static void InitInstance();
    static void InitConfigs();
    Task<> InitResManager();
    void OnResLoaderCreated();
    static void LoadClientArchive();
    static bool LoadTables();
    static bool PrepareInitFGUI();

    OwnerScope scope_;
    bool isPrepared_ = false;
};

} // namespace client
