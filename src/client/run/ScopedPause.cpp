#include "client/run/ScopedPause.h"

#include "client/run/RogueLikeGame.h"

namespace client::ScopedPause {

namespace {

int32_t pauseHolds = 0;

} // namespace

base::Subscription Hold() {
    if (RogueLikeGame::HasInstance()) RogueLikeGame::Instance().Pause(PauseReason::Held);
    pauseHolds++;
    return base::Subscription([] {
        if (--pauseHolds == 0 && RogueLikeGame::HasInstance()) RogueLikeGame::Instance().Continue(PauseReason::Held);
    });
}

void HoldNewRun() {
    if (pauseHolds > 0) RogueLikeGame::Instance().Pause(PauseReason::Held);
}

} // namespace client::ScopedPause
