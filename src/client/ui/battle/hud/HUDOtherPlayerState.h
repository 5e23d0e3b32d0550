// The bar over another player's hero, with a name and the button that rescues the hero after a knock-down.
#pragma once

#include "client/ui/battle/hud/HUDCreatureStateBase.h"

namespace battle {
class IPlayerCreatureInfo;
}
namespace platform::ui::BattleInside {
class UI_OtherPlayerStateBar;
}

namespace client {

class HUDOtherPlayerState final : public HUDCreatureStateBase {
public:
    HUDOtherPlayerState();
    void SetPlayer(const battle::IPlayerCreatureInfo& player);
    void UpdateRescueProgress(float progress) override;

private:
    ui::BattleInside::UI_OtherPlayerStateBar& Bar() const;
    void OnStyleChanged() override;
};

} // namespace client
