// Whether the client is quitting. Resources are then no longer returned to pools or released.
#pragma once

#include "platform/Application.h"

namespace framework {

struct ApplicationState {
    static bool IsQuitting() { return platform::Application::Current().IsQuitting(); }
};

} // namespace framework
