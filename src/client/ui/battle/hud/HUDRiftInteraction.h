// The prompt over a portal; a tap on it enters the rift.
#pragma once

#include "client/ui/battle/hud/HUDBase.h"

namespace platform::ui::BattleInside {
class UI_RiftInteraction;
}

namespace client {

class HUDRiftInteraction final : public HUDBase {
public:
    HUDRiftInteraction();
    // 0: a plain portal.
    void SetRift(int32_t riftID);
    void In();
    // Fades out, then removes itself from the view.
    void Out();

    Action onClick;

private:
    ui::BattleInside::UI_RiftInteraction& Prompt() const;
};

} // namespace client
