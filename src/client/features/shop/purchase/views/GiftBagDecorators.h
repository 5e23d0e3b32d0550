// The contents of the gift-bag windows.
#pragma once

#include "client/features/shop/offers/views/OfferCard.h"
#include "client/features/shop/store/Commodity.h"
#include "client/ui/common/ComponentDecorator.h"
#include "client/ui/common/HostedModel.h"

namespace client {

// One commodity of a hero's cultivation gift bag.
class GiftBagHeroCultivationItemDecorator : public ComponentDecorator {
public:
    void Refresh(const Ref<Commodity>& commodity);

private:
    void OnInitializeComponent() override {}

    OfferCard card_;
};

// All of them. Refresh it when the shops change.
class GiftBagHeroCultivationDecorator : public ComponentDecorator {
public:
    void Init(std::vector<Ref<Commodity>> commodities);

private:
    void OnInitializeComponent() override {}
};

// One progress gift pack. Call UnInit when its window hides.
class GiftBagProgressDecorator : public ComponentDecorator {
public:
    void Init(const Commodity& commodity, int32_t lvIndex, ui::EventHandler onBuyBtnCall);
    void UnInit() { effect_.Clear(); }

private:
    void OnInitializeComponent() override {}

    HostedEffect effect_;
};

} // namespace client
