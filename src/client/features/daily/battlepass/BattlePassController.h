// Holds the battle pass that the schedule has opened, and carries out its requests. Each rewarded daily quest is one
// point of experience.
#pragma once

#include "base/OwnerScope.h"
#include "client/features/daily/activities/ScheduleActivityBase.h"
#include "client/features/daily/battlepass/ActivityModuleBattlePass.h"
#include "client/services/Requests.h"
#include "framework/mvc/BaseController.h"

namespace client {

class BattlePassData final : public ScheduleActivityBase {
public:
    BattlePassData(Ref<ScheduleActivityData> schedule, Ref<ActivityModuleBattlePass> module)
        : ScheduleActivityBase(std::move(schedule)), BattlePassModule(std::move(module)) {}

    const Ref<ActivityModuleBattlePass> BattlePassModule;

    bool IsActive() const { return ScheduleData->IsActive(); }
};

class BattlePassModel final : public BaseModel {
public:
    Ref<BattlePassData> Data;
    void Reset() override { Data = nullptr; }
};

class BattlePassController final : public BaseController<BattlePassController> {
public:
    void OnAddScheduleModule(ScheduleActivityData& schedule, ActivityModuleBase& module);
    void RefreshByBattlePassActivityData(const protocol::BattlePassActivityData& data);
    // Fetches the player's state again.
    void OnPassDay();

    // Null while no pass is active.
    Ref<BattlePassData> ActiveBattlePassData() const;

    // --- requests about the active pass. Rewards are granted and shown.

    void RequestReward(int32_t index, PassTier tier);
    void RequestRewardAll();
    void RequestExtraReward();
    // Pays with gems.
    void RequestPurchaseLevel(int32_t levels, Action onPurchased = {});
    void OnTierPurchased(PassTier tier);

private:
    void OnModuleInitialize() override;
    void OnModuleUninitialize() override;
    void OnQuestRewarded(int32_t questID);
    void Refresh();

    Ref<BattlePassModel> model_ = Make<BattlePassModel>();
    Requests requests_;
    Subscription questRewarded_;
};

} // namespace client
