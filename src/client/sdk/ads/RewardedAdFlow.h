// A request for a rewarded video, from its loading to the reward.
#pragma once

#include "client/analytics/AnalyticsEnums.h"
#include "client/sdk/ads/AdsModule.h"

namespace client {

enum class AdsState : int32_t { Ready, Loading, Playing, Rewarded, Failed };

class RewardedAdFlow {
public:
    void InitAdsModule();
    void ShowRewardedVideo(Action reward, int32_t slotIdx);
    // Returns false if the reply isn't the advert SDK's.
    bool Receive(std::string_view reply);
    void EndSession();
    AdsState State() const { return state_; }

    // Also called by the modules.
    void OnRewardedAdsLoadSuccess();
    void OnReqRewardedAdsFailed();

private:
    void OnRewardedAdsClosed();
    void ReqPlayFakeAds();
    void OnRewardAdsCall(AdsType type);

    std::unique_ptr<BaseAdsModule> module_;
    Action reward_;
    AdsState state_ = AdsState::Ready;
    int32_t currentAdsSlotIdx_ = 0;
};

} // namespace client
