#include "client/analytics/InitDataEvents.h"

#include "base/Logger.h"
#include "client/analytics/EventTracker.h"
#include "config/enums/PlayMode.h"
#include "protocol/Request.h"

namespace client {

void TrackInitData(protocol::MessageID id, const protocol::AnyMessage& request) {
    using protocol::MessageID;
    constexpr std::pair<MessageID, void (*)()> Events[] = {
        {MessageID::InitGameGlobalData, EventTracker::TrackInitGameGlobalData},
        {MessageID::InitGameGuideData, EventTracker::TrackInitGameGuideData},
        {MessageID::InitGameInventoryData, EventTracker::TrackInitGameInventoryData},
        {MessageID::InitGamePlayData, EventTracker::TrackInitGamePlayData},
        {MessageID::InitGameCommercialData, EventTracker::TrackInitGameCommercialData},
        {MessageID::InitGameQuestData, EventTracker::TrackInitGameQuestData},
        {MessageID::InitGameAchievementData, EventTracker::TrackInitGameAchievementData},
        {MessageID::InitGameActivityData, EventTracker::TrackInitGameActivityData},
        {MessageID::InitGameCompetitionData, EventTracker::TrackInitGameCompetitionData},
        {MessageID::GetPublicTalent, EventTracker::TrackInitGamePublicTalentData},
        {MessageID::PullMail, EventTracker::TrackInitGameMailData},
        {MessageID::AfkRefresh, EventTracker::TrackInitGameAfkData},
        {MessageID::GetFriendInfo, EventTracker::TrackInitGameFriendData},
    };
    for (const auto& [message, track] : Events)
        if (message == id) return track();
    if (const auto racing = request.As<protocol::GetRacingInfoC2S>()) {
        const auto mode = static_cast<config::PlayMode>(racing->PlayMode);
        if (mode == config::PlayMode::Racing) return EventTracker::TrackInitGameRacingData();
        if (mode == config::PlayMode::BossRush) return EventTracker::TrackInitGameBossRushData();
    }
    GAME_ERROR("The initial data {0} has no analytics event", id);
}

} // namespace client
