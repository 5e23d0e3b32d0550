// Builds commodities from the server's records. Subscriptions, growth funds and draws have classes of their own.
#pragma once

#include "client/features/shop/store/Commodity.h"
#include "protocol/Types.h"

namespace config {
struct SubscriptionServiceDefine;
}

namespace client {

class SubscribeData;

class SubscribeCommodity final : public Commodity {
public:
    using Commodity::Commodity;

    Maybe<const config::SubscriptionServiceDefine> SubsServerCfg() const;
    // The player's card of this kind, which may be inactive.
    Ref<SubscribeData> SubscriptionData() const;
    std::string Name() const override;
    std::string Desc() const override;
    std::string DetailDescribe() const override;
    std::string Icon(IconType iconType) const override;
    config::Quality Quality() const override;
    bool IsShowRedPoint() const override;
};

class GrowthRewardCommodity final : public Commodity {
public:
    using Commodity::Commodity;

    bool IsShowRedPoint() const override;
};

class GachaCommodity final : public Commodity {
public:
    using Commodity::Commodity;

    bool IsShowRedPoint() const override;
    bool IsShowUnlocked() const override;
};

namespace CommodityFactory {
// Logs and returns null when the commodity, or the type of its item, is unknown.
Ref<Commodity> GenerateCommodity(const protocol::ShopCommodity& record, int32_t shopID);
} // namespace CommodityFactory

} // namespace client
