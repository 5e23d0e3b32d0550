// The hall's entry for all timed offers, when there are too many for an entry each. A tap unfolds it.
#pragma once

#include "base/Subscription.h"
#include "client/features/hall/home/IEntry.h"
#include "ui/Hall.h"

namespace platform::ui::Hall {

class UI_BtnGiftBagEntry : public UI_BtnGiftBagEntryBase, public client::IEntry {
public:
    // The folded group in a side list.
    void Init() override;
    // The unfolded copy in HallEntryExpandView. Call UnInit when that view hides.
    void InitByHallEntryExpandView();
    void UnInit();
    void Dispose() override;

private:
    void Fill();
    void RefreshCountdown();
    void RefreshRedPoint();

    base::Subscription countdown_;
};

} // namespace platform::ui::Hall
