// Gains that are to fly together, with the amounts that the player held before them.
#pragma once

#include "client/services/shows/BaseShowSys.h"
#include "config/enums/GoodsType.h"

#include <map>

namespace client {

using AmountsByItem = std::map<std::pair<config::GoodsType, int32_t>, int32_t>;

class FlyTokenShow final : public BaseShowSys<AmountsByItem> {
public:
    AmountsByItem OriginData;

    // The player must already hold the amount.
    void AddData(config::GoodsType type, int32_t id, int32_t amount);
    // Returns false, with 0, if nothing was added for the item.
    bool TryGetOriginNum(config::GoodsType type, int32_t id, int32_t& num) const;

    void Run() override;
    // These two aren't supported, and only log an error.
    void Restart() override { ApplyData(); }
    void ApplyData() override;
};

} // namespace client
