// The window of a hunt. Its page, which the tables name, is filled by CatchMonsterWndDecorator.
#pragma once

#include "client/features/daily/activities/views/ActivityHostView.h"

namespace client {

class CatchMonsterMainWnd final : public ActivityHostView {
public:
    static void Show();

private:
    void OnShow() override;
    void OnHide() override { host_.Close(); }
    void Resume() override;
    void Refresh() override;
};

} // namespace client
