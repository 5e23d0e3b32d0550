// Holds the players' chat bubbles, one for each player. It is open for the whole run.
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/rundata/RGPlayer.h"
#include "client/ui/battle/HudEvents.h"
#include "client/ui/battle/story/ChatBubble.h"
#include "client/ui/common/FGUIBase.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/Registry.h"
#include "platform/ui/Package.h"

#include <map>

namespace client {

class ChatBubbleView final : public FGUIBase {
public:
    // The back key is the pause key in a run, and must not close the bubbles for good.
    bool OnEscapeButtonDown() override { return true; }

private:
    using Bubble = ui::BattleInside::UI_ChatBubble;

    void OnShow() override {
        ContentPanel()->SetTouchable(false);
        Shown().Add(EventDispatcher::Listen(EventDef::ShowChatBubble, Bind<&ChatBubbleView::OnShowChatBubble>(this)));
    }

    void OnHide() override {
        for (const auto& [player, bubble] : playerToBubbles_) bubble->ResetAll();
    }

    void OnShowChatBubble(battle::IPlayerCreatureInfo* player, int32_t chatBubbleID) {
        if (!player || !player->Client()) return;
        Ref<Bubble>& bubble = playerToBubbles_[player->Client()->PlayerIndex];
        if (!bubble) {
            bubble = ui::Package::Create<Bubble>();
            bubble->SetVisible(false);
            ContentPanel()->AddChild(bubble);
        }
        bubble->Show(*player, chatBubbleID);
    }

    std::map<int32_t, Ref<Bubble>> playerToBubbles_; // by player index
};

VIEW(ChatBubbleView)

} // namespace client
