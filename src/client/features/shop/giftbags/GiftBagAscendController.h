// Ascend gift bags: offers with just what one of the player's own weapons or skill stones needs to ascend. The server
// chooses the items.
#pragma once

#include "base/OrderedMap.h"
#include "client/Names.h"
#include "client/features/items/stuff/StuffData.h"
#include "framework/mvc/BaseController.h"

#include <memory>

namespace config {
struct GiftBagAscendDefine;
}
namespace protocol {
struct CustomizedCommodityReward;
struct GiftBagAscendData;
} // namespace protocol

namespace client {

class GiftBagAscendModel;
class Requests;

class GiftBagAscendData final : public Object {
public:
    using Stuffs = StuffData::Stuffs;

    explicit GiftBagAscendData(const config::GiftBagAscendDefine& define);

    const config::GiftBagAscendDefine& Define;
    const Stuffs FixedRewards;
    // The player's items as they are, and as they can be with the rewards. Both lists are parallel.
    Stuffs CurrentStuffs;
    Stuffs TargetStuffs;
    Stuffs RewardStuffs; // of all items together

    void SetGiftBagAscendRewards(const std::vector<protocol::CustomizedCommodityReward>& rewards);

    std::string IconURL() const;
    std::string UnlockFlyIcon() const;
    // The bag is made for ascending; others hold only fixed rewards.
    bool HasAnyTargetReward() const;
    // The first target's name and ascension level; empty and 0 without a target.
    std::string TargetName() const;
    int32_t TargetAscendLv() const;
    config::Quality TargetQuality() const;

private:
    int32_t RewardNumOf(const StuffData& item) const;
};

class GiftBagAscendController final : public BaseController<GiftBagAscendController> {
public:
    GiftBagAscendController();
    ~GiftBagAscendController() override;

    void InitByGiftBagAscendData(const OrderedMap<int32_t, protocol::GiftBagAscendData>& data);
    Maybe<GiftBagAscendData> GetGiftBagAscendData(int32_t id) const;
    // Asks which items the bag is for. `onReceived` runs only on success.
    void ReqCustomizedCommodityReward(int32_t id, Action onReceived);

private:
    void OnModuleInitialize() override;
    void OnModuleUninitialize() override;

    Ref<GiftBagAscendModel> model_;
    std::unique_ptr<Requests> requests_;
};

} // namespace client
