/*
 * Carries a rewarded-video request from the asking screen to its reward. ShowRewardedVideo stores
 * the reward and starts a load; the SDK's replies then come in through Receive and move the state
 * from Loading to Playing and Rewarded, and the close pays out. A failure goes to the module's
 * fallback instead. Reward, state and slot exist once, so a new request replaces the one before.
 */
#include "client/sdk/ads/RewardedAdFlow.h"

#include "base/Logger.h"
#include "client/analytics/EventTracker.h"
#include "client/debug/LogTag.h"
#include "client/features/progress/privileges/PrivilegeManager.h"
#include "client/sdk/SdkSettings.h"
#include "client/sdk/ads/AdvertisingController.h"
#include "client/utility/Utility.h"
#include "config/enums/Privilege.h"

namespace client {

namespace {

void TrackAdvertStart(AdsType type) {
    GAME_LOG_T(LogTag::EventTrackOutside, "打点-播放激励广告, 设备ID: {0}, 广告类型: {1}",
               UserUtility::PublicDeviceId(), static_cast<int32_t>(type));
    EventTracker::TrackPlayRewardedVideoAds(type);
}

void TrackAdvertEnd(AdsType type, bool isRewarded) {
    GAME_LOG_T(LogTag::EventTrackOutside, "打点-激励广告被关闭, 设备ID: {0}, 广告类型: {1}, 是否获得广告奖励: {2}",
               UserUtility::PublicDeviceId(), static_cast<int32_t>(type), isRewarded);
    EventTracker::TrackEndRewardedVideoAds(type, isRewarded);
}

} // namespace

void RewardedAdFlow::InitAdsModule() {
    // The module keeps a reference to this object, which therefore must not move or die before it.
    module_ = BaseAdsModule::Create(SdkSettings::Instance().AdsModule, *this);
    module_->Init();
    state_ = AdsState::Ready;
}

void RewardedAdFlow::EndSession() {
    // Stops the load's timeout, which could otherwise fail a request after its session. Clearing
    // the reward and state below makes later replies pay nothing.
    if (module_) module_->StopWaiting();
    reward_ = {};
    state_ = AdsState::Ready;
}

void RewardedAdFlow::ShowRewardedVideo(Action reward, int32_t slotIdx) {
    // Stored before the checks because the privilege pays it out at once, even without a module.
    reward_ = std::move(reward);
    if (PrivilegeManager::Instance().ContainPrivilege(config::Privilege::SkipAd)) {
        GAME_LOG_T(LogTag::Ads, "拥有免广告特权");
        return OnRewardAdsCall(AdsType::SkipAds);
    }
    if (!module_) return GAME_ERROR("An advert was requested before the SDK had started");
    if (AdvertisingController::Instance().IsForceFakeAds()) {
        GAME_LOG_T(LogTag::Ads, "后台设置强制播放假广告");
        return ReqPlayFakeAds();
    }
    // Has to be set before the load: a module may report success inside LoadRewardedVideo, and
    // that success is ignored in Ready.
    state_ = AdsState::Loading;
    currentAdsSlotIdx_ = slotIdx;
    module_->LoadRewardedVideo(slotIdx);
}

bool RewardedAdFlow::Receive(std::string_view reply) {
    if (!module_ || reply.find("RewardedAds") == reply.npos) return false;
    GAME_LOG_T(LogTag::Ads, "[{0}]", reply);
    if (reply == "OnRewardedAdsLoadSuccess") {
        OnRewardedAdsLoadSuccess();
    } else if (reply == "OnRewardedAdsOpened") {
        state_ = AdsState::Playing;
        TrackAdvertStart(AdsType::RealAds);
    } else if (reply == "OnRewardedAdsClicked") {
        EventTracker::TrackClickRewardedVideoAds();
    } else if (reply == "OnRewardedAdsSuccess") {
        // The reward waits for the close, so it doesn't run while the advert still covers the
        // game.
        state_ = AdsState::Rewarded;
    } else if (reply == "OnRewardedAdsClosed") {
        OnRewardedAdsClosed();
    } else if (reply == "OnReqRewardedAdsFailed") {
        OnReqRewardedAdsFailed();
    } else {
        // The end of playback is recognised but changes nothing. Other texts that contain
        // "RewardedAds" are left to the caller.
        return reply == "OnRewardedAdsPlayEnd";
    }
    return true;
}

void RewardedAdFlow::OnRewardedAdsLoadSuccess() {
    // A load that outlived its session must not open an advert over the login screen.
    if (state_ != AdsState::Ready) module_->ShowRewardedVideo(currentAdsSlotIdx_);
}

void RewardedAdFlow::OnReqRewardedAdsFailed() {
    state_ = AdsState::Failed;
    ReqPlayFakeAds();
}

void RewardedAdFlow::OnRewardedAdsClosed() {
    // Opened, Success, Closed pays the reward; Opened, Closed without Success is tracked as
    // unrewarded.
    if (state_ == AdsState::Rewarded) return OnRewardAdsCall(AdsType::RealAds);
    state_ = AdsState::Ready;
    TrackAdvertEnd(AdsType::RealAds, false);
}

void RewardedAdFlow::ReqPlayFakeAds() {
    module_->ReqPlayFakeAds([this] { OnRewardAdsCall(AdsType::FakeAds); });
    TrackAdvertStart(AdsType::FakeAds);
}

void RewardedAdFlow::OnRewardAdsCall(AdsType type) {
    // The member is emptied before the reward runs. A second call then pays nothing, and a reward
    // that starts another request can store its own action without losing it.
    if (const Action reward = std::exchange(reward_, {})) reward();
    TrackAdvertEnd(type, true);
}

} // namespace client
