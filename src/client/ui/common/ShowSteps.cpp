/*
 * Builds waits that poll a condition, and a mask that resets itself, on weak references so that
 * the controller or transition may disappear first.
 */
#include "client/ui/common/ShowSteps.h"

#include "framework/mvc/UIManager.h"
#include "platform/time/Waits.h"
#include "platform/ui/Controller.h"
#include "platform/ui/Transition.h"

namespace client::ShowSteps {

Subscription MaskWhile(ui::Controller* mask) {
    mask->SetSelectedIndex(1);
    return Subscription([mask = WeakRef<ui::Controller>(mask)] {
        if (mask) mask->SetSelectedIndex(0);
    });
}

Task<> UntilStopped(ui::Transition* transition) {
    // A transition that no longer exists counts as stopped, so the wait ends with it.
    return Until(
        [transition = WeakRef<ui::Transition>(transition)] { return !transition || !transition->IsPlaying(); });
}

Task<> UntilClosed(int32_t viewID) {
    return Until([viewID] { return !UIManager::Instance().UIIsShowingByID(viewID); });
}

} // namespace client::ShowSteps
