/*
 * Drains the stack of remembered views until it is empty, entries pushed during the drain
 * included.
 */
#include "client/features/hall/restoration/UIStateRestorationController.h"

#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

namespace client {

MODEL(UIStateRestorationModel)
CONTROLLER(UIStateRestorationController)

void UIStateRestorationController::RestorteFromData() {
    while (!stack_.empty()) {
        // The entry is moved out and popped before Show, so its data stays valid if opening the
        // view pushes another entry.
        const RestorationData data = std::move(stack_.back());
        stack_.pop_back();
        UIManager::Instance().Show(data.UIID, ViewParams{data.Param ? Value(*data.Param) : Value()});
    }
}

} // namespace client
