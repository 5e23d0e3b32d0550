/*
 * Mirrors a red dot's state onto a controller. The callback holds the controller by Ref, not by
 * the raw pointer that it was given.
 */
#include "client/features/hall/home/views/RedDotBinding.h"

#include "client/features/progress/reddots/RedPointController.h"
#include "platform/ui/Controller.h"

namespace client {

Subscription BindRedDot(std::string_view path, ui::Controller* controller) {
    return RedPointController::Instance().SubscribeAndCheck(
        path, [page = Ref<ui::Controller>(controller)](IRedPoint* dot) {
            if (!page->TrySetSelectedPage(dot->Active() ? "Active" : "InActive")) page->SetSelectedIndex(dot->Active());
        });
}

} // namespace client
