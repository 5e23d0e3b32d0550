// Asks the server for commodities whose conditions have become true, one at a time, and fetches their shops again.
#pragma once

#include "client/features/progress/unlocks/UnlockerBase.h"
#include "client/services/FrameBatch.h"

#include <deque>
#include <vector>

namespace config {
struct ShopCommodityDefine;
}

namespace client {

class CommodityUnlocker final : public UnlockerBase {
    void InitWithDefine() override;
    void OnUnInit() override;
    void OnUnlockEventTrigger(const UnlockConditionData& data) override;
    bool IsQueued(int32_t commodityID) const;
    bool CanTakeItsCatalogue(const config::ShopCommodityDefine& commodity) const;
    void ReqUnlockCommodity();
    void OnReceiveUnlockCommodity(int32_t shopID);
    void FinishHead();

    std::vector<const config::ShopCommodityDefine*> lockedCommodityDefines_;
    std::deque<int32_t> needUnlockCommodityIDs_; // the head stays until its shop has been fetched
    bool isRequesting_ = false;
    FrameBatch batch_{Bind<&CommodityUnlocker::ReqUnlockCommodity>(this)};
};

} // namespace client
