/*
 * Keeps a beat for each concert that has listeners and calls them in time with its BPM.
 * RegisterTickAction creates or joins the entry of a schedule id, and Update adds the frame time
 * to it and raises its actions. BeatPulse is such a listener, which plays a transition on its
 * parts.
 */
#include "client/features/daily/activities/concert/BeatActivityTransitionController.h"

#include "client/features/daily/activities/concert/BeatActivityController.h"
#include "config/records/BeatActivityDefine.h"
#include "framework/mvc/Registry.h"
#include "platform/time/Time.h"
#include "platform/ui/Component.h"
#include "platform/ui/Transition.h"

namespace client {

MODEL(BeatActivityTransitionModel)
CONTROLLER(BeatActivityTransitionController)

void BeatActivityTransitionController::OnModuleInitialize() {
    UpdateRunner::Instance().AddUpdate(this);
}

void BeatActivityTransitionController::OnModuleUninitialize() {
    UpdateRunner::Instance().RemoveUpdate(this);
    beats_.clear();
    frozen_.clear();
}

Subscription BeatActivityTransitionController::RegisterTickAction(int32_t scheduleID, Action onBeat) {
    // Listeners of the same concert share one entry and its elapsed time, so a late one joins in
    // step.
    Beat& beat = beats_[scheduleID];
    const auto concert = BeatActivityController::Instance().GetBeatActivityByScheduleID(scheduleID);
    const int32_t bpm = concert ? concert->BeatModule->BeatDefine.BPM : 0;
    // A BPM of 120 gives 0.5 seconds. An unknown concert or a BPM of 0 or less gives 0, which
    // Update skips.
    beat.Interval = bpm > 0 ? 60.0f / static_cast<float>(bpm) : 0;
    return beat.Actions.Subscribe(std::move(onBeat));
}

void BeatActivityTransitionController::Update() {
    // An entry without listeners goes here, together with its elapsed time; the next registration
    // counts from 0.
    std::erase_if(beats_, [](const auto& entry) { return !entry.second.Actions; });
    const float delta = static_cast<float>(platform::Time::Delta());
    for (auto& [scheduleID, beat] : beats_) {
        if (beat.Interval <= 0) continue;
        // What is left over is carried on, so the beat doesn't drift: at an interval of 0.5, 0.4
        // elapsed plus a delta of 0.7 gives two beats and leaves 0.1.
        for (beat.Elapsed += delta; beat.Elapsed >= beat.Interval; beat.Elapsed -= beat.Interval)
            if (!frozen_.contains(scheduleID)) beat.Actions.RaiseSafely();
    }
}

// The callback holds this object's address, so a pulse must be built in place and not be copied or
// moved.
BeatPulse::BeatPulse(int32_t scheduleID)
    : beat_(BeatActivityTransitionController::Instance().RegisterTickAction(scheduleID, [this] { Play(); })) {}

void BeatPulse::Add(ui::Component* part) {
    if (part && part->GetTransition("beat")) parts_.emplace_back(part);
}

void BeatPulse::Play() {
    for (const auto& part : parts_)
        if (part && !part->IsDisposed()) part->GetTransition("beat")->Play();
}

} // namespace client
