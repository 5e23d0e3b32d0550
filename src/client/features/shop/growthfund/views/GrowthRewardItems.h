// The tabs, rewards and price buttons of the growth funds' window.
#pragma once

#include "client/features/shop/growthfund/GrowthRewardController.h"
#include "ui/GrowthReward.h"

namespace platform::ui::GrowthReward {

class UI_CatalogueLabel : public UI_CatalogueLabelBase {
public:
    void Refresh(int32_t label);
    // Lets GrowthRewardView::Select find the tab to mark; 0 before the first Refresh.
    int32_t UILabel() const { return label_; }

private:
    int32_t label_ = 0;
};

class UI_RewardItem : public UI_RewardItemBase {
public:
    void Refresh(client::GrowthRewardData& reward);

private:
    void OnClickCall();

    // Set by Refresh and read by OnClickCall, so the click handler needs no captured reward.
    base::Ref<client::GrowthRewardData> reward_;
};

class UI_BtnBuy : public UI_BtnBuyBase {
public:
    // The callback receives the commodity's ID, and is attached only for an unbought grade that
    // has a commodity.
    void Refresh(int32_t label, int32_t gradeID, base::Delegate<void(int32_t commodityID)> purchase);
};

} // namespace platform::ui::GrowthReward
