/*
 * Turns the id of an initial-data request into the matching analytics event. Most ids are looked
 * up in a constant table that pairs each with a log text and a tracking function. GetRacingInfo is
 * settled afterwards from the play mode inside the request, since two kinds of data share that
 * message. A match is logged and then tracked; an id, request type or mode that fits nothing is
 * logged as an error and tracks nothing.
 */
#include "client/analytics/InitDataEvents.h"

#include "base/Logger.h"
#include "client/analytics/EventTracker.h"
#include "client/debug/LogTag.h"
#include "config/enums/PlayMode.h"
#include "protocol/Request.h"

namespace client {

void TrackInitData(protocol::MessageID id, const protocol::AnyMessage& request) {
    using protocol::MessageID;
    struct Row {
        MessageID message;
        std::string_view description;
        void (*track)();
    };
    // The tracking functions in this table take no arguments, so a message that has to be told
    // apart by its content can't be a row here.
    constexpr Row Events[] = {
        {MessageID::InitGameGlobalData, "初始化游戏全局数据", EventTracker::TrackInitGameGlobalData},
        {MessageID::InitGameGuideData, "初始化游戏引导数据", EventTracker::TrackInitGameGuideData},
        {MessageID::InitGameInventoryData, "初始化游戏仓库数据", EventTracker::TrackInitGameInventoryData},
        {MessageID::InitGamePlayData, "初始化游戏玩法数据", EventTracker::TrackInitGamePlayData},
        {MessageID::InitGameCommercialData, "初始化游戏商业化数据", EventTracker::TrackInitGameCommercialData},
        {MessageID::InitGameQuestData, "初始化游戏任务数据", EventTracker::TrackInitGameQuestData},
        {MessageID::InitGameAchievementData, "初始化游戏成就数据", EventTracker::TrackInitGameAchievementData},
        {MessageID::InitGameActivityData, "初始化游戏活动数据", EventTracker::TrackInitGameActivityData},
        {MessageID::InitGameCompetitionData, "初始化游戏奖杯赛数据", EventTracker::TrackInitGameCompetitionData},
        {MessageID::GetPublicTalent, "初始化英雄之路数据", EventTracker::TrackInitGamePublicTalentData},
        {MessageID::PullMail, "初始化游戏邮件数据", EventTracker::TrackInitGameMailData},
        {MessageID::AfkRefresh, "初始化游戏挂机数据", EventTracker::TrackInitGameAfkData},
        {MessageID::GetFriendInfo, "初始化游戏好友数据", EventTracker::TrackInitGameFriendData},
    };
    const auto report = [](std::string_view description, void (*track)()) {
        GAME_LOG_T(LogTag::EventTrackOutside, "{0}", description);
        track();
    };
    // The first matching row ends the function, so each id needs just one row.
    for (const Row& row : Events)
        if (row.message == id) return report(row.description, row.track);
    if (id != MessageID::GetRacingInfo) return GAME_ERROR("初始化打点未处理消息: {0}", id);
    // The body is converted and tested before its play mode is read; a request of another type
    // stops here with an error.
    const auto racing = request.As<protocol::GetRacingInfoC2S>();
    if (!racing) return GAME_ERROR("参数类型错误: {0}", id);
    const auto mode = static_cast<config::PlayMode>(racing->PlayMode);
    if (mode == config::PlayMode::Racing) return report("初始化竞速数据", EventTracker::TrackInitGameRacingData);
    if (mode == config::PlayMode::BossRush)
        return report("初始化BossRush数据", EventTracker::TrackInitGameBossRushData);
    GAME_ERROR("未处理类型: {0}", racing->PlayMode);
}

} // namespace client
