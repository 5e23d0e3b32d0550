/*
 * Keeps the package shop's red dot in step with PackageShopController, whose state is asked for
 * again after a shop refresh or when an advert cooldown ends.
 */
#include "client/features/progress/reddots/RedPointHandler.h"
#include "client/features/shop/festivalshop/FestivalShopEvents.h"
#include "client/features/shop/store/PackageShopController.h"
#include "client/features/shop/store/StoreEvents.h"
#include "framework/reddot/RPath.h"

namespace client {

RED_POINT_HANDLER(PackageShopPointHandler) {
    handler.Dot(RPath::PackageShop, [] { return PackageShopController::Instance().RedPointState(); })
        .On(EventDef::OnPackShopStateChanged)
        .On(EventDef::AdCommodityArrivalRefreshTime);
}

} // namespace client
