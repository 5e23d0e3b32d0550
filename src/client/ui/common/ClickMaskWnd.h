// Swallows every touch while something is shown that must not be interrupted.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace client {

class ClickMaskWnd : public FGUIBase {
public:
    static void Show();
    static void Close();

    bool OnEscapeButtonDown() override { return false; }

private:
    void OnBind(ui::Component& pane) override;
};

} // namespace client
