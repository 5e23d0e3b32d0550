// The box that a message stands in, and its row of two buttons.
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
    // What the buttons do. `onlyYes` is the one that stands alone.
    void Init(Action yes, Action onlyYes, Action no, Action close);
    void Show(const client::MessageInfo& info);
};

} // namespace platform::ui::General
