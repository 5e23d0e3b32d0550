// The window of a festival's shops. The activity names the page that it shows.
#pragma once

#include "client/features/daily/activities/views/ActivityHostView.h"

namespace platform::ui::FestivalShop {
class UI_FestivalShopView;
}

namespace client {

class FestivalShopData;

class FestivalShopView final : public ActivityHostView {
public:
    static void Show(FestivalShopData& data, Action onClose = {});

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnResume() override;
    void OnCmd(const ViewCmd& cmd) override;
    void Refresh() override;

    Maybe<ui::FestivalShop::UI_FestivalShopView> main_;
    Action onClose_;
};

} // namespace client
