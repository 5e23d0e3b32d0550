// The cheat panel, opened from the pause menu: hides parts of the battle's interface, changes properties, and adds
// tokens and relics. HackController keeps the state.
#pragma once

#include "client/debug/HackController.h"
#include "client/ui/common/AcceleratingHold.h"
#include "client/ui/common/FGUIBase.h"

#include <vector>

namespace platform::ui::BattleInside {
class UI_BtnUIShowAndHide;
class UI_HackWnd;
} // namespace platform::ui::BattleInside

namespace client {

class HackView final : public FGUIBase {
public:
    static void Show();

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;

    void BindProperty(ui::Element& decrease, ui::Element& increase,
                      void (HackController::*change)(HackController::PropertyType, int32_t),
                      HackController::PropertyType property);
    void ToggleAll();
    void ShowParts();
    void RefreshParts();
    void ShowPrivileges();
    void RefreshProperties();
    void ShowRelics();

    Maybe<ui::BattleInside::UI_HackWnd> main_;
    std::vector<Ref<AcceleratingHold>> holds_;
};

} // namespace client
