// Keeps a controller on the page that shows whether a red dot is on.
#pragma once

#include "base/Subscription.h"
#include "client/Names.h"

#include <string_view>

namespace platform::ui {
class Controller;
}

namespace client {

// Selects the page "Active" or "InActive" where the controller has them, and otherwise page 1 or 0. Keep the
// subscription in a member of the controller's component; assigning a new one replaces it.
[[nodiscard]] Subscription BindRedDot(std::string_view path, ui::Controller* controller);

} // namespace client
