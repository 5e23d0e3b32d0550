// Fetches the server-wide leaderboards. A list is kept for some seconds, so that opening it again costs no request.
#pragma once

#include "client/services/Requests.h"
#include "config/enums/PublicRankType.h"
#include "framework/mvc/BaseController.h"
#include "protocol/Types.h"

#include <map>

namespace client {

class PublicRankController final : public BaseController<PublicRankController> {
public:
    static constexpr int64_t CacheTime = 3; // seconds of game time

    using RankList = protocol::ReqPublicRankListS2C;
    using TopInfo = protocol::ReqRankingTopS2C;

    // The callbacks run only on success.
    void RequestTryGetPublicRankList(config::PublicRankType rankType, Delegate<void(const RankList&)> callback);
    // The first place of each leaderboard.
    void RequestRankingTop(Delegate<void(const TopInfo&)> callback);

    bool IsPublicRankDataValid(config::PublicRankType type) const;
    void ClearPublicRankCache(config::PublicRankType type);

private:
    struct Cached {
        std::string Data; // a RankList as JSON
        int64_t Time = 0;
        BASE_RECORD(Cached, Data, Time)

        bool IsValid() const;
    };

    void OnPrepareData() override; // the player's archive is open by now
    void OnModuleUninitialize() override {
        typeToCacheData_.clear();
        cleanUp_ = {};
        requests_.Cancel();
    }
    void ClearOutDateCache();
    void SaveCacheToDisk() const;

    std::map<int32_t, Cached> typeToCacheData_;
    Subscription cleanUp_;
    Requests requests_;
};

} // namespace client
