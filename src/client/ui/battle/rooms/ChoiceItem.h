// An answer that the player can tap, in the choice room and in stories.
#pragma once

#include "ui/BattleInside.h"

namespace platform::ui::BattleInside {

class UI_ChoiceItem : public UI_ChoiceItemBase {
public:
    void Refresh(int32_t position, std::string_view title, base::Delegate<void(UI_ChoiceItem&)> onClick);

    int32_t index = 0;
};

} // namespace platform::ui::BattleInside
