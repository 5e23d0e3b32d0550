// The rules of one topic, from the table Help.
#pragma once

#include "client/ui/common/FGUIBase.h"
#include "config/enums/HelpType.h"

namespace platform::ui::Help {
class UI_HelpMain;
}

namespace client {

class HelpView final : public FGUIBase {
public:
    static void Show(config::HelpType helpType);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;

    Maybe<ui::Help::UI_HelpMain> main_;
};

} // namespace client
