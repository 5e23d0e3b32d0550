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
    // The pages of the layout's CtrlReason.
    enum class Reason { Departure, Decision };
    // Opens or updates the view.
    static void Show(Reason reason, int32_t seconds);

    bool OnEscapeButtonDown() override { return true; }

private:
    void OnBind(ui::Component& pane) override;
    void SetCountdown(Reason reason, int32_t seconds);

    Maybe<ui::BattleInside::UI_ReadyCountdown> main_;
};

} // namespace client
