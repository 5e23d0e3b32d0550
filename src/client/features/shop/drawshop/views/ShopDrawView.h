// The draw shop: a box that is opened once or several times, for the currency of the competitions.
#pragma once

#include "client/features/shop/drawshop/ShopDrawController.h"
#include "client/ui/common/FGUIBase.h"
#include "client/ui/common/HostedModel.h"
#include "protocol/Types.h"

namespace platform::ui::ShopDraw {
class UI_ShopDrawMain;
}

namespace client {

class ShopDrawView final : public FGUIBase {
public:
    static void Show(protocol::ShopDrawType type);
    // The one that was shown last.
    static void ShowCurrent();
    // The open draw shop points at the rewards that must be claimed first.
    static void OnDrawFailed(ShopDrawController::FailCode code);
    // Waits while a draw is shown.
    bool OnEscapeButtonDown() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnUnbind() override;
    void OnCmd(const ViewCmd& cmd) override;
    void RefreshView();
    void Draw(int32_t times);
    void OnShopDrawDrawingCmd();

    HostedModel box_;
    HostedEffect appearEffect_;
    Maybe<ui::ShopDraw::UI_ShopDrawMain> main_;
};

} // namespace client
