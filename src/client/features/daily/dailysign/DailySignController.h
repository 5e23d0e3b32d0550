// The daily sign-in: a cycle of days, each with a reward. It advances by one on every logic day on which the player
// comes, and begins again after the last. Its window opens by itself once a day while a reward waits.
#pragma once

#include "client/features/daily/activities/ActivityPopups.h"
#include "client/features/daily/activities/IActivityEntry.h"
#include "client/services/Requests.h"
#include "framework/mvc/BaseController.h"
#include "network/HeartbeatRetry.h"

#include <set>

namespace config {
struct DailySignDefine;
}
namespace protocol {
struct DailySignData;
}

namespace client {

class DailySignClientData final : public IActivityEntry {
public:
    std::set<int32_t> RewardState; // the claimed days, from 0
    int64_t LastSignTimestamp = 0; // of the server's clock
    int32_t SignTimes = 0;         // days in this cycle

    // Whether a day waits to be claimed.
    bool HasReward() const;

    std::string Name() const override;
    std::string EndTimeText() const override { return {}; }
    bool Eternal() const override { return true; }
    bool RedPointState() const override { return HasReward(); }
    std::string IconUrl() const override;
    void OnClickEntry() override;
    bool TryClaim() override;
};

class ActivityModel_DailySign final : public BaseModel {
public:
    Ref<DailySignClientData> SignData; // null until the player's first sign-in
    void Reset() override { SignData = nullptr; }
};

class DailySignController final : public BaseController<DailySignController>, public ActivityPopups {
public:
    static const config::DailySignDefine& Define();
    static int32_t CycleLength();
    static bool IsUnlocked();

    void InitByDailySignData(const protocol::DailySignData& data);
    // Signs for today, unless that was done. The server keeps the count.
    void RefreshDailySign();
    // Begins the first cycle if the feature is open. Null while it is locked.
    Ref<DailySignClientData> Data();

    // Claims all days that wait, and shows what they have brought.
    void ClaimRewards();

    bool CanPopupDailySign();
    static void UpdatePopupTime();
    std::string AutoEjectName() const override { return "DailySignController"; }

private:
    void OnModuleInitialize() override { model_ = GetModel<ActivityModel_DailySign>(); }
    void OnModuleUninitialize() override {
        requests_.Cancel();
        retry_.Stop();
    }
    std::vector<int32_t> GetPlayable() const override;
    void ShowPopup(int32_t id, ShowEnd end) override;
    void SetSignData(const protocol::DailySignData& data);
    void FetchSignData();
    void Refresh();
    Task<> RequestRewards();

    Ref<ActivityModel_DailySign> model_ = Make<ActivityModel_DailySign>();
    Requests requests_;
    bool isClaiming_ = false;
    network::HeartbeatRetry retry_{Bind<&DailySignController::RefreshDailySign>(this)};
};

} // namespace client
