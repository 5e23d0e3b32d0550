// The cells that sell one commodity each. The UI type of the commodity's catalogue picks the cell's item and its logic;
// each kind of cell is a row of the table in CommodityDecorators.cpp.
//
//   CommodityDecoratorFactory::AddTo(list, *commodity);      a filled cell; a tap on it begins the purchase
#pragma once

#include "client/features/shop/offers/views/OfferCard.h"
#include "client/features/shop/store/Commodity.h"
#include "client/ui/common/ComponentDecorator.h"
#include "client/ui/common/HostedModel.h"

namespace platform::ui::ShopView {
class UI_ComPackRewardPreview2;
}

namespace client {

class ACommodityDecorator : public ComponentDecorator {
public:
    Maybe<Commodity> GetCommodity() const { return commodity_.Get(); }
    // Also fills the cell.
    void SetCommodity(Commodity* commodity);

protected:
    void OnInitializeComponent() override {}
    // A tap on a reward in the cell opens that item's own pop-up.
    void OnClickCall(ui::EventContext& context) override;
    void OnHide() override { card_.Clear(); }
    virtual void RefreshView() = 0;

    ui::Controller* Page(std::string_view name) const { return GetController(name).Get(); }
    ui::TextField* Text(std::string_view name) const { return GetComponent<ui::TextField>(name).Get(); }

    Ref<Commodity> commodity_;
    OfferCard card_;
};

struct CommodityDecoratorFactory {
    // Returns null for a UI type without a row, which is logged.
    static Ref<ACommodityDecorator> Generate(int32_t uiType, ui::Element* cell);
    // Adds nothing for such a type.
    static void AddTo(ui::List& list, Commodity& commodity);
    // Fills a cell and lets a tap on it begin the purchase.
    static void Sell(ACommodityDecorator& cell, Commodity& commodity);
};

// A price of one kind of goods, an advert or money, and the stock. For cells with "CtrlCostType" and its elements.
class StockedCommodityDecorator : public ACommodityDecorator {
protected:
    void OnHide() override;
    void RefreshPrice();

private:
    void RefreshAdvertisingCD();

    Subscription advertisingCD_;
};

// One item, with its picture or model and badges.
class CommodityTypeADecorator : public StockedCommodityDecorator {
private:
    void OnHide() override;
    void RefreshView() override;
    void RefreshName();
    void RefreshPreview();
    void RefreshRewardState();
    void RefreshKind();

    HostedModel box3DModel_;
};

// A pack with the list of its contents.
class CommodityTypeBDecorator : public ACommodityDecorator {
protected:
    void RefreshView() override;
    virtual void RefreshPrice();
    virtual StuffData::Stuffs Contents() const;
};

// A pack of the package shop, with its first three contents.
class PackageCommodityDecorator : public StockedCommodityDecorator {
private:
    void RefreshView() override;
    void RefreshReward(ui::ShopView::UI_ComPackRewardPreview2& cell, StuffData& reward, int32_t packs);
};

// A growth fund: it lists everything that its grade pays.
class CommodityGrowthRewardDecorator : public CommodityTypeBDecorator {
private:
    void RefreshView() override;
    StuffData::Stuffs Contents() const override;

    Subscription levelUp_;
};

// A hero's pack, with up to two prices side by side.
class CommodityHeroGiftPackDecorator : public CommodityTypeBDecorator {
private:
    void RefreshPrice() override;
    StuffData::Stuffs Contents() const override { return OfferCard::HeroContentsOf(*commodity_); }
};

// A price beside the higher one that it was before. For a "PriceWithDiscount".
class PriceWithDiscountDecorator : public ComponentDecorator {
public:
    void Refresh(const Commodity& commodity, int32_t costIdx);

private:
    void OnInitializeComponent() override {}
};

// The same for two prices. For a "PriceWithDiscount_Right".
class PriceWithDiscountRightDecorator : public ComponentDecorator {
public:
    void Refresh(const Commodity& commodity);

private:
    void OnInitializeComponent() override {}
};

} // namespace client
