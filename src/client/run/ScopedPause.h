// Pauses the run for as long as a window or a flow needs it.
//
//   Shown().Add(ScopedPause::Hold());                     in OnShow: the run continues when the window closes
//   const Subscription pause = ScopedPause::Hold();       in a coroutine: released on every way out
//
// Holds are counted, and the run continues when the last one is dropped. Like RogueLikeGame::Pause, a hold has no
// effect in a multiplayer run.
#pragma once

#include "base/Subscription.h"

namespace client::ScopedPause {

[[nodiscard]] base::Subscription Hold();
// Applies the holds to a run that has begun after them.
void HoldNewRun();

} // namespace client::ScopedPause
