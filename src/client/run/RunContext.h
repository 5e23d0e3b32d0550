// The battle that this client plays. While it lasts it is the current context of the main thread, so that views and
// controllers ask GameCoreFacade without further ado. Previews have contexts of their own.
#pragma once

#include "base/Context.h"

namespace client::RunContext {

base::Context& Battle();
// A new one for a new run. What is left of the run before goes.
void Renew();
// Back into it, in case that somebody left it.
void Enter();
void Leave();

} // namespace client::RunContext
