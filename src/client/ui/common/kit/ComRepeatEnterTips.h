// Shows the cost of entering a level again beside its start button; a tap explains it.
#pragma once

#include "base/Subscription.h"
#include "ui/General.h"

namespace platform::ui::General {

class UI_ComRepeatEnterTips : public UI_ComRepeatEnterTipsBase {
public:
    void Rfs(int32_t levelID);
    void OnBtnInfoChanged(bool isOn);
    void Dispose() override;

protected:
    void OnVisibleChanged() override;

private:
    base::Subscription switch_;
};

} // namespace platform::ui::General
