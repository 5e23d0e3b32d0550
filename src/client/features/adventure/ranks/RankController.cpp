/*
 * Fetches the leaderboards of racing and boss rush into RankModel and answers reads from there.
 * Both maps are keyed by the name from GetRankingName, so a request and the later reads must use
 * the same game and score type. The endless modes have no name: their rows come through
 * RegionController and go straight to the callback, without being stored.
 */
#include "client/features/adventure/ranks/RankController.h"

#include "base/Logger.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/adventure/racing/BossRushController.h"
#include "client/features/adventure/racing/RacingController.h"
#include "client/session/PlayerController.h"
#include "protocol/Types.h"

namespace client {

MODEL(RankModel)
CONTROLLER(RankController)

using protocol::MessageID;

void RankModel::Reset() {
    RankDataDic.clear();
    PlayerRankDataDic.clear();
}

std::string_view RankController::GetRankingName(GameType gameType, RankScoreType scoreType) {
    const bool isDaily = scoreType == RankScoreType::DailyHighScore;
    if (gameType == GameType::Racing) return isDaily ? "racing_daily_max_score" : "racing_max_score";
    if (gameType == GameType::BossRush) return isDaily ? "boss_rush_daily_max_score" : "boss_rush_max_score";
    return "";
}

RankController::Rows RankController::GetRankDataSet(GameType gameType, RankScoreType scoreType) const {
    const auto found = model_->RankDataDic.find(std::string(GetRankingName(gameType, scoreType)));
    return found == model_->RankDataDic.end() ? Rows() : found->second;
}

Ref<RankData> RankController::GetSelfRankData(GameType gameType, RankScoreType scoreType) const {
    const auto found = model_->PlayerRankDataDic.find(std::string(GetRankingName(gameType, scoreType)));
    // The listed row comes first, as it carries a rank. Otherwise a new row is built on each call
    // and isn't stored.
    if (found != model_->PlayerRankDataDic.end()) return found->second;
    const auto own = Make<RankData>();
    own->UID = PlayerController::Instance().PlayerID;
    if (gameType == GameType::Infinite) return own;
    // The cast gives both branches a common type, which the conditional operator needs to bind one
    // base reference.
    const BaseRacingController& race = gameType == GameType::Racing
                                           ? static_cast<BaseRacingController&>(RacingController::Instance())
                                           : BossRushController::Instance();
    own->Score = scoreType == RankScoreType::DailyHighScore ? race.MaxScoreToday() : race.MaxScore();
    return own;
}

void RankController::RequestRankingData(GameType gameType, RankScoreType scoreType, Action callback) {
    const std::string name(GetRankingName(gameType, scoreType));
    // The endless modes end here, without a request or a callback.
    if (name.empty()) return;
    requests_.Ask<MessageID::GetLeaderboard>({.Leaderboard = name}, [=, this](const auto& reply) {
        if (reply.IsDuplicate) return;
        if (!reply) return GAME_WARNING("获取榜单失败, code: {0}", reply.Code);
        Rows rows;
        // Drops the old own row first, so a player who has left the list doesn't keep a stale
        // rank. A failed reply returns earlier and leaves the stored data as it was.
        model_->PlayerRankDataDic.erase(name);
        for (const protocol::RankMember& member : reply->Members) {
            const Ref<RankData>& row = rows.emplace_back(ToRankData(member));
            // The rank is the position in the reply: the size is already 1 after the first row is
            // added.
            row->Rank = static_cast<int32_t>(rows.size());
            if (row->UID == PlayerController::Instance().PlayerID) model_->PlayerRankDataDic[name] = row;
        }
        model_->RankDataDic[name] = std::move(rows);
        if (callback) callback();
    });
}

void RankController::RequestInfiniteModeRank(int32_t regionID, Delegate<void(const Rows&)> callback) {
    // The lambda captures nothing, because captures would die with the lambda object while the
    // coroutine is suspended. Parameters taken by value live in the coroutine's own frame.
    const auto request = [](int32_t region, Delegate<void(const Rows&)> done) -> Task<> {
        if (const auto rows = co_await RegionController::Instance().RequestGetInfiniteModeRankListByRegionID(region))
            done(*rows);
    };
    requests_.Run(request(regionID, std::move(callback)));
}

} // namespace client
