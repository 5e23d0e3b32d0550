/*
 * Collects the items that a group of jackpots advertises as possible drops. The type and id pairs
 * of all rows are gathered without duplicates, sorted, and turned into items with a count of 0.
 */
#include "client/features/items/stuff/JackpotController.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "config/records/JackpotDefine.h"
#include "framework/mvc/Registry.h"

#include <algorithm>
#include <vector>

namespace client {

CONTROLLER(JackpotController)

// By type; fodder also by id.
StuffData::Stuffs JackpotController::GetShowDropStuffProtoList(std::span<const int32_t> jackpotIDs) const {
    std::vector<std::pair<config::GoodsType, int32_t>> drops;
    for (const int32_t id : jackpotIDs) {
        // An id of 0 is skipped without a lookup.
        const auto jackpot = id == 0 ? nullptr : battle::ConfigData().GetJackpotByID(id);
        if (!jackpot) continue;
        const int32_t types = jackpot->ShowDropType.Count(), ids = jackpot->ShowDropID.Count();
        if (types != ids) GAME_ERROR("奖池表配置数量错误, ShowDropType: {0}, ShowDropID: {1}", types, ids);
        // If the two columns differ in length, only complete pairs are used: 3 types and 2 ids
        // give 2 drops.
        for (int32_t i = 0; i < std::min(types, ids); i++)
            if (const std::pair drop(jackpot->ShowDropType[i], jackpot->ShowDropID[i]);
                std::ranges::find(drops, drop) == drops.end())
                drops.push_back(drop);
    }
    // Types other than fodder share the key 0, so the stable sort keeps them in the order they
    // were found.
    std::ranges::stable_sort(drops, {}, [](const auto& drop) {
        return std::pair(drop.first, drop.first == config::GoodsType::Fodder ? drop.second : 0);
    });
    StuffData::Stuffs items;
    // A pair from which no item can be made is left out.
    for (const auto& [type, id] : drops)
        if (const Ref<StuffData> item = StuffFactory::Generate(type, id, 0)) items.push_back(item);
    return items;
}

} // namespace client
