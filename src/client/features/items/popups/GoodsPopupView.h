// Tells what a plain item is and where to get it.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::General {
class UI_GoodsMsgWnd;
}

namespace client {

class StuffData;

class GoodsPopupView final : public FGUIBase {
public:
    static void Show(StuffData& stuff);
    // The caller may move the window; it goes back when it closes.
    static void ShowByCustom(StuffData& stuff, bool hideBg) { Show(stuff, hideBg, 0); }
    // The card's bottom edge lies at `yPosPivot`, unless that is 0.
    static void Show(StuffData& stuff, bool hideBg, int32_t yPosPivot);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnCmd(const ViewCmd& cmd) override;
    void Refresh(StuffData* stuff);
    void PlaceCard();

    Maybe<ui::General::UI_GoodsMsgWnd> main_;
    int32_t yPivot_ = 0;
    Vector2 homePosition_;
};

} // namespace client
