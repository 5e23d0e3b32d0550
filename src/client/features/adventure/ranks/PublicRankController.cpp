/*
 * Answers leaderboard requests from a short-lived cache, or asks the server and stores the reply.
 * The cache is keyed by rank type, holds each list as JSON with its time, and is written to the
 * player's archive on each change, so it is loaded before use. Expired entries are removed on
 * loading, on each new reply and by a timer.
 */
#include "client/features/adventure/ranks/PublicRankController.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "client/archive/Archive.h"
#include "framework/time/TimeEventController.h"
#include "framework/time/TimeUtility.h"

namespace client {

CONTROLLER(PublicRankController)

using config::PublicRankType;
using protocol::MessageID;

namespace {
constexpr std::string_view Tag = "公用排行榜";
constexpr std::string_view Label = "_typeToCacheData";
} // namespace

bool PublicRankController::Cached::IsValid() const {
    // The limit itself no longer counts: an entry stored at 100 is valid at 102 and expired at
    // 103.
    return TimeUtility::GetGameTime() < Time + CacheTime;
}

void PublicRankController::OnPrepareData() {
    Archive::LoadObject(typeToCacheData_, ArchiveTableName::PublicRank, Label, ArchiveType::Player);
    // Time has passed since the archive was written, so entries may have expired meanwhile.
    ClearOutDateCache();
}

void PublicRankController::RequestTryGetPublicRankList(PublicRankType rankType,
                                                       Delegate<void(const RankList&)> callback) {
    if (IsPublicRankDataValid(rankType)) {
        GAME_LOG_T(Tag, "{0}已有缓存数据", rankType);
        // The check above proves that the key exists, so the index operator adds no empty entry.
        // The callback runs before this method returns.
        return callback(protocol::FromJson<RankList>(typeToCacheData_[static_cast<int32_t>(rankType)].Data));
    }
    GAME_LOG_T(Tag, "{0}无缓存数据或已过期，请求服务端获取并缓存", rankType);
    const protocol::ReqPublicRankListC2S request{.PubRankType = static_cast<int32_t>(rankType)};
    requests_.Ask<MessageID::ReqPublicRankList>(request, [=, this](const auto& reply) {
        // A duplicate request ends without a callback and without an error in the log.
        if (reply.IsDuplicate) return;
        if (!reply) return EngineLog::Error(Format("请求{0}榜数据失败,Code:{1}", rankType, reply.Code));
        ClearOutDateCache();
        typeToCacheData_[static_cast<int32_t>(rankType)] = {protocol::ToJson(*reply), TimeUtility::GetGameTime()};
        SaveCacheToDisk();
        // There is one timer for all types, and a newer reply replaces it. An older entry may thus
        // outlive its time in the map, but IsValid still rejects it.
        cleanUp_ = TimeEventController::At(TimeUtility::GetGameTime() + CacheTime,
                                           Bind<&PublicRankController::ClearOutDateCache>(this));
        callback(*reply);
    });
}

void PublicRankController::RequestRankingTop(Delegate<void(const TopInfo&)> callback) {
    requests_.Ask<MessageID::ReqRankingTop>({}, [callback](const auto& reply) {
        if (reply)
            callback(*reply);
        else if (!reply.IsDuplicate)
            GAME_ERROR("请求所有公用排行榜信息失败，错误码:{0}", reply.Code);
    });
}

bool PublicRankController::IsPublicRankDataValid(PublicRankType type) const {
    const auto found = typeToCacheData_.find(static_cast<int32_t>(type));
    return found != typeToCacheData_.end() && found->second.IsValid();
}

void PublicRankController::ClearPublicRankCache(PublicRankType type) {
    typeToCacheData_.erase(static_cast<int32_t>(type));
    SaveCacheToDisk();
}

void PublicRankController::ClearOutDateCache() {
    const size_t removed = std::erase_if(typeToCacheData_, [](const auto& entry) { return !entry.second.IsValid(); });
    // Nothing was removed, so the write to the archive is saved.
    if (removed == 0) return;
    GAME_LOG_T(Tag, "触发排行榜缓存清理过期数据");
    SaveCacheToDisk();
}

void PublicRankController::SaveCacheToDisk() const {
    Archive::SaveObject(typeToCacheData_, ArchiveTableName::PublicRank, Label, ArchiveType::Player);
}

} // namespace client
