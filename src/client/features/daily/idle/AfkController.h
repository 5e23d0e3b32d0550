// Idle production: what heroes bring home while the player is away. The server produces; the client asks for a refresh
// whenever a cycle is due to end.
//
//   AfkController::Instance().ReqAfkRefresh([](bool isUpdated) { ... });
//   AfkController::Instance().ReqAfkReward([](const StuffData::Stuffs& granted) { RewardFlow::Show(granted); });
#pragma once

#include "base/OwnerScope.h"
#include "client/features/daily/idle/AfkModel.h"
#include "framework/mvc/BaseController.h"
#include "network/HeartbeatRetry.h"
#include "protocol/Types.h"

#include <functional>
#include <memory>

namespace client {

class HeroData;
class Requests;

class AfkController final : public BaseController<AfkController> {
public:
    enum class AccelerateType { Ads, ByToken };
    using GrantedCall = std::function<void(const StuffData::Stuffs& granted)>;

    AfkController();
    ~AfkController() override;

    void Refresh(const protocol::AfkData& afkData);

    bool IsUnlocked() const;
    const std::vector<Ref<AfkProject>>& GetAfkProjects() const { return model_->Projects; }
    const std::vector<Ref<AfkSlot>>& GetAfkSlots() const { return model_->SlotLists; }
    // Null, with an error, for an unknown id.
    Maybe<AfkProject> GetAfkProject(int32_t projectID) const;
    Maybe<AfkSlot> GetAfkSlot(int32_t slotId) const;
    // The list that every view shares.
    void SortSlots();

    // --- production

    const StuffData::Stuffs& Rewards() const { return model_->Rewards; }
    int64_t GainTimeDuration() const { return model_->GainTimeDuration; }
    bool HasAnyFullReward() const;
    bool HasAnyReward() const;
    int64_t NextRoundProductionTimestamp() const { return nextRoundProductionTimestamp_; }
    int64_t LastAfkRefreshTime() const { return lastAfkRefreshTime_; }

    // Speed bonuses, as fractions.
    double GetAllTeamAddRate() const;
    double GetPrivilegeAddRate() const;
    double GetTotalAddRate() const { return GetAllTeamAddRate() + GetPrivilegeAddRate(); }
    double GetTotalRate() const { return 1 + GetTotalAddRate(); }
    // Seconds until the shortest cycle ends.
    int32_t GetMinProductionCD() const;

    // --- accelerations

    bool IsGuideFree() const { return model_->IsGuideFree; }
    int32_t TotalFreeTimes() const;
    int32_t LeftFreeTimes() const { return TotalFreeTimes() - model_->UsedAdTimes; }
    int32_t TotalTokenTimes() const;
    int32_t LeftTokenTimes() const { return TotalTokenTimes() - model_->UsedTokenTimes; }
    Ref<StuffData> AccelerateCostToken() const;
    // `cd` gets the seconds left of the cool-down.
    bool CanFreeAdAccelerate(int32_t& cd) const;
    bool CanAccelerate() const;
    bool ShowAdAccelerateNotice() const;
    void SaveAdAccelerateTimestamp();

    // --- the team and the projects

    bool TreasureCanUpgrade() const;
    bool CanDispatch() const;
    bool HasAnyDispatched() const;
    int32_t GetDispatchingNum() const;
    int32_t GetCanDispatchingNum() const;
    // The best of the heroes who are at home, or null.
    Maybe<HeroData> GetHighRateHeroCanDispatch() const;
    bool HasHigherRateCanDispatching() const;
    void OnFightHeroChange();
    bool IncomUnlockShowed() const;
    void SetIncomUnlockShowed(bool isShown);

    // The page of the adventure map's button.
    int32_t GetBtnAfkCtrlIndex() const;

    // --- requests. The callbacks run only on success, except for the refresh's, which gets whether the data is new.

    // Outside the hall, and while a project's upgrade is shown, nothing is sent and the callback doesn't run.
    void ReqAfkRefresh(std::function<void(bool)> afkRefreshCall = {}, bool force = false);
    void ReqAfkReward(GrantedCall afkRewardCall);
    void ReqAfkAccelerate(AccelerateType type, GrantedCall afkAccelerateCall);
    void ReqAfkDispatch(int64_t id, int32_t slotId, Action dispatchCall);
    void ReqAfkRecall(int32_t slotId, Action recallAction);
    void ReqAfkUpgrade(int32_t projectID, Action upgradeCall, Action onFailed = {});
    void ReqAfkUnlockProject(int32_t projectID);

    void ResetByCustomOfTheClock();

private:
    void OnModuleInitialize() override;
    void OnModuleUninitialize() override;
    void StartTimers();
    void RegisterProductionTimestampEvent();
    void RegisterAdAccelerateTimestampEvent();
    void RefreshProduction();
    std::vector<int32_t> ProjectsToUnlock() const;
    void UnlockProjects();
    bool IsAccelerationOpen() const;
    int32_t CountFreeHeroes() const;

    Ref<AfkModel> model_;
    int64_t nextRoundProductionTimestamp_ = 0;
    int64_t lastAfkRefreshTime_ = 0; // when the last refresh was sent
    Subscription ticker_;
    Subscription cycleTimer_;
    Subscription fullTimer_;
    Subscription adTimer_;
    std::unique_ptr<Requests> requests_;
    network::HeartbeatRetry unlockRetry_{
        Bind<&AfkController::UnlockProjects>(this)}; // nothing else asks before a login
};

} // namespace client
