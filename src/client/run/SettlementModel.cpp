#include "client/run/SettlementModel.h"

#include "framework/mvc/Registry.h"

#include <algorithm>

namespace client {

MODEL(SettlementModel)

bool SettlementModel::HasHeroExp() const {
    return std::ranges::any_of(
        Trophies, [](const Ref<StuffData>& item) { return item->Type == config::GoodsType::HeroExp && item->Num > 0; });
}

void SettlementModel::Reset() {
    Trophies.clear();
    ReturnTickets.clear();
    LevelRewardList.clear();
    DPRewardList.clear();
    PlayModeStuffList.clear();
    HeroLevelUpgradeInfos.clear();
    ScoreChangedBeforeInfoList.clear();
}

} // namespace client
