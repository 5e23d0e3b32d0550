// The button that reopens the revival choice while the player's hero lies dead in a multiplayer run.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace client {

class BattleOnlineOverlayView final : public FGUIBase {
public:
    static void Show();

    bool OnEscapeButtonDown() override { return true; }

private:
    void OnBind(ui::Component& pane) override;
    void OnReviveClick();
};

} // namespace client
