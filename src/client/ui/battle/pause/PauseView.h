// The pause menu of a run: what the hero carries, and the ways to go on or to give up. The run is paused while it is
// open.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace battle {
class IPlayerCreatureInfo;
struct HeroProto;
} // namespace battle
namespace platform::ui::BattleInside {
class UI_PauseView;
}

namespace client {

class StuffData;

class PauseView final : public FGUIBase {
public:
    // `losingFocus`: the application went to the background; the player didn't ask for the pause.
    static void Show(bool losingFocus = false);

    bool OnEscapeButtonDown() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnResume() override;

    void UpdatePropView(const battle::IPlayerCreatureInfo* player);
    void UpdateWeapon(const battle::IPlayerCreatureInfo* player);
    void UpdateRelics();
    void UpdateDebtState();
    void RefreshListSkill();
    void RefreshLevelName();
    void AddEquipmentSwitch(ui::Component& cell, Ref<StuffData> item);
    void OnListSkillItemClicked(ui::Component& cell, StuffData& item, bool isOn);
    void SetMaskEnable(bool isEnabled);

    void Cmd_ContinueBtnClick();
    void Cmd_HomeBtnClick();
    void DoBackHall(bool quitDirectly);

    Maybe<ui::BattleInside::UI_PauseView> main_;
    Subscription question_; // whether to give up
};

} // namespace client
