// Announces shops that open.
#include "battle/config/ConfigData.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/features/shop/store/StoreEvents.h"
#include "config/records/ShopDefine.h"
#include "framework/event/EventDispatcher.h"

namespace client {

namespace {

class ShopUnlocker final : public UnlockerBase {
    void InitWithDefine() override;
};

} // namespace

UNLOCKER(ShopUnlocker)

void ShopUnlocker::InitWithDefine() {
    // Sets up one wait per configured shop, all with the same effect. The event carries no shop
    // ID, so listeners have to work out for themselves which shops are open now.
    for (const config::ShopDefine& shop : battle::ConfigData().Shop)
        Await({shop.ShopUnlockCondition, shop.UnlockConditionOperation},
              [] { EventDispatcher::TriggerEvent(EventDef::OnPackShopStateChanged); });
}

} // namespace client
