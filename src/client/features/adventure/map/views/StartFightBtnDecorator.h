// Shows the entry cost on a start-fight button, and keeps track of whether the player can pay it.
//
//   ComponentDecorator::Create<StartFightBtnDecorator>(button)->Rfs(GoodsType::Token, energyID, cost);
#pragma once

#include "base/OwnerScope.h"
#include "client/features/items/stuff/StuffData.h"
#include "client/services/FrameBatch.h"
#include "client/ui/common/ComponentDecorator.h"

namespace platform::ui {
class Loader;
class TextField;
} // namespace platform::ui

namespace client {

class StartFightBtnDecorator : public ComponentDecorator {
public:
    void Rfs(config::GoodsType type, int32_t id, int32_t need);
    void RfsCtrlCostEnough();

    // Each is null if the button lacks it.
    Maybe<ui::Controller> m_CtrlCost;       // page 1: a cost is shown
    Maybe<ui::Controller> m_CtrlCostEnough; // page 1: the player can't pay
    Maybe<ui::Loader> m_LoaderCostType;
    Maybe<ui::TextField> m_TxtCost;

protected:
    void OnInitializeComponent() override;
    void OnDispose() override;

private:
    void OnStuffChanged(StuffData* stuff);

    Ref<StuffData> costStuff_;
    FrameBatch recheck_{[this] { RfsCtrlCostEnough(); }};
    OwnerScope events_;
};

} // namespace client
