// The window of the active battle pass. The pass names its page, an item of "BattlePass", which a helper fills.
#pragma once

#include "client/features/daily/activities/views/ActivityHostView.h"

namespace client {

class BattlePassView final : public ActivityHostView {
public:
    // Without an active pass, shows a tip that it has ended.
    static void Show();
    // Also claims what waits.
    static void ShowFromEntry();

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override { host_.Close(); }
    void Refresh() override;
};

} // namespace client
