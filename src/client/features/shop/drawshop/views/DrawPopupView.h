// The result of a draw. Only its two buttons leave it; both lead back to the draw shop.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::ShopDraw {
class UI_DrawPopup;
}

namespace client {

class DrawPopupView final : public FGUIBase {
public:
    static void Show();
    bool OnEscapeButtonDown() override { return false; }
    void CloseSelf() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnDrawAgainButtonClick();

    Maybe<ui::ShopDraw::UI_DrawPopup> main_;
};

} // namespace client
