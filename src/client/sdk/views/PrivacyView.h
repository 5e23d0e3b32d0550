// The privacy notice. Its links open the platform's agreement pages.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::SDK {
class UI_PrivacyWnd;
}

namespace client {

class PrivacyView final : public FGUIBase {
public:
    using FGUIBase::Show;
    static void Show();

private:
    void OnBind(ui::Component& pane) override;

    Maybe<ui::SDK::UI_PrivacyWnd> main_;
};

} // namespace client
