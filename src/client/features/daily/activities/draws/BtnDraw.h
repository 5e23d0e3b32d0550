// The buttons of the turntable: one draw, or a batch.
#pragma once

#include "base/Subscription.h"
#include "client/features/daily/activities/draws/LocalActivityController_Draw.h"
#include "ui/ActivityView.h"

namespace platform::ui::ActivityView {

class UI_BtnDraw1 : public UI_BtnDraw1Base {
public:
    using DrawCallback = base::Delegate<void(const client::LocalActivityController_Draw::Draws&)>;

    // Counts down to the next free draw.
    void RefreshAsSingleDraw(client::ActivityData_Draw& activity, DrawCallback onDrawn);
    // Without enough of the currency it offers to buy some, and then draws as often as that pays for.
    void RefreshAsMultiDraw(client::ActivityData_Draw& activity, DrawCallback onDrawn);
    void Dispose() override;

private:
    // Returns the first item that the player lacks, or null.
    Ref<client::StuffData> RefreshCostStuff(const client::ActivityData_Draw& activity, bool isBatch);

    base::Subscription countdown_;
};

} // namespace platform::ui::ActivityView
