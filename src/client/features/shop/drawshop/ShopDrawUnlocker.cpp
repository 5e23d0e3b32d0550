/*
 * Ties the flag ShopDrawUnlockState to the lock gate of Feature::ShopDraw, with
 * ShopDrawUnlockStateChanged as the command that goes with it.
 */
#include "client/features/shop/drawshop/ShopDrawUnlocker.h"

#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/features/shop/drawshop/DrawShopEvents.h"
#include "framework/mvc/BaseController.h"

namespace client {

UNLOCKER(ShopDrawUnlocker)

void ShopDrawUnlocker::InitWithDefine() {
    Flag(ShopDrawUnlockState, LockGate::Of(Feature::ShopDraw), UICMD::ShopDrawUnlockStateChanged);
}

} // namespace client
