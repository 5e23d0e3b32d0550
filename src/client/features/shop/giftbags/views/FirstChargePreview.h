// The gift for the player's first payment, shown beside other offers while it is still to come.
#pragma once

#include "client/Names.h"

namespace platform::ui {
class Controller;
class List;
} // namespace platform::ui

namespace client {

// Page 1 and the rewards of its three days, or page 0 once a day was claimed or if only one commodity brings it.
void ShowFirstChargePreview(ui::Controller& isShown, ui::List* rewards);

} // namespace client
