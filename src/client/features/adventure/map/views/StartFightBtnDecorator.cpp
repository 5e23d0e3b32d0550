#include "client/features/adventure/map/views/StartFightBtnDecorator.h"

#include "client/features/items/stuff/CostEvents.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffEvents.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenEvents.h"
#include "framework/event/EventDispatcher.h"
#include "platform/ui/Members.h"

namespace client {

void StartFightBtnDecorator::OnInitializeComponent() {
    m_CtrlCost = TryGetController("CtrlCost");
    m_CtrlCostEnough = TryGetController("CtrlCostEnough");
    m_LoaderCostType = TryGetComponent<ui::Loader>("LoaderCostType");
    m_TxtCost = TryGetComponent<ui::TextField>("TxtCost");
}

void StartFightBtnDecorator::OnDispose() {
    events_.End();
    recheck_.Cancel();
    costStuff_ = nullptr;
    ComponentDecorator::OnDispose();
}

void StartFightBtnDecorator::Rfs(config::GoodsType type, int32_t id, int32_t need) {
    const Ref<StuffData> cost = StuffFactory::Generate(type, id, need);
    if (!cost) return;
    if (!std::exchange(costStuff_, cost)) {
        for (const auto& event : {EventDef::NewStuff, EventDef::CostStuff})
            events_.Add(EventDispatcher::Listen(event, Bind<&StartFightBtnDecorator::OnStuffChanged>(this)));
        events_.Add(EventDispatcher::Listen(EventDef::OnTokenSetup, [this] { recheck_.Request(); })); // energy recovers
    }
    if (m_LoaderCostType) m_LoaderCostType->SetUrl(cost->Icon(IconType::MediumIcon));
    if (m_TxtCost) m_TxtCost->SetText(std::to_string(need));
    if (m_CtrlCost) m_CtrlCost->SetSelectedIndex(need > 0);
    RfsCtrlCostEnough();
}

void StartFightBtnDecorator::RfsCtrlCostEnough() {
    if (!costStuff_ || !m_CtrlCostEnough || !Component()) return;
    m_CtrlCostEnough->SetSelectedIndex(!SettlementController::Instance().IsEnough(*costStuff_));
}

void StartFightBtnDecorator::OnStuffChanged(StuffData* stuff) {
    if (stuff && stuff->IsSimilar(*costStuff_)) recheck_.Request();
}

} // namespace client
