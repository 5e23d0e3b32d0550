// The player's month cards: purchases that the server reports, and their rewards.
#pragma once

#include "client/features/shop/monthcards/SubscribeData.h"
#include "framework/mvc/BaseController.h"

#include <memory>

namespace protocol {
struct SubscriptionData;
struct SubscriptionSyncS2C;
} // namespace protocol

namespace client {

class Requests;
class SubscribeModel;

class SubscribeController final : public BaseController<SubscribeController> {
public:
    SubscribeController();
    ~SubscribeController() override;

    void InitBySubscriptionData(const protocol::SubscriptionData& data);
    // Never null. One that the player never had is inactive.
    Ref<SubscribeData> GetSubscribeData(int32_t id);
    void OnSubscriptionSync(const protocol::SubscriptionSyncS2C& push);

    // These grant and show what the server gives.
    void RequestDailyReward(int32_t id);
    void RequestAccTimesReward(int32_t id, int32_t idx);

private:
    void OnModuleInitialize() override;
    void OnModuleUninitialize() override;
    void SyncData();

    Ref<SubscribeModel> model_;
    std::unique_ptr<Requests> requests_;
};

} // namespace client
