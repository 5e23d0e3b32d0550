// The choice of a hero for one of the three fight slots of the points race.
#pragma once

#include "client/features/adventure/pointsrace/PointsRaceModel.h"
#include "client/ui/common/FGUIBase.h"

namespace platform::ui::RaceRoyal {
class UI_SelectHeroPopupView;
}

namespace client {

class FightSlotSelectionPopupView final : public FGUIBase {
public:
    // An open window changes over to the slot.
    static void ShowSelection(FightSlot slotType);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnCmd(const ViewCmd& cmd) override;
    void RefreshBySlotType(FightSlot slotType);
    static void SetupToFightSlot(FightSlot slotType, int32_t heroID);

    Maybe<ui::RaceRoyal::UI_SelectHeroPopupView> main_;
};

} // namespace client
