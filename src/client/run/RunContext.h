// The context of the battle that this client plays. It is the main thread's current context for the length of the run,
// so views and controllers can call GameCoreFacade directly. Previews have contexts of their own.
#pragma once

#include "base/Context.h"

namespace client::RunContext {

base::Context& Battle();
// Destroys what is left of the previous run and enters a fresh context.
void Renew();
// Makes it the current context if it isn't.
void Enter();
void Leave();

} // namespace client::RunContext
