// Fills the pages of a concert's quests and exchanges.
#pragma once

#include "client/features/daily/activities/views/ActivityWndHelper.h"

namespace client {

Ref<ActivityWndHelperBase> CreateHelperByBeatModule(ui::Component& page, ActivityModuleBase& module);

} // namespace client
