// A light that runs around the prizes of a draw's window and stops on those that were won. The prizes are in the
// window's components "Slot_1", "Slot_2" and so on. Each is lit by a controller "Rolling" of its own, or of the
// component "Rolling_1" and so on.
#pragma once

#include "base/Task.h"
#include "client/Names.h"
#include "client/features/items/stuff/StuffData.h"
#include "platform/ui/Controller.h"

namespace platform::ui {
class Component;
}

namespace client {

// How long each step of the light takes: it is slow at both ends of its way.
class MoveTimeCurve {
public:
    MoveTimeCurve();
    float Get(float point) const; // 0 to 1; returns seconds

private:
    float a_;
    float b_;
};

class Roulette {
public:
    // Slots without a prize are hidden.
    void Fill(const ui::Component& wnd, const StuffData::Stuffs& prizes);

    struct Draw {
        StuffData::Stuffs Shown;   // the items that the light stops on
        StuffData::Stuffs Rewards; // everything, already granted
        bool SkipsAnimation = false;
    };
    // Spins, then shows the rewards. They are also shown if the task is cancelled because the window closes. The
    // window's controller "CtrlMask" is on its page 1 meanwhile.
    Task<> Show(ui::Component& wnd, Draw draw);
    static bool IsMasked(const ui::Component& wnd);

    // A slot for each item, by index. An item that is in no free slot is logged and skipped.
    static std::vector<size_t> FindStops(const StuffData::Stuffs& items, const StuffData::Stuffs& prizes);

private:
    Task<> Spin(StuffData::Stuffs items);
    void Light(size_t slot, bool isOn);

    StuffData::Stuffs prizes_;
    std::vector<Ref<ui::Controller>> lights_; // by slot
    size_t lastStop_ = 0;
};

} // namespace client
