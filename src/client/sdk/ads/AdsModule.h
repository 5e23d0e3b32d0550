// An ads module loads and shows rewarded videos with one kind of advert SDK, and falls back to the game's own videos.
// The base class serves the SDKs that load by themselves and have no slots.
#pragma once

#include "base/Delegate.h"
#include "client/Names.h"

#include <memory>
#include <string_view>

namespace client {

class RewardedAdFlow;

class BaseAdsModule {
public:
    // Throws ArgumentException for an unknown name.
    static std::unique_ptr<BaseAdsModule> Create(std::string_view name, RewardedAdFlow& flow);

    explicit BaseAdsModule(RewardedAdFlow& flow) : flow_(flow) {}
    virtual ~BaseAdsModule() = default;

    virtual void Init();
    virtual void LoadRewardedVideo(int32_t slotIdx);
    virtual void ShowRewardedVideo(int32_t slotIdx);
    virtual void ReqPlayFakeAds(Action reward);
    virtual void StopWaiting() {}

protected:
    std::string Name() const;

    RewardedAdFlow& flow_;
};

} // namespace client
