#include "client/features/daily/activities/views/ActivityHostView.h"

#include "client/features/daily/activities/ActivityRefreshEvents.h"
#include "platform/ui/Loader.h"

namespace client {

bool ActivityHostView::OnEscapeButtonDown() {
    if (host_.Helper() && !host_.Helper()->OnEscButtonClick()) return false;
    return FGUIBase::OnEscapeButtonDown();
}

void ActivityHostView::OnCmd(const ViewCmd& cmd) {
    if (host_.Helper()) host_.Helper()->OnCmd(cmd);
    if (cmd.Cmd == UICMD::RefreshActivity) Refresh();
}

ui::Loader& ActivityHostView::WndLoader() const {
    return *ContentPanel()->GetChild<ui::Loader>("WndLoader");
}

} // namespace client
