// The developers' console: a text box for commands (ConsoleController), and a list of those that exist. The run is
// paused while it is open.
#pragma once

#include "client/ui/common/FGUIBase.h"
#include "framework/common/UpdateRunner.h"

namespace platform::ui::BattleInside {
class UI_ConsoleWnd;
}

namespace client {

class BattleConsoleView final : public FGUIBase, public IUpdatable {
public:
    static void Show();

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void Update() override;

    void Apply();
    void Insert(const std::string& command);

    Maybe<ui::BattleInside::UI_ConsoleWnd> main_;
};

} // namespace client
