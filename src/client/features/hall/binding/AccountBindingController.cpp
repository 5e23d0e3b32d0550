/*
 * Turns the goods types, IDs and numbers of the global configuration record into items through
 * StuffFactory, and keeps neither the record nor the list between calls.
 */
#include "client/features/hall/binding/AccountBindingController.h"

#include "client/features/items/stuff/StuffFactory.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"

namespace client {

StuffData::Stuffs AccountBindingController::RewardStuffList() {
    const auto global = config::Global::Define();
    return StuffFactory::GenerateList(global->AccountBindingRewardGoodsType, global->AccountBindingRewardGoodsID,
                                      global->AccountBindingRewardGoodsNum);
}

} // namespace client
