/*
 * Serves rewarded-video requests through one advert SDK, chosen by name, and falls back to the
 * game's own clips or a tip. RewardedAdFlow asks a module to load; the module reports success at
 * once or passes the load to Java, and the flow then calls ShowRewardedVideo or, on failure,
 * ReqPlayFakeAds. Modules and flow therefore call each other, sometimes inside the same call. A
 * module holds the flow by reference, so the flow must outlive it.
 */
#include "client/sdk/ads/AdsModule.h"

#include "base/Exceptions.h"
#include "base/Logger.h"
#include "base/TypeName.h"
#include "client/debug/LogTag.h"
#include "client/sdk/AssemblyChannel.h"
#include "client/sdk/PlatformBridge.h"
#include "client/sdk/PlatformUtil.h"
#include "client/sdk/SdkJson.h"
#include "client/sdk/SdkSettings.h"
#include "client/sdk/ads/RewardedAdFlow.h"
#include "client/sdk/views/AdvertisingView.h"
#include "client/services/BuiltInTexts.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/WaitingMaskView.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "framework/time/TimeEventController.h"
#include "framework/time/TimeUtility.h"
#include "platform/time/Random.h"

namespace client {

namespace {

// No advert SDK: every request ends in one of the game's own videos.
class DefaultAdsModule final : public BaseAdsModule {
public:
    using BaseAdsModule::BaseAdsModule;

    void Init() override { GAME_LOG_T(LogTag::Ads, "{0} Init...", Name()); }
    // The inherited load succeeds at once and leads here. Reporting failure makes the flow call
    // the inherited ReqPlayFakeAds, which picks a clip from the configured list.
    void ShowRewardedVideo(int32_t) override {
        GAME_LOG_T(LogTag::Ads, "[{0} ShowRewardedVideo], 默认模式，真广告返回失败，直接播放假广告", Name());
        flow_.OnReqRewardedAdsFailed();
    }
};

// The SDK of the combined channels. One channel has no adverts and plays the game's own videos; the others never do.
class NVAssembleAds final : public BaseAdsModule {
public:
    using BaseAdsModule::BaseAdsModule;

    void Init() override {
        Json::Object settings{{"game_id", SdkSettings::Instance().AdsGameId}};
        // Each adapter becomes a member next to game_id, and its value is an object with that
        // adapter's own settings.
        for (const auto& [adapter, values] : SdkSettings::Instance().AdAdapters)
            settings.emplace_back(adapter, Json::Object(values.begin(), values.end()));
        GAME_LOG_T(LogTag::Ads, "{0} Init...", Name());
        PlatformBridge::CallAdsJava("init", {SdkJson::Argument(std::move(settings))});
    }

    void LoadRewardedVideo(int32_t slotIdx) override {
        constexpr int64_t WaitingSeconds = 5;
        GAME_LOG_T(LogTag::Ads, "[{0} LoadRewardedVideo], slotIdx: {1}", Name(), slotIdx);
        // Nothing is sent to Java here. The reported success brings the flow to ShowRewardedVideo,
        // whose reported failure then starts a clip.
        if (PlaysOwnVideos()) {
            GAME_LOG_T(LogTag::Ads, "雷电渠道直接返回加载成功，以调用假广告");
            return flow_.OnRewardedAdsLoadSuccess();
        }
        adsHasShown_ = false;
        mask_ = WaitingMaskView::ShowWhile("WaitingMask.LoadingAds");
        // No answer within 5 seconds of game time counts as a failed load. The flow then calls
        // ReqPlayFakeAds, which removes the mask and shows the tip.
        timeout_ = TimeEventController::At(TimeUtility::GetGameTime() + WaitingSeconds,
                                           [this] { flow_.OnReqRewardedAdsFailed(); });
        PlatformBridge::CallAdsJava("load", {Value(slotIdx)});
    }

    void ShowRewardedVideo(int32_t slotIdx) override {
        GAME_LOG_T(LogTag::Ads, "[{0} ShowRewardedVideo], slotIdx: {1}", Name(), slotIdx);
        if (PlaysOwnVideos()) {
            GAME_LOG_T(LogTag::Ads, "雷电渠道真广告默认返回失败，以调用假广告");
            return flow_.OnReqRewardedAdsFailed();
        }
        // A load can still succeed after the timeout has failed it. The player has been told by
        // then, so the tip is repeated and no advert opens unexpectedly.
        if (flow_.State() == AdsState::Failed) return ShowWaitingAdsTips();
        adsHasShown_ = true;
        // The timeout has to go before the video starts, or it would fail a request that is
        // already being shown.
        StopWaiting();
        PlatformBridge::CallAdsJava("showRewardedVideo", {Value(slotIdx)});
    }

    // Outside the channel with its own videos the reward isn't run: the player gets the tip
    // instead. The server's switch for own videos also leads here, without a load before it.
    void ReqPlayFakeAds(Action reward) override {
        StopWaiting();
        if (PlaysOwnVideos()) return BaseAdsModule::ReqPlayFakeAds(std::move(reward));
        adsHasShown_ = false; // an earlier advert is no answer to this request
        ShowWaitingAdsTips();
    }

    void StopWaiting() override {
        timeout_.Cancel();
        mask_.Cancel();
    }

private:
    static bool PlaysOwnVideos() {
        return PlatformUtil::Instance().GetAssemblyChannelName() == AssemblyChannel::Leidian;
    }
    void ShowWaitingAdsTips() const {
        if (!adsHasShown_) MessageBoxView::ShowTips(TextOf(BuiltInText::AdvertNotReady));
    }

    // True from the moment a video is handed to the SDK until the next load or fallback request.
    // It holds back the "not ready" tip.
    bool adsHasShown_ = false;
    Subscription mask_;
    Subscription timeout_;
};

} // namespace

// Names must match exactly, and an unknown one throws instead of choosing a default. Two of the
// names share the base class.
std::unique_ptr<BaseAdsModule> BaseAdsModule::Create(std::string_view name, RewardedAdFlow& flow) {
    if (name == "NVAssembleAds") return std::make_unique<NVAssembleAds>(flow);
    if (name == "DefaultAdsModule") return std::make_unique<DefaultAdsModule>(flow);
    if (name == "NVAds" || name == "NVAbroadAds") return std::make_unique<BaseAdsModule>(flow);
    throw ArgumentException("Unknown ads module: " + std::string(name));
}

std::string BaseAdsModule::Name() const {
    // typeid of the dereferenced object gives the dynamic type, so log lines written by the base
    // class name the derived one.
    return TypeName(typeid(*this));
}

void BaseAdsModule::Init() {
    GAME_LOG_T(LogTag::Ads, "{0} Init...", Name());
    PlatformBridge::CallAdsJava("init");
}

void BaseAdsModule::LoadRewardedVideo(int32_t) {
    GAME_LOG_T(LogTag::Ads, "[{0} LoadRewardedVideo], 自动加载模式，直接返回加载成功", Name());
    // The flow is already in Loading when it calls this, so the video is requested before this
    // call returns.
    flow_.OnRewardedAdsLoadSuccess();
}

void BaseAdsModule::ShowRewardedVideo(int32_t slotIdx) {
    GAME_LOG_T(LogTag::Ads, "[{0} ShowRewardedVideo], 不支持指定slot: {1}", Name(), slotIdx);
    PlatformBridge::CallAdsJava("showRewardedVideo");
}

void BaseAdsModule::ReqPlayFakeAds(Action reward) {
    GAME_LOG_T(LogTag::Ads, "请求加载广告");
    const auto videos = config::Global::Define()->Ad_FakeAdList;
    // With no clip to play, the reward runs at once and the player loses nothing. The check also
    // keeps the random draw below from an empty range.
    if (videos.Count() == 0) {
        GAME_LOG_T(LogTag::Ads, "假广告列表为空，返回播放完毕回调");
        return reward();
    }
    const std::string_view video = videos[Random::Range(0, videos.Count())];
    AdvertisingView::Show(std::string(video), std::move(reward));
}

} // namespace client
