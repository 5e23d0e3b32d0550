// One entry of the help window.
#pragma once

#include "ui/Help.h"

namespace config {
struct HelpDefine;
}

namespace platform::ui::Help {

class UI_HelpItem : public UI_HelpItemBase {
public:
    void Refresh(const config::HelpDefine& entry);
};

} // namespace platform::ui::Help
