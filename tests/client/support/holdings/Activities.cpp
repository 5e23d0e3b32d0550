/*
 * Records how far the player has come in activities, as named values that
 * TestGame::HoldingsDifferences compares before and after a new login. Scheduled activities are
 * taken while they are open, and each of their modules passes through AddModule; turntables come
 * from LocalActivityController and are read directly. Counts are recorded as they are, while
 * claimed steps and turned cards get an entry only once they are claimed or turned.
 */
#include "client/features/daily/activities/ActivityCumulativeRewardComponent.h"
#include "client/features/daily/activities/ActivityScheduleController.h"
#include "client/features/daily/activities/draws/ActivityModuleDraw.h"
#include "client/features/daily/activities/draws/LocalActivityController_Draw.h"
#include "client/features/daily/activities/exchange/ActivityModuleExchange.h"
#include "client/features/daily/activities/local/LocalActivityController.h"
#include "client/support/Holdings.h"
#include "config/enums/ActivityType.h"

namespace client {

namespace {

// The module's type and ID start each name, which keeps equal track or step numbers of two modules
// apart.
void AddModule(Holdings& holdings, ActivityModuleBase& module) {
    const std::string name = Format("{0} {1}", module.ModuleType, module.ModuleID);
    for (const auto& [id, track] : module.CumulativeRewards) {
        holdings.Add(Format("{0} track {1}", name, id), track->CountValue);
        for (size_t step = 0; step < track->Rewarded.size(); step++)
            if (track->Rewarded[step]) holdings.Add(Format("{0} track {1} step {2}", name, id, step), "claimed");
    }
    // A module of another class makes the cast null and skips the block, so plain modules end up
    // with their reward tracks alone.
    if (const auto* exchanges = dynamic_cast<ActivityModuleExchange*>(&module))
        for (const auto& exchange : exchanges->ExchangeDatas())
            holdings.Add(Format("{0} times {1}", name, exchange.ExchangeID()), exchange.ExchangeTimes);
    if (const auto* draw = dynamic_cast<ActivityModuleDraw*>(&module)) {
        holdings.Add(name + " guarantee", draw->MinGuaranteeCount1());
        // The index is the place in the draw's list, and the value is the ID of what lay there, so
        // the same reward at another place counts as a difference.
        const auto addTurned = [&](std::string_view kind, const std::vector<ActivityModuleDraw::DrawData>& entries) {
            for (size_t i = 0; i < entries.size(); i++)
                if (entries[i].Rewarded) holdings.Add(Format("{0} {1} {2}", name, kind, i), entries[i].Stuff->ID);
        };
        addTurned("card", draw->BingoRewardStuffs());
        addTurned("line", draw->BingoCollectionStuffs());
    }
}

} // namespace

HOLDINGS(Activities) {
    for (const Ref<ScheduleActivityData>& activity :
         ActivityScheduleController::Instance().GetAllScheduleActivityData())
        if (activity->IsOpen())
            for (const Ref<ActivityModuleBase>& module : activity->GetModules()) AddModule(holdings, *module);
    for (const Ref<Activity>& activity :
         LocalActivityController::Instance().GetActivitiesByType(config::ActivityType::TurntableLottery)) {
        // A cast to a reference throws std::bad_cast for an activity of another class instead of
        // passing over it.
        const auto& draw = dynamic_cast<const ActivityData_Draw&>(*activity);
        holdings.Add(Format("turntable {0}", draw.ID), draw.CumulativeReward().CurrentValue);
        // Steps are named by the value they need, not by their position: a claimed step that needs
        // 50 ends in "step 50".
        for (const auto& [need, step] : draw.CumulativeReward().NeedValueToRewards)
            if (step.Rewarded) holdings.Add(Format("turntable {0} step {1}", draw.ID, need), "claimed");
    }
}

} // namespace client
