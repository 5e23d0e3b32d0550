// A player's quick message or face. It follows the player's hero for as long as the table ChatBubble says.
#pragma once

#include "base/Subscription.h"
#include "ui/BattleInside.h"

namespace battle {
class IPlayerCreatureInfo;
}
namespace config {
struct ChatBubbleDefine;
}

namespace platform::ui::BattleInside {

class UI_ChatBubble : public UI_ChatBubbleBase {
public:
    UI_ChatBubble();
    ~UI_ChatBubble() override;

    // Replaces what it shows. The id comes from another player; one that the table lacks is ignored.
    void Show(battle::IPlayerCreatureInfo& target, int32_t chatBubbleID);
    void Hide();
    // Ends the bubble without its animation.
    void ResetAll();

private:
    void ShowContent(const config::ChatBubbleDefine& define);
    void LateUpdate();

    WeakRef<battle::IPlayerCreatureInfo> target_;
    float dollHeight_ = 0;
    bool isHiding_ = false;
    base::Subscription delayedHide_;
    base::Subscription lateUpdate_;
};

} // namespace platform::ui::BattleInside
