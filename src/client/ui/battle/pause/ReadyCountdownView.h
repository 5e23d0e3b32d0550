// The seconds that the battle core counts down in a multi-player run: until all players go on, or until a fallen one
// has to decide. Touches and the back key pass through it.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::BattleInside {
class UI_ReadyCountdown;
}

namespace client {

class ReadyCountdownView final : public FGUIBase {
public:
    // Opens or updates the view, or closes it.
    static void ShowCountdown(bool show, int32_t countdown);

    bool OnEscapeButtonDown() override { return true; }

private:
    void OnBind(ui::Component& pane) override;
    void SetCountdown(int32_t countdown);

    Maybe<ui::BattleInside::UI_ReadyCountdown> main_;
};

} // namespace client
