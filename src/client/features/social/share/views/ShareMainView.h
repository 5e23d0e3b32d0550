// A card of the finished run, which the player can save as a picture.
#pragma once

#include "client/features/social/share/ShareController.h"
#include "client/ui/common/FGUIBase.h"

namespace platform::ui::Share {
class UI_RacingShareMain;
class UI_ShareMainWnd;
} // namespace platform::ui::Share

namespace client {

class ShareMainView final : public FGUIBase {
public:
    static void Show(const Ref<ShareContext>& context);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;

    void RefreshBtn();
    void OnShareClick();
    // Saves the picture, then claims the reward.
    Task<> Share();

    Maybe<ui::Share::UI_ShareMainWnd> main_;
    Maybe<ui::Share::UI_RacingShareMain> shareMain_;
    Ref<ShareContext> context_;
};

} // namespace client
