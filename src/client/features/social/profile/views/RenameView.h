// The window in which the player chooses a name. The first change is free.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::PlayerInfo {
class UI_RenameMain;
}

namespace client {

class RenameView final : public FGUIBase {
private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnConfirmCall();
    static bool IsRenameCostEnough();

    Maybe<ui::PlayerInfo::UI_RenameMain> main_;
};

} // namespace client
