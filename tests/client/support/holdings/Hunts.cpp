#include "client/features/activities/catching/CatchMonsterActivityController.h"
#include "client/features/activities/concert/BeatActivityController.h"
#include "client/support/Holdings.h"

namespace client {

namespace {

void AddExchanges(Holdings& holdings, const Maybe<ActivityModuleExchange>& module) {
    if (!module) return;
    for (const auto& exchange : module->ExchangeDatas())
        holdings.Add(Format("exchange {0} {1}", module->ModuleID, exchange.ExchangeID()), exchange.ExchangeTimes);
}

} // namespace

HOLDINGS(Hunts) {
    const auto& hunts = CatchMonsterActivityController::Instance();
    for (const Ref<Monster>& monster : hunts.GetMonsters())
        holdings.Add(Format("monster {0}", monster->ID), monster->Num);
    if (const auto hunt = hunts.GetCurrentActivityData()) AddExchanges(holdings, hunt->ExchangeModule);
    for (const auto& [id, concert] : BeatActivityController::Instance().GetAllBeatActivityDatas())
        AddExchanges(holdings, concert->ExchangeModule);
}

} // namespace client
