// The ways to a concert's quests and exchanges.
#pragma once

#include "client/features/daily/activities/concert/BeatActivityTransitionController.h"
#include "client/ui/common/FGUIBase.h"

#include <optional>

namespace platform::ui::ActivityView {
class UI_BeatActivityLobbyMain;
}

namespace client {

// It keeps the schedule id from one call to the next.
class BeatActivityLobbyView final : public FGUIBase {
public:
    static void Show(int32_t scheduleID);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    // Dropping the pulse releases its beat subscription, so the parts of a hidden window stop
    // playing.
    void OnHide() override { pulse_.reset(); }
    void Resume() override;
    void OnCmd(const ViewCmd& cmd) override;
    void Refresh();

    int32_t scheduleID_ = 0;
    OwnerScope filled_;
    // Optional because a BeatPulse subscribes in its constructor and needs a schedule id for that.
    std::optional<BeatPulse> pulse_;
    Maybe<ui::ActivityView::UI_BeatActivityLobbyMain> main_;
};

} // namespace client
