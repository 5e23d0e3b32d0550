// Whether the client is on its way out: then nothing is given back or released any more, as all of it goes anyway.
#pragma once

#include "platform/Application.h"

namespace framework {

struct ApplicationState {
    static bool IsQuitting() { return platform::Application::Current().IsQuitting(); }
};

} // namespace framework
