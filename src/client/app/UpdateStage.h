// Asks the entry server whether and where the player may log in, and updates the game's files.
#pragma once

#include "base/OwnerScope.h"
#include "client/Names.h"
#include "client/services/LoadMessage.h"
#include "framework/stage/StageManager.h"

#include <optional>

namespace protocol {
struct EntryRsp;
struct VersionInfo;
} // namespace protocol

namespace client {

class UpdateStage final : public StageBase {
public:
    void OnEnter() override;
    void OnExit() override;

private:
    enum class Result { Done, AskAgain, Failed };

    Task<> Enter();
    Task<std::optional<protocol::EntryRsp>> CheckEntry();
    static Task<> ShowTerms(const protocol::EntryRsp& entry);
    static Task<protocol::EntryRsp> WaitForMaintenance(protocol::EntryRsp entry);
    static bool CheckVersion(const protocol::EntryRsp& entry);
    Task<Result> UpdateResources();
    Task<bool> UpdateManifest();
    Task<bool> Download();
    void CheckEventTrack() const;
    Task<> OnUpdateStageDone();

    OwnerScope visit_;
    bool hasModels_ = false; // models are created once per process
    bool isUpdateRes_ = false;
    int32_t checkEntryTimes_ = 0;
    LoadMessage message_;
};

} // namespace client
