// Presents newly unlocked relic cards.
#pragma once

#include "client/features/items/stuff/CardRelicData.h"
#include "client/ui/common/FGUIBase.h"
#include "client/ui/common/HostedModel.h"

namespace platform::ui::Level {
class UI_CardRelicUnlockShowWnd;
}

namespace client {

class CardRelicUnlockShowView final : public FGUIBase {
public:
    using Cards = std::vector<Ref<CardRelicData>>;

    // `closeCall` runs when the player closes the window.
    static void Show(Cards rewards, Action closeCall = {});
    // Shows the cards that were unlocked since the last time, and returns when the window is closed.
    static Task<> ShowUnlocked();
    void CloseSelf() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void LoadFxEffect();

    Maybe<ui::Level::UI_CardRelicUnlockShowWnd> main_;
    Action closeCall_;
    HostedEffect effect_;
};

} // namespace client
