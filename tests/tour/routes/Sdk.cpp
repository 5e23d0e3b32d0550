// Videos, the test store and the platform's windows.
#include "client/sdk/PlatformUtil.h"
#include "client/ui/boot/StoryVideoView.h"
#include "framework/mvc/UIID.h"
#include "tour/Tour.h"

namespace client {

TOUR(Sdk, Story, None) {
    StoryVideoView::Show(1, {});
    game.Run(2.5);
    game.Tap("StoryVideoView/LoaderVideo");
    tour.Look(UIID::StoryVideoView, {}, 0.3);
    game.Tap("StoryVideoView/JumpBtn");
}

TOUR(Sdk, Platform, Beginner) {
    PlatformUtil& platform = PlatformUtil::Instance();
    platform.ShowRewardedVideo([] {}, 0);
    tour.Look(UIID::AdvertisingView, "playing", 0.5);
    game.Run(5);
    game.Tap("AdvertisingView/BtnSound");
    tour.Visit(UIID::AdvertisingView, "ended");
    platform.OpenServiceChat();
    tour.Visit(UIID::CustomerServiceView);
    PlatformUtil::ManualShowPrivacy();
    tour.Look(UIID::PrivacyView);
    game.Find("ContentTxt")->OnClickLink().Call(std::string("58"));
    tour.Visit(UIID::PreMessageBoxView, "agreement");
    game.PressBack();
    platform.PurchaseByMoney(21, {});
    tour.Visit(UIID::PreMessageBoxView, "purchase");
}

} // namespace client
