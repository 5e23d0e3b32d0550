// The battle inspector: six tabs of live data over a run, and a button that freezes the run so that they can be
// browsed. The console command "inspector" opens it.
#pragma once

#include "client/ui/common/FGUIBase.h"
#include "framework/common/UpdateRunner.h"

namespace platform::ui::BattleInside {
class UI_BattleInspector;
class UI_Inspector;
} // namespace platform::ui::BattleInside

namespace client {

class BattleInspectorWnd final : public FGUIBase, public ILateUpdatable {
public:
    static void Show();

    void LateUpdate() override;
    // Does nothing while the run is frozen.
    bool OnEscapeButtonDown() override;

private:
    enum class InspectorTab : int32_t { Buff, Attribute, Affixe, Skill, CreatureID, DMG_Statistics };
    static constexpr int32_t Tabs = 6;

    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;

    void PauseOrContinue();
    void OnCollapseChanged();
    void SelectTab(InspectorTab tab);

    Maybe<ui::BattleInside::UI_BattleInspector> main_;
    Maybe<ui::BattleInside::UI_Inspector> inspector_;
    InspectorTab curTab_ = InspectorTab::Buff;
    Subscription pause_;
};

} // namespace client
