#include "client/features/items/fly/FlyTokenDataManager.h"

#include "client/app/Stages.h"
#include "client/features/items/stuff/ItemChange.h"
#include "client/features/items/stuff/StuffData.h"
#include "client/features/items/stuff/StuffEvents.h"
#include "client/services/NamedSteps.h"
#include "framework/event/EventDispatcher.h"

namespace client {

NAMED_STEP(FlyTokenDataManager, ClearAll) {
    FlyTokenDataManager::Instance().ClearAll();
    FlyTokenDataManager::Instance().Reset();
}

void FlyTokenDataManager::OnInitialize() {
    gains_ = EventDispatcher::Listen(EventDef::GainStuff, Bind<&FlyTokenDataManager::OnGainStuff>(this));
}

void FlyTokenDataManager::OnGainStuff(StuffData* stuff, config::ItemChangeReason reason) {
    if (!stuff || stuff->Type != config::GoodsType::Token || !IsInBattleStage()) return;
    if (reason != config::ItemChangeReason::Quest && reason != config::ItemChangeReason::LevelBase) return;
    int32_t& gain = runGains_[static_cast<config::Token>(stuff->ID)];
    gain = ClampItemCount(int64_t{gain} + stuff->Num);
    AddData({stuff->Type, stuff->ID, stuff->Num});
}

std::vector<FlyTokenData> FlyTokenDataManager::GetAll(config::GoodsType type, int32_t id) const {
    const auto found = pending_.find({type, id});
    return found == pending_.end() ? std::vector<FlyTokenData>() : found->second;
}

FlyTokenData FlyTokenDataManager::Merge(config::GoodsType type, int32_t id) const {
    int64_t sum = 0;
    for (const FlyTokenData& data : GetAll(type, id)) sum += data.Number;
    return {type, id, ClampItemCount(sum)};
}

FlyTokenData FlyTokenDataManager::MergeAndRemove(config::GoodsType type, int32_t id) {
    const FlyTokenData merged = Merge(type, id);
    RemoveData(type, id);
    return merged;
}

bool FlyTokenDataManager::GetNum(config::Token token, int32_t& num) const {
    const auto found = runGains_.find(token);
    num = found == runGains_.end() ? 0 : found->second;
    return found != runGains_.end();
}

} // namespace client
