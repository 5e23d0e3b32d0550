// The shop of daily, weekly and monthly packs, with the rewards for days with a purchase.
#pragma once

#include "client/features/shop/store/ShopData.h"
#include "client/ui/common/FGUIBase.h"
#include "config/enums/ShopType.h"

namespace platform::ui::ShopView {
class UI_PackageShopView;
}

namespace client {

class PackageShopView final : public FGUIBase {
public:
    enum class PackageShopType : int32_t { Daily, Weekly, Monthly };

    // Switches an open window.
    static void Show(PackageShopType type = PackageShopType::Daily);
    // Daily for other types of shops.
    static PackageShopType TypeOf(config::ShopType type);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnCmd(const ViewCmd& cmd) override;

    void Select(PackageShopType type);
    void Refresh();
    void RefreshLabels();
    void RefreshTime();
    void RefreshComCumulative();

    Maybe<ui::ShopView::UI_PackageShopView> main_;
    PackageShopType type_ = PackageShopType::Daily;
    std::vector<Ref<ShopData>> shops_;
    Subscription refreshTime_;
};

} // namespace client
