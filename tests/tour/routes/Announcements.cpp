// The announcement board and the maintenance banner.
#include "base/Text.h"
#include "client/features/hall/announcements/views/AnnouncerView.h"
#include "framework/time/TimeController.h"
#include "tour/Tour.h"

namespace client {

TOUR(Announcements, Welcome, None) {
    game.Tap("AnnounceButton");
    tour.Visit("AnnouncerView", "welcome");
}

TOUR(Announcements, InGame, Beginner) {
    AnnouncerView::Show(false);
    tour.Visit("AnnouncerView", "list");
    // Title and content are JSON strings within the JSON, hence the escaped quotes, and Format
    // turns doubled braces into single ones. The start is 3600 seconds away and the plan shows
    // 7200 ahead, so the banner is due at once.
    game.Command(Format(
        R"(push $player UpdateMaintainPlan {{"startTime": "{0}", "showAheadSeconds": 7200,)"
        R"( "title": "{{\"chs\": \"乌龟要翻身了\", \"en\": \"The tortoise turns over\"}}",)"
        R"( "content": "{{\"chs\": \"请在维护前结束冒险。\", \"en\": \"Please finish your run before then.\"}}"}})",
        TimeController::Instance().GetGameTime() + 3600));
    tour.Look("ForceAnnouncer", "banner");
    game.Tap("BtnHide");
    tour.Look("ForceAnnouncer", "bubble");
    // Two days take the clock well past the start announced above.
    game.PassServerTime(2 * 86400);
    AnnouncerView::Show(false);
    tour.Visit("AnnouncerView", "no news");
}

} // namespace client
