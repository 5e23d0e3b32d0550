// The strip of rewards for days with a purchase.
#pragma once

#include "base/Subscription.h"
#include "ui/ShopView.h"

namespace client {
class ActivityModuleCumulativeShoppingDays;
}
namespace config {
struct CumulativeShopingDaysDefine;
}

namespace platform::ui::ShopView {

class UI_ComCumulativeReward : public UI_ComCumulativeRewardBase {
public:
    // A tap claims the reward, or explains it.
    void Refresh(const client::ActivityModuleCumulativeShoppingDays& activity,
                 const config::CumulativeShopingDaysDefine& reward);
};

class UI_ComCumulative : public UI_ComCumulativeBase {
public:
    void Refresh(const client::ActivityModuleCumulativeShoppingDays& activity);
    void UnInit() { countdown_.Cancel(); }

private:
    base::Subscription countdown_;
};

} // namespace platform::ui::ShopView
