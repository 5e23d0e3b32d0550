/*
 * Registers the view and opens it through the UI manager.
 */
#include "client/ui/battle/BlankView.h"

#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"

namespace client {

VIEW(BlankView)

void BlankView::Show() {
    UIManager::Instance().Show<BlankView>();
}

} // namespace client
