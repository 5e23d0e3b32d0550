// The idle team's window, and the window in which the player chooses who goes to an empty slot.
#pragma once

#include "client/features/daily/idle/AfkModel.h"
#include "client/ui/common/FGUIBase.h"

namespace platform::ui::AfkSystem {
class UI_AfkDispatchWnd;
class UI_AfkTeamWnd;
} // namespace platform::ui::AfkSystem

namespace client {

class AfkTeamView final : public FGUIBase {
private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnCmd(const ViewCmd& cmd) override;

    Maybe<ui::AfkSystem::UI_AfkTeamWnd> main_;
};

class AfkDispatchView final : public FGUIBase {
public:
    static void Show(const Ref<AfkSlot>& slot);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void Dispatch(const StuffData& stuff, bool isDispatching);

    Maybe<ui::AfkSystem::UI_AfkDispatchWnd> main_;
    Ref<AfkSlot> slot_;
};

} // namespace client
