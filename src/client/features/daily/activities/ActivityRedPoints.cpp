/*
 * Connects two red dots of the activity group to the questions that decide them and to the events
 * after which they are asked again.
 */
#include "client/features/daily/activities/ActivityEntries.h"
#include "client/features/daily/activities/ActivityEvents.h"
#include "client/features/daily/activities/local/LocalActivityController.h"
#include "client/features/items/stuff/FodderEvents.h"
#include "client/features/items/tokens/TokenEvents.h"
#include "client/features/progress/quests/QuestEvents.h"
#include "client/features/progress/reddots/RedPointHandler.h"
#include "framework/reddot/RPath.h"

namespace client {

RED_POINT_HANDLER(ActivityRedPointHandler) {
    handler.Dot(RPath::Activity, [] { return LocalActivityController::Instance().RedPointState(); })
        .On(EventDef::OnActivityUpdate);
}

// Asks the entries of all registered features, so it also listens for changes of quests, tokens
// and fodder.
RED_POINT_HANDLER(ThemeActivityRedPointHandler) {
    handler.Dot(RPath::Activity_FestivalActivity, &ActivityEntries::RedPointState)
        .On(EventDef::OnActivityUpdate)
        .On(EventDef::QuestUpdate)
        .On(EventDef::OnTokenChanged)
        .On(EventDef::OnFodderChanged);
}

} // namespace client
