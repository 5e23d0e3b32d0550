// What the player has earned and could claim at the moment. Compared before and after a night, it shows whether
// anything was lost when a season, a festival or a cycle ended.
#pragma once

#include "client/features/items/stuff/StuffData.h"

#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <utility>

namespace client {

class Unclaimed {
public:
    static Unclaimed Now();

    // What has disappeared since then and didn't come by mail either, one line for each item.
    std::string LostSince(const Unclaimed& before) const;

private:
    using Goods = std::map<std::pair<config::GoodsType, int32_t>, int64_t>;

    void Add(const std::string& place, const StuffData::Stuffs& stuffs);
    void AddQuests();
    void AddSeasonPass();
    void AddSignIns();
    void AddTracks();
    void AddShoppingDays();

    std::map<std::string, Goods> waiting_; // by the place where it can be claimed
    std::map<std::string, Goods> mails_;   // by the mail's id
};

} // namespace client
