/*
 * Opens the fodder collection of schedule 4 through its entry's click handler, then goes to the
 * friends' gifts and picks goods to ask for. The collection view opened first is left last.
 */
#include "client/features/daily/activities/collection/FodderCollectionActivityController.h"
#include "tour/Tour.h"

namespace client {

TOUR(Gifts, Friends, Advanced) {
    FodderCollectionActivityController::Instance().GetFodderCollectionDataByScheduleID(4)->OnClickEntry();
    tour.Look("FodderCollectionView");
    game.Tap("BtnFriendGiftsAndDemands");
    tour.Look("GeneralActivityMain", "gifts");
    game.Tap("ComPlayerGiftsAndDemandItem/BtnGiftsOrDemand");
    tour.Look("GeneralActivityMain", "what to ask for");
    game.Tap("ListDemandsGoods/1");
    tour.Visit("GeneralActivityMain", "asked");
    tour.Leave("FodderCollectionView");
}

} // namespace client
