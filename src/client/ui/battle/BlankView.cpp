#include "client/ui/battle/BlankView.h"

#include "framework/mvc/Registry.h"
#include "framework/mvc/UIID.h"
#include "framework/mvc/UIManager.h"

namespace client {

VIEW(BlankView)

void BlankView::Show() {
    UIManager::Instance().Show(UIID::BlankView);
}

} // namespace client
