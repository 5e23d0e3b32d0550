// Gains that the player owns but hasn't seen fly in yet, such as those of a run. The top bar leaves them out until the
// hall has flown them.
#pragma once

#include "base/Subscription.h"
#include "client/Names.h"
#include "config/enums/GoodsType.h"
#include "config/enums/ItemChangeReason.h"
#include "config/enums/Token.h"
#include "engine/core/Singleton.h"

#include <map>
#include <vector>

namespace client {

class StuffData;

struct FlyTokenData {
    config::GoodsType EffectType{};
    int32_t ID = 0;
    int32_t Number = 0;
};

class FlyTokenDataManager final : public engine::Singleton<FlyTokenDataManager, engine::InClient> {
public:
    // --- pending records, by goods type and id

    void AddData(FlyTokenData data) { pending_[{data.EffectType, data.ID}].push_back(data); }
    bool Contains(config::GoodsType type, int32_t id) const { return pending_.contains({type, id}); }
    std::vector<FlyTokenData> GetAll(config::GoodsType type, int32_t id) const;
    // The sum of the records; 0 without any.
    FlyTokenData Merge(config::GoodsType type, int32_t id) const;
    FlyTokenData MergeAndRemove(config::GoodsType type, int32_t id);
    void RemoveData(config::GoodsType type, int32_t id) { pending_.erase({type, id}); }
    void ClearAll() { pending_.clear(); }

    // --- the tokens gained during the current run

    // Returns false, with 0, if the run brought none of this token.
    bool GetNum(config::Token token, int32_t& num) const;
    // Forgets the run's gains and keeps the pending records.
    void Reset() { runGains_.clear(); }

private:
    void OnInitialize() override;
    void OnGainStuff(StuffData* stuff, config::ItemChangeReason reason);

    std::map<std::pair<config::GoodsType, int32_t>, std::vector<FlyTokenData>> pending_;
    std::map<config::Token, int32_t> runGains_;
    Subscription gains_;
};

} // namespace client
