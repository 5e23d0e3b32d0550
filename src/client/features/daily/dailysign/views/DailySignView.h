// The days of the daily sign-in, with their rewards.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace client {

class DailySignView final : public FGUIBase {
public:
    static void Show(Action onClose = {});

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnCmd(const ViewCmd& cmd) override;
    void Refresh();

    Action onClose_;
};

} // namespace client
