// The preparation of a run of the points race: relics within a budget of points, and heroes for the three fight slots.
#pragma once

#include "client/features/adventure/pointsrace/PointsRaceModel.h"
#include "client/features/heroes/roster/views/HeroStand.h"
#include "client/ui/common/FGUIBase.h"

namespace platform::ui::RaceRoyal {
class UI_BattleDeployMain;
class UI_ComCardItem;
} // namespace platform::ui::RaceRoyal

namespace client {

class BattleDeployMainView final : public FGUIBase {
public:
    static void Show();

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnCmd(const ViewCmd& cmd) override;

    void InitAttributePanel();
    void RefreshTab();
    void RefreshCardRelicList();
    void RefreshCardRelicCost();
    void RefreshCardRelicEffect();
    void RefreshHelp();
    void RefreshHeroSlots();
    void SelectSlot(FightSlot slot);
    void SelectHero(int32_t heroID);
    void RefreshEnergyCost();
    void OnCardRelicChanged(int32_t levelChallengeID);
    void PopRelicView(int32_t levelChallengeID);
    void RefreshRelicInfo();
    void OnBtnGoClicked();
    std::vector<ui::RaceRoyal::UI_ComCardItem*> Cards() const;

    Maybe<ui::RaceRoyal::UI_BattleDeployMain> main_;
    HeroStand stand_;
    int32_t curSelectHeroID_ = 0;
    FightSlot curSelectSlot_ = FightSlot::Default;
};

} // namespace client
