// Videos, the test store and the platform's windows.
#include "client/sdk/PlatformUtil.h"
#include "client/ui/boot/StoryVideoView.h"
#include "tour/Tour.h"

namespace client {

TOUR(Sdk, Story, None) {
    StoryVideoView::Show(1, {});
    game.Run(2.5);
    // The tap on the video comes before the look, so the look shows the player after it has been
    // touched. The button tapped last ends the story early.
    game.Tap("StoryVideoView/LoaderVideo");
    tour.Look("StoryVideoView", {}, 0.3);
    game.Tap("StoryVideoView/JumpBtn");
}

TOUR(Sdk, Platform, Beginner) {
    PlatformUtil& platform = PlatformUtil::Instance();
    // The callback is empty, so watching the video to its end grants nothing here.
    platform.ShowRewardedVideo([] {}, 0);
    tour.Look("AdvertisingView", "playing", 0.5);
    game.Run(5);
    game.Tap("AdvertisingView/BtnSound");
    tour.Visit("AdvertisingView", "ended");
    platform.OpenServiceChat();
    tour.Visit("CustomerServiceView");
    PlatformUtil::ManualShowPrivacy();
    tour.Look("PrivacyView");
    // The link's handler is called directly with the value 58, as if that link in the text had
    // been clicked.
    game.Find("ContentTxt")->OnClickLink().Call(std::string("58"));
    tour.Visit("PreMessageBoxView", "agreement");
    // The privacy view is still open under the agreement, and going back closes it before the
    // purchase.
    game.PressBack();
    platform.PurchaseByMoney(21, {});
    tour.Visit("PreMessageBoxView", "purchase");
}

} // namespace client
