/*
 * Records the workshop levels, the hero in each nap slot, the accelerations left and the running
 * errand. All but the errand come from AfkController; the errand has a controller of its own,
 * whose data may be null.
 */
#include "client/features/daily/idle/AfkController.h"
#include "client/features/daily/idle/AfkEvent.h"
#include "client/support/Holdings.h"

namespace client {

HOLDINGS(Idle) {
    const AfkController& idle = AfkController::Instance();
    for (const Ref<AfkProject>& project : idle.GetAfkProjects())
        holdings.Add(Format("workshop {0}", project->ID), project->Level);
    // The slot makes the name and the hero the value, so moving a hero changes two entries.
    for (const Ref<AfkSlot>& slot : idle.GetAfkSlots()) holdings.Add(Format("nap slot {0}", slot->Id), slot->HeroId());
    // Free accelerations and those paid with tokens share one entry but are counted separately.
    holdings.Add("accelerations left", Format("{0} free, {1}", idle.LeftFreeTimes(), idle.LeftTokenTimes()));
    // One that is over disappears once the player has seen how it ended.
    if (const auto event = AfkEventController::Instance().Data(); event && event->Status == AfkEventData::Running)
        holdings.Add("errand", Format("{0}, hard {1}, fights {2}, status {3}, since {4}", event->EventID, event->IsHard,
                                      event->FightCount, event->Status, event->StartHardLevelTimestamp));
}

} // namespace client
