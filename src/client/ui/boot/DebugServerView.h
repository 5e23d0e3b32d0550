// For developers: selects another server, version or channel on this device (TestEnv.h).
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::PreLoad {
class UI_DebugServerWnd;
}

namespace client {

class DebugServerView final : public FGUIBase {
public:
    static void Show(Action onConnectedCall);
    using FGUIBase::Show;
    // Ends the program.
    bool OnEscapeButtonDown() override;

private:
    void OnBind(platform::ui::Component& pane) override;
    void OnShow() override;
    void OnConnectCall();

    Maybe<platform::ui::PreLoad::UI_DebugServerWnd> main_;
};

} // namespace client
