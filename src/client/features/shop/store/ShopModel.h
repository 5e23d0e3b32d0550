// The player's shops.
#pragma once

#include "client/features/shop/store/ShopData.h"
#include "framework/mvc/BaseModel.h"

#include <map>
#include <unordered_map>

namespace client {

class ShopModel final : public BaseModel {
public:
    const std::map<int32_t, Ref<ShopData>>& TypeToShopDic() const { return shops_; }
    // Replaces the shop of that id, and raises EventDef::RefreshCommodity.
    void SetShop(Ref<ShopData> shop);
    // In the shop with the lowest id that has it.
    Maybe<Commodity> FindCommodity(int32_t commodityID) const;

    void Reset() override;

private:
    std::map<int32_t, Ref<ShopData>> shops_;
    mutable std::unordered_map<int32_t, Commodity*> commodities_; // rebuilt on the first lookup after a change
};

} // namespace client
