/*
 * Stores the shops by id and finds commodities through an index that is built on demand.
 */
#include "client/features/shop/store/ShopModel.h"

#include "client/features/shop/store/StoreEvents.h"
#include "framework/event/EventDispatcher.h"

namespace client {

MODEL(ShopModel)

void ShopModel::SetShop(Ref<ShopData> shop) {
    // The index holds plain pointers into the shops, so it must go before the old shop is
    // released. The event comes last, so listeners already find the new shop.
    commodities_.clear();
    const int32_t id = shop->ID;
    shops_[id] = std::move(shop);
    EventDispatcher::TriggerEvent(EventDef::RefreshCommodity);
}

Maybe<Commodity> ShopModel::FindCommodity(int32_t commodityID) const {
    if (commodities_.empty())
        for (const auto& [id, shop] : shops_)
            for (const Ref<Commodity>& commodity : shop->Commodities)
                commodities_.try_emplace(commodity->ID, commodity.Get());
    const auto found = commodities_.find(commodityID);
    return found == commodities_.end() ? nullptr : found->second;
}

void ShopModel::Reset() {
    commodities_.clear();
    shops_.clear();
}

} // namespace client
