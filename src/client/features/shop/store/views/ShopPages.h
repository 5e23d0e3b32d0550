// The blocks of a store hall, each with one shop or a group of shops: a title, the countdown to new goods, and the
// shop's commodities. The shop's UI type picks the block.
#pragma once

#include "client/features/shop/store/ShopData.h"
#include "client/features/shop/store/views/CommodityDecorators.h"
#include "ui/ShopView.h"

#include <vector>

namespace platform::ui::ShopView {

// The countdown to a shop's next goods, and the button that brings them now for gems.
class UI_ComTime : public UI_ComTimeBase {
public:
    void Refresh(const client::ShopData& shop);
    void UnInit() { countdown_.Cancel(); }

private:
    base::Subscription countdown_;
};

} // namespace platform::ui::ShopView

namespace client {

class AShopDecorator : public ComponentDecorator {
public:
    int32_t ShopId() const { return shopId_; }
    // Also fills the page. An unknown shop is logged and changes nothing.
    void SetShopId(int32_t id);
    Maybe<ui::List> ListCommodity() const { return GetComponent<ui::List>("ListCommodity"); }
    // Null in layouts without one.
    Maybe<ui::ShopView::UI_BtnWish> BtnWish() const;

    // Brings the commodity into view. Returns false if the page doesn't show it.
    virtual bool LocateCommodity(int32_t commodityID);
    virtual void ShowFirstCell() {}

protected:
    void OnInitializeComponent() override {}
    void OnHide() override;
    virtual void RefreshView();

    ShopData& Shop() const { return *shop_; }
    // The position of the commodity's cell, or -1.
    static int IndexOf(const ShopData& shop, int32_t commodityID);

private:
    void RefreshWishBtn();

    int32_t shopId_ = 0;
    Ref<ShopData> shop_;
};

// All cells, in a grid.
class ShopTypeADecorator : public AShopDecorator {
private:
    void RefreshView() override;
};

// One cell at a time, with buttons to turn the pages.
class PagedShopDecorator : public AShopDecorator {
public:
    // The first one with a red dot, if there is any: other pages don't show theirs.
    void ShowFirstCell() override;

protected:
    void OnInitializeComponent() override;
    void RefreshView() override;
    bool LocateCommodity(int32_t commodityID) override;
    virtual void OnPageTurned([[maybe_unused]] int page) {}
    void TurnTo(int page, bool isAnimated);

private:
    void RefreshPageButtons(int page);
};

// Up to two shops, with a label for each. It keeps the page of both, and the chosen one when it is filled again.
class ShopTypeBDecorator : public PagedShopDecorator {
public:
    void AddShopID(int32_t id);

private:
    struct Label {
        int32_t shopID;
        int page = 0;
    };

    void OnInitializeComponent() override;
    void OnHide() override;
    void RefreshView() override;
    bool LocateCommodity(int32_t commodityID) override;
    void OnPageTurned(int page) override { labels_.at(selected_).page = page; }
    void Select(size_t label);

    std::vector<Label> labels_;
    size_t selected_ = 0;
    int32_t chosenShop_ = 0;
};

class ShopTypeCDecorator : public PagedShopDecorator {};

} // namespace client
