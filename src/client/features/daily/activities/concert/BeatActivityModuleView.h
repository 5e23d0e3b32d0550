// The quests and exchanges of a concert, one page at a time. Closing a page leads back to the one before.
#pragma once

#include "client/features/daily/activities/views/GeneralActivityMain.h"

namespace client {

enum class BeatModuleType { DailyQuest, RewardQuest, Exchange };

class BeatActivityModuleView final : public PagedActivityView<ActivityModuleBase> {
public:
    // Does nothing if the concert lacks the page.
    static void Show(int32_t scheduleID, BeatModuleType type);
    // Closes the window if the concert is over.
    void CloseSelf() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnHide() override { host_.Close(); }
    void Refresh() override;
};

} // namespace client
