// The entries of the points race and of the element regions on the challenge page.
#pragma once

#include "base/Subscription.h"
#include "ui/Challenge.h"

namespace platform::ui::Challenge {

class UI_RaceRoyalSlot : public UI_RaceRoyalSlotBase {
public:
    // Shows the stage of the race, with the time until the next one.
    void Refresh();
    void Dispose() override;

private:
    base::Subscription countdown_;
};

class UI_ElementRegionSlot : public UI_ElementRegionSlotBase {};

} // namespace platform::ui::Challenge
