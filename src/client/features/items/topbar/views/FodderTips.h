// The tip below a resource bar. For energy it shows when the next point arrives and when the bar is full.
#pragma once

#include "client/features/items/topbar/BarHelpers.h"
#include "ui/General.h"

namespace platform::ui::General {

class UI_FodderTips : public UI_FodderTipsBase {
public:
    void Init(Ref<client::GeneralBarHelper> helper);
    void RefreshView();
    // Keeps the tip within the screen's width.
    void ResetPosition();

private:
    Ref<client::GeneralBarHelper> helper_;
};

} // namespace platform::ui::General
