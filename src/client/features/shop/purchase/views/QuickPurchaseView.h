// Sells a few commodities without a trip to the shop.
//
//   QuickPurchaseView::Show({5, 7}, [](int32_t commodityID, const StuffData::Stuffs& items) { RewardFlow::Show(items);
//   });
#pragma once

#include "client/features/shop/store/ShopData.h"
#include "client/ui/common/FGUIBase.h"

namespace platform::ui::ShopView {
class UI_QuickPurchaseWnd;
}

namespace client {

class QuickPurchaseView final : public FGUIBase {
public:
    // Gets the items, which have been granted already. The window itself shows nothing for a purchase.
    using PurchaseCallback = Delegate<void(int32_t commodityID, const StuffData::Stuffs& items)>;

    static void Show(const ShopData& shop, PurchaseCallback onPurchased = {});
    static void Show(std::vector<int32_t> commodityIDs, PurchaseCallback onPurchased = {});

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnCmd(const ViewCmd&) override { RefreshView(); }
    void RefreshView();
    void Buy(int32_t commodityID);

    Maybe<ui::ShopView::UI_QuickPurchaseWnd> main_;
};

} // namespace client
