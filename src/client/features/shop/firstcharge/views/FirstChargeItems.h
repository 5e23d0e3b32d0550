// The tabs and day cards of the first payment's gift.
#pragma once

#include "ui/GiftBagFirstCharge.h"

namespace platform::ui::GiftBagFirstCharge {

class UI_CatalogueLabel : public UI_CatalogueLabelBase {
public:
    void Refresh(int32_t idx, bool showRedNotice);
};

class UI_DailyReward : public UI_DailyRewardBase {
public:
    // Day 0, 1 or 2, with at most so many items.
    void Refresh(int32_t day, size_t showNum);
};

} // namespace platform::ui::GiftBagFirstCharge
