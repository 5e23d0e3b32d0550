// The levels in which the battle pass lets the player try heroes.
#pragma once

#include "client/ui/common/FGUIBase.h"
#include "config/List.h"

#include <vector>

namespace platform::ui::BattlePass {
class UI_ComTrialLevel;
}

namespace client {

class HeroTrialLevelMain final : public FGUIBase {
public:
    static void Show(config::List<int32_t> levelIDs);

private:
    void OnShow() override;
    static void FillLevel(ui::BattlePass::UI_ComTrialLevel& row, int32_t levelID, int32_t index);
};

} // namespace client
