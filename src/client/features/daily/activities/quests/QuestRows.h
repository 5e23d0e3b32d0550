// The quests of concerts and hunts: a row for the current quest of each column. A tap on a complete one claims it,
// unless it hits a reward, which opens the reward's pop-up. A row has some of these children:
//
//   TxtTitle (with the progress, unless the row has a bar)   ListReward   LoaderIcon   ComProgress   TxtProgress
//   and the controller CtrlState: 0 in progress, 1 complete, 2 rewarded
#pragma once

#include "base/OwnerScope.h"
#include "client/Names.h"
#include "platform/ui/Component.h"
#include "platform/ui/Event.h"

#include <functional>

namespace platform::ui {
class List;
}

namespace client {

class ActivityModuleQuest;

struct QuestRows {
    using OnRow = std::function<void(ui::Component& row)>;

    // `onRow` is also called for each filled row.
    static void Fill(ui::List& list, const ActivityModuleQuest& module, bool resize, const OnRow& onRow = {});
    // A module with its heading: "ListQuest", the "Time" until it refreshes or ends, which counts down until `filled`
    // ends, and the controller CtrlType: 0 if the quests refresh, else 1.
    static void FillCategory(ui::Component& category, const ActivityModuleQuest& module, OwnerScope& filled,
                             const OnRow& onRow = {});
};

} // namespace client
