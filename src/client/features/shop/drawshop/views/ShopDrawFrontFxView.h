// The effects of a draw, above all other windows. Halfway, the result takes the place of the draw shop.
#pragma once

#include "client/ui/common/FGUIBase.h"
#include "client/ui/common/HostedModel.h"

namespace platform::ui::ShopDraw {
class UI_Fx;
}

namespace client {

class ShopDrawFrontFxView final : public FGUIBase {
public:
    static void ShowDanChouFx(); // one draw
    static void ShowDuoChouFx(); // several
    // The draw shop below decides.
    bool OnEscapeButtonDown() override { return true; }

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void ShowResult();

    HostedEffect effect_;
    bool isResultDue_ = false;
    Maybe<ui::ShopDraw::UI_Fx> main_;
};

} // namespace client
