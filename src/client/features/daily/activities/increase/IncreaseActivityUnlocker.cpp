// Fetches the boosts of activities that open.
#include "battle/config/ConfigData.h"
#include "client/features/daily/activities/increase/IncreaseActivityController.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "config/records/IncreaseActivityDefine.h"
#include "network/NetManager.h"

namespace client {

namespace {

class IncreaseActivityUnlocker final : public UnlockerBase {
    void InitWithDefine() override;
    void OnAnyOpened() override;
};

} // namespace

UNLOCKER(IncreaseActivityUnlocker)

void IncreaseActivityUnlocker::InitWithDefine() {
    // Locked and open rows alike are awaited; the gate is the same one that IsUnlock asks.
    for (const config::IncreaseActivityDefine& activity : battle::ConfigData().IncreaseActivity)
        Await(LockGate::Of(activity));
}

void IncreaseActivityUnlocker::OnAnyOpened() {
    // The request carries no arguments. The refresh follows directly and not in a reply handler,
    // because the active privileges are computed from the gates and the clock, not from an answer.
    network::NetManager::Call<protocol::MessageID::UnlockIncreaseActivity>({}, {});
    IncreaseActivityController::Instance().RefreshData();
}

} // namespace client
