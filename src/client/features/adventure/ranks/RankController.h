// The leaderboards of racing, boss rush and the endless modes, which RankingMainView shows.
#pragma once

#include "client/features/adventure/ranks/RankData.h"
#include "client/services/Requests.h"
#include "framework/mvc/BaseController.h"

#include <map>

namespace client {

namespace ranking {
enum class GameType : int32_t { Racing, BossRush, Infinite };
enum class RankScoreType : int32_t { AllTimeHighScore, DailyHighScore };
} // namespace ranking

class RankModel final : public BaseModel {
public:
    using Rows = std::vector<Ref<RankData>>; // the best first

    std::map<std::string, Rows> RankDataDic;                // by the leaderboard's name
    std::map<std::string, Ref<RankData>> PlayerRankDataDic; // the player's own rows

    void Reset() override;
};

class RankController final : public BaseController<RankController> {
public:
    using Rows = RankModel::Rows;
    using GameType = ranking::GameType;
    using RankScoreType = ranking::RankScoreType;

    // Empty for the endless modes.
    static std::string_view GetRankingName(GameType gameType, RankScoreType scoreType);
    // Empty until it was requested.
    Rows GetRankDataSet(GameType gameType, RankScoreType scoreType) const;
    // Never null: a player who isn't listed has rank 0 and the best score known to the client.
    Ref<RankData> GetSelfRankData(GameType gameType, RankScoreType scoreType) const;
    // `callback` runs only on success.
    void RequestRankingData(GameType gameType, RankScoreType scoreType, Action callback);
    void RequestInfiniteModeRank(int32_t regionID, Delegate<void(const Rows&)> callback);

private:
    void OnModuleInitialize() override { model_ = GetModel<RankModel>(); }
    void OnModuleUninitialize() override { requests_.Cancel(); }

    Ref<RankModel> model_;
    Requests requests_;
};

} // namespace client
