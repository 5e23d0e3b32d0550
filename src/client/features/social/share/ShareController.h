// Rewards for sharing something, each of which can be claimed once.
#pragma once

#include "client/features/items/stuff/StuffData.h"
#include "client/services/Requests.h"
#include "config/enums/ShareType.h"
#include "framework/mvc/BaseController.h"

#include <optional>
#include <set>

namespace config {
struct ShareRewardDefine;
}

namespace client {

struct ShareContext : Object {
    const config::ShareRewardDefine* ShareRewardDefine = nullptr;
    bool IsRewarded = false;
    int32_t LevelID = 0;

    // Null for a row without items.
    Ref<StuffData> Reward() const;
};

class ShareController final : public BaseController<ShareController> {
public:
    void Init(const std::vector<int32_t>& rewardedIds) { rewardedIds_ = {rewardedIds.begin(), rewardedIds.end()}; }

    // Null if there is no reward for sharing it. `value` is what the type is about, such as a level.
    Ref<ShareContext> GetShare(config::ShareType type, int32_t value) const;
    // Returns what was granted, or nullopt on failure.
    Task<std::optional<StuffData::Stuffs>> ReqGetShareReward(int32_t id);

private:
    void OnModuleUninitialize() override { requests_.Cancel(); }

    std::set<int32_t> rewardedIds_;
    Requests requests_;
};

} // namespace client
