// The canteen of the territory, where the player pays with what races and bosses give.
#pragma once

#include "client/features/shop/store/views/StoreScreen.h"
#include "client/ui/common/FGUIBase.h"

namespace platform::ui::ShopView {
class UI_CanteenView;
}

namespace client {

class CanteenView final : public FGUIBase {
public:
    static void Show(config::ShopType type = config::ShopType::Canteen);
    // Switches an open window.
    static void JumpTo(config::ShopType type, int32_t label, int32_t shopID);
    // After a jump to another type of shops, it first goes back there.
    void CloseSelf() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnCmd(const ViewCmd& cmd) override { screen_->OnCmd(cmd); }
    void RefreshTopBar();
    StuffData::Stuffs Costs() const;

    Maybe<ui::ShopView::UI_CanteenView> main_;
    std::optional<StoreScreen> screen_;
};

} // namespace client
