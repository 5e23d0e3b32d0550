/*
 * Lights the red dots of the settings button and of the announcer entry under it. Both use the
 * same check and are tied to AnnounceChange, so whoever changes the list or a read flag has to
 * raise that event.
 */
#include "client/features/hall/announcements/AnnounceController.h"
#include "client/features/hall/announcements/AnnounceData.h"
#include "client/features/hall/announcements/AnnounceEvents.h"
#include "client/features/progress/reddots/RedPointHandler.h"
#include "client/session/PlayerController.h"
#include "framework/reddot/RPath.h"

#include <algorithm>

namespace client {

namespace {

// What was announced before the player came is no news.
bool HasUnreadAnnouncement() {
    const std::vector<Ref<AnnounceData>> announcements = AnnounceController::Instance().GetAnnounceDataList();
    return std::ranges::any_of(announcements, [](const Ref<AnnounceData>& entry) {
        // For a player registered at 500, an unread entry from 499 lights no dot, while one from
        // 500 does.
        return !entry->IsRead() && entry->CreatedTime >= PlayerController::Instance().RegisterTime;
    });
}

} // namespace

RED_POINT_HANDLER(AnnounceRedPointHandler) {
    handler.Dot(RPath::BtnSetting_BtnAnnouncer, &HasUnreadAnnouncement).On(EventDef::AnnounceChange);
}

RED_POINT_HANDLER(SettingRedPointHandler) {
    handler.Dot(RPath::BtnSetting, &HasUnreadAnnouncement).On(EventDef::AnnounceChange);
}

} // namespace client
