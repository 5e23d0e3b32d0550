// The scrolling list of everything that one label of a shop screen offers: blocks with shops (ShopPages.h), and the
// commodities of shops without a title.
#pragma once

#include "client/features/shop/store/views/ShopPages.h"
#include "config/enums/ShopType.h"

namespace config {
struct ShopDefine;
}

namespace client {

class StoreHallDecorator : public ComponentDecorator {
public:
    void Init(config::ShopType type, int32_t label);
    // Stops all countdowns and releases the models.
    void UnInit();

    // Null if the screen has no block for the shop.
    Maybe<AShopDecorator> FindPage(int32_t shopID) const;
    // Whether the player can pay for new goods here.
    bool CanRefreshManually() const;
    const std::vector<const config::ShopDefine*>& Shops() const { return shops_; }

    void ScrollTop();
    // The block's end comes to the end of the view. The top, for a shop without a block.
    void ScrollToShop(int32_t shopID);
    void TryLocateCommodity(int32_t commodityID);

    // The tutorial marks a button of a commodity or a shop, and `page` 0 takes the mark away. `canScroll` is false
    // while the player was sent to another shop.
    void OnGuideShopCommodityCtrl(int32_t commodityID, std::string_view ctrlName, int32_t page, bool canScroll);
    void OnGuideShopCtrl(int32_t shopID, std::string_view ctrlName, int32_t page, bool canScroll);

private:
    void OnInitializeComponent() override {}
    Maybe<ui::List> List() const { return GetComponent<ui::List>("ListShopType"); }
    void RefreshView();
    void AddShop(const config::ShopDefine& define);
    void AddComTime();
    template <class Page>
    Ref<Page> AddPage(std::string_view item);
    void LocateHolePos(int32_t shopID);

    std::vector<const config::ShopDefine*> shops_;
    std::vector<Ref<AShopDecorator>> pages_;
    Ref<ui::ShopView::UI_ComTime> comTime_; // null unless a shop without a title can be refreshed by hand
    Subscription holePlacing_;
};

} // namespace client
