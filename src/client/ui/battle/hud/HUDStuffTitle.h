// The name over an item that lies in the room.
#pragma once

#include "client/ui/battle/hud/HUDBase.h"

namespace config {
enum class Quality : int32_t;
}
namespace platform::ui::BattleInside {
class UI_StuffTitle;
}

namespace client {

class HUDStuffTitle final : public HUDBase {
public:
    enum class State { InBattle, Cleared };

    HUDStuffTitle();
    void SetName(std::string_view name);
    void SetState(State state);
    void SetQuality(config::Quality quality);

private:
    ui::BattleInside::UI_StuffTitle& Title() const;
};

} // namespace client
