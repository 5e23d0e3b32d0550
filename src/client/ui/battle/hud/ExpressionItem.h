// One slot of the expression roulette.
#pragma once

#include "ui/BattleInside.h"

namespace config {
struct ChatBubbleDefine;
}

namespace platform::ui::BattleInside {

class UI_ExpressionItem : public UI_ExpressionItemBase {
public:
    // Also clears the selection mark, so a refilled slot starts unmarked.
    void Refresh(const config::ChatBubbleDefine& define);
    void SetSelected(bool isSelected);
    int32_t ChatBubbleID() const { return chatBubbleID_; }

private:
    // 0 until the first Refresh; the roulette sends it when the slot is chosen.
    int32_t chatBubbleID_ = 0;
};

} // namespace platform::ui::BattleInside
