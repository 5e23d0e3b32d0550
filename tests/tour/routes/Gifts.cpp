#include "client/features/activities/collection/FodderCollectionActivityController.h"
#include "client/features/activities/views/GeneralActivityMain.h"
#include "tour/Tour.h"

namespace client {

TOUR(Gifts, Friends, Advanced) {
    const auto activity = FodderCollectionActivityController::Instance().GetFodderCollectionDataByScheduleID(4);
    GeneralActivityMain::Show(*activity->FriendGiftsAndDemandsModule);
    game.Settle();
    tour.Look(UIID::GeneralActivityMain, "gifts");
    game.Tap("ComPlayerGiftsAndDemandItem/BtnGiftsOrDemand");
    tour.Look(UIID::GeneralActivityMain, "what to ask for");
    game.Tap("ListDemandsGoods/1");
    tour.Visit(UIID::GeneralActivityMain, "asked");
}

} // namespace client
