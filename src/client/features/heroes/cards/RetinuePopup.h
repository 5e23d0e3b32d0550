// The card of a retinue, optionally with the buttons of its slot. Showing it clears the retinue's new mark.
#pragma once

#include "client/features/heroes/retinues/RetinueBase.h"
#include "ui/General.h"

namespace platform::ui::General {

class UI_RetinuePopup : public UI_RetinuePopupBase {
public:
    // `modifyIndex` is the slot that the replace button fills.
    void Refresh(client::RetinueBase& retinue, int32_t modifyIndex, bool showButton, bool showResetButton);

private:
    void AddSlotButtons(client::RetinueBase& retinue, int32_t modifyIndex);
};

} // namespace platform::ui::General
