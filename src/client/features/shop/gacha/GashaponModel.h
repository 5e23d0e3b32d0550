// The player's capsule machines and what came out of them.
#pragma once

#include "base/OrderedMap.h"
#include "client/archive/Archive.h"
#include "client/features/shop/gacha/GashaponPool.h"
#include "framework/mvc/BaseModel.h"
#include "protocol/Types.h"

#include <deque>
#include <map>

namespace protocol {
struct GashaponRecord;
}

namespace client {

class GashaponModel final : public BaseModel, public IExposable {
public:
    OrderedMap<int32_t, Ref<GashaponPool>> GashaponPools;
    OrderedMap<int32_t, Ref<ActivityModuleGashapon>> ActivityGashaponPools; // by pool
    std::deque<GashaponHistory> GachaHistoryList;                           // the oldest first
    std::map<int32_t, int64_t> UpPoolSelectedDictionary; // when the player last looked at an activity's pool

    void AddPool(int32_t id, const protocol::JackpotInfo& info);
    // Drops the oldest entries above the most that are kept.
    void AddRecord(const protocol::GashaponRecord& record);
    void Reset() override;
    void ArchiveFields(ArchiveWalk& walk) override;
};

} // namespace client
