// The bar of a piggy bank, with the gems that it holds.
#pragma once

#include "client/features/shop/piggybank/PiggyBankController.h"
#include "ui/PiggyBank.h"

namespace platform::ui::PiggyBank {

class UI_GemProgress : public UI_GemProgressBase {
public:
    // Shows the bank as the player last saw it.
    void Init(client::PiggyBankData& bank);
    // Takes over the quest's progress. `onDone` runs once, also for a bank that is full and isn't animated.
    void Refresh(bool animation, base::Action onDone = {});

private:
    void ShowRate(float rate);
    void ShowGems(float rate);
    void RefreshBubbleState();

    base::Ref<client::PiggyBankData> bank_;
};

} // namespace platform::ui::PiggyBank
