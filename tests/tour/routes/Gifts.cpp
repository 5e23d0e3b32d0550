#include "client/features/daily/activities/collection/FodderCollectionActivityController.h"
#include "tour/Tour.h"

namespace client {

TOUR(Gifts, Friends, Advanced) {
    FodderCollectionActivityController::Instance().GetFodderCollectionDataByScheduleID(4)->OnClickEntry();
    tour.Look(UIID::FodderCollectionView);
    game.Tap("BtnFriendGiftsAndDemands");
    tour.Look(UIID::GeneralActivityMain, "gifts");
    game.Tap("ComPlayerGiftsAndDemandItem/BtnGiftsOrDemand");
    tour.Look(UIID::GeneralActivityMain, "what to ask for");
    game.Tap("ListDemandsGoods/1");
    tour.Visit(UIID::GeneralActivityMain, "asked");
    tour.Leave(UIID::FodderCollectionView);
}

} // namespace client
