// Steps of the coroutines that play several shows in a row. They wait for a state, not for a callback, so a window that
// is closed from outside or a stopped transition can't stall the chain.
#pragma once

#include "base/Subscription.h"
#include "base/Task.h"
#include "client/Names.h"
#include "framework/mvc/ViewTable.h"

namespace platform::ui {
class Controller;
class Transition;
} // namespace platform::ui

namespace client::ShowSteps {

// Keeps a window's mask controller on page 1 until the handle is dropped.
[[nodiscard]] Subscription MaskWhile(ui::Controller* mask);
Task<> UntilStopped(ui::Transition* transition);
Task<> UntilClosed(int32_t viewID);
template <class View>
Task<> UntilClosed() {
    return UntilClosed(UIID::GetID<View>());
}

} // namespace client::ShowSteps
