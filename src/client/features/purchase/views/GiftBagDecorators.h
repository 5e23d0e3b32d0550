// The contents of the gift-bag windows.
#pragma once

#include "client/features/shop/Commodity.h"
#include "client/ui/common/ComponentDecorator.h"
#include "client/ui/common/HostedModel.h"

namespace client {

// The commodities of one hero's cultivation gift bag.
class GiftBagHeroCultivationDecorator : public ComponentDecorator {
public:
    void Init(std::vector<Ref<Commodity>> commodities, int32_t heroID);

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
    void RefreshList(const Commodity& commodity);

    HostedEffect effect_;
};

} // namespace client
