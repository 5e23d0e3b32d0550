// The message box component and its row of two buttons.
#pragma once

#include "client/ui/common/MessageInfo.h"
#include "ui/General.h"

namespace platform::ui::General {

class UI_ComBtn : public UI_ComBtnBase {
public:
    void Init(Action yes, Action no);
    void Refresh(const client::MessageInfo& info);
};

class UI_MessageBox : public UI_MessageBoxBase {
public:
    // Sets the buttons' actions. `onlyYes` is for the single button.
    void Init(Action yes, Action onlyYes, Action no, Action close);
    void Show(const client::MessageInfo& info);
};

} // namespace platform::ui::General
