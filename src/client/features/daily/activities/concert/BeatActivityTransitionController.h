// The beat of the concerts: what is registered for one is called at each beat of its music, 60 / BPM seconds apart.
//
//   beat_ = BeatActivityTransitionController::Instance().RegisterTickAction(scheduleID, onBeat);    until it is dropped
//   pulse_.Add(button->m_ComRedPoint);                         with a BeatPulse: plays its transition "beat"
#pragma once

#include "base/Multicast.h"
#include "client/Names.h"
#include "framework/common/UpdateRunner.h"
#include "framework/mvc/BaseController.h"
#include "framework/mvc/BaseModel.h"

#include <map>
#include <set>
#include <vector>

namespace platform::ui {
class Component;
}

namespace client {

class BeatActivityTransitionModel final : public BaseModel {
public:
    void Reset() override {}
};

class BeatActivityTransitionController final : public BaseController<BeatActivityTransitionController>,
                                               public IUpdatable {
public:
    [[nodiscard]] Subscription RegisterTickAction(int32_t scheduleID, Action onBeat);
    // A frozen concert goes on counting, but nothing is called.
    void FreezeByScheduleID(int32_t scheduleID) { frozen_.insert(scheduleID); }
    void UnFreezeByScheduleID(int32_t scheduleID) { frozen_.erase(scheduleID); }
    void Update() override;

private:
    struct Beat {
        float Interval = 0; // in seconds
        float Elapsed = 0;
        Multicast<> Actions;
    };

    void OnModuleInitialize() override;
    void OnModuleUninitialize() override;

    std::map<int32_t, Beat> beats_; // by schedule id
    std::set<int32_t> frozen_;
};

// The parts of a window that pulse to a concert's music for as long as this exists.
class BeatPulse {
public:
    explicit BeatPulse(int32_t scheduleID);

    void Clear() { parts_.clear(); }
    // Null and components without a transition "beat" are ignored.
    void Add(ui::Component* part);

private:
    void Play();

    std::vector<WeakRef<ui::Component>> parts_;
    Subscription beat_;
};

} // namespace client
