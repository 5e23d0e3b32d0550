// What the windows of a scheduled activity's modules have in common: the activity's name, a description, the time left,
// the currencies in the top bar, and a track of rewards.
//
//   FillModuleWnd(Com(), {.Module = Data(), .Desc = text, .Currencies = costs, .TrackID = id}, Filled(),
//                 {{"QuestList", [&](ui::List& list) { ... }}});
#pragma once

#include "base/OwnerScope.h"
#include "client/features/daily/activities/ActivityModuleBase.h"
#include "client/features/items/stuff/StuffData.h"
#include "client/ui/common/ChildRules.h"

namespace client {

struct ModuleWndParts {
    const ActivityModuleBase& Module;
    std::string Desc;
    StuffData::Stuffs Currencies; // may repeat
    int32_t TrackID = 0;          // of the module's CumulativeRewards; 0: none
};

// The time left counts down until `filled` ends. `rules` come after the common ones.
void FillModuleWnd(const ui::Component& wnd, const ModuleWndParts& parts, OwnerScope& filled,
                   std::vector<ChildRule> rules = {});

} // namespace client
