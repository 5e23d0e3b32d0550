// Fetches capsule machines that open.
#include "battle/config/ConfigData.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/features/shop/gacha/GashaponController.h"
#include "client/session/PlayerController.h"
#include "config/records/GashaponDefine.h"

namespace client {

namespace {

class GachaPoolUnlocker final : public UnlockerBase {
    void InitWithDefine() override;
    void OnUnlockEventTrigger(const UnlockConditionData& data) override;
};

} // namespace

UNLOCKER(GachaPoolUnlocker)

void GachaPoolUnlocker::InitWithDefine() {
    // Registers the condition type of each machine, so that progress of these types triggers the
    // check below.
    for (const config::GashaponDefine& pool : battle::ConfigData().Gashapon) RegisteredTypes.Add(pool.UnlockCondition);
}

void GachaPoolUnlocker::OnUnlockEventTrigger(const UnlockConditionData&) {
    for (const config::GashaponDefine& pool : battle::ConfigData().Gashapon) {
        // Null if the player's data doesn't have this machine yet, which counts as not shown.
        const auto known = GashaponController::Instance().GetGashaponPoolByID(pool.ID);
        // The gate is open by the local table, but the player's data doesn't show the machine. The
        // request isn't tied to one machine, so the first match ends the loop and several openings
        // cost one request.
        if (!(known && known->IsShow()) && LockGate::Of(pool).IsOpen())
            return PlayerController::Instance().RequestRefreshGameData(protocol::GameDataRefreshType::RefreshAny);
    }
}

} // namespace client
