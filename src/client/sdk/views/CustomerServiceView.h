// Shows the customer service's mail address and copies it to the clipboard.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::SDK {
class UI_CustomerServiceWnd;
}

namespace client {

class CustomerServiceView final : public FGUIBase {
public:
    using FGUIBase::Show;
    static void Show();

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;

    Maybe<ui::SDK::UI_CustomerServiceWnd> main_;
};

} // namespace client
