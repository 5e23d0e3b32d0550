// The screens from the start of the program to the login.
#include "base/Json.h"
#include "base/Text.h"
#include "client/app/Restart.h"
#include "client/sdk/PlatformUtil.h"
#include "client/ui/boot/BindAccountPopupView.h"
#include "client/ui/boot/BlacklistView.h"
#include "client/ui/boot/DebugServerView.h"
#include "client/ui/boot/DebugUpdateContentView.h"
#include "client/ui/boot/ExplainView.h"
#include "client/ui/boot/ForceUpdateAnnouncer.h"
#include "framework/mvc/UIManager.h"
#include "platform/files/Preferences.h"
#include "protocol/Entry.h"
#include "tour/Tour.h"

namespace client {

// A declaration is enough here, since the type serves only as the template argument of
// UIManager::Show.
class ResDownloadView;

namespace {

// An announcement in the format of the entry server.
std::string InBothLanguages(std::string_view chinese, std::string_view english) {
    // Packs both texts into one string of JSON, such as {"chs":"入梦须知","en":"Terms of Dreaming"}.
    // Where the result is put into another JSON object, as in the maintenance notice, it is a
    // string value there and not a nested object.
    return Json(Json::Object{{"chs", chinese}, {"en", english}}).Write();
}

} // namespace

TOUR(Boot, Login, None) {
    tour.Look("LoginView");
    tour.Look("BuildInfoView");
    game.Tap("BtnCheckoutServerEntry");
    tour.Visit("ServersSelectView");
    BindAccountPopupView::Show(Action());
    tour.Visit("BindAccountPopupView");
    UIManager::Instance().Show<ResDownloadView>();
    tour.Visit("ResDownloadView");
}

TOUR(Boot, StartUp, None) {
    // The stored consent is cleared before CheckPrivacy runs, because the route needs the consent
    // question to appear and then answers it with btnYes.
    Preferences::Set("sdk.hasConsent", false);
    PlatformUtil::Instance().CheckPrivacy();
    tour.Look("PreMessageBoxView", "consent");
    game.Tap("btnYes");
    ExplainView::Show(
        {.Title = InBothLanguages("入梦须知", "Terms of Dreaming"),
         .Content = InBothLanguages("请勿在梦里奔跑。醒来时请带好随身物品。",
                                    "No running in the dream. Take your belongings with you when you wake up."),
         .Tip = InBothLanguages("同意即表示你已读完。", "By agreeing you confirm that you have read this.")},
        {}, {});
    tour.Look("ExplainView");
    game.Tap("yesBtn");
    // The end time is counted from the game's own clock and written as a string: a clock of
    // 1000000 gives "1005400". std::stoll throws if the command's answer doesn't start with a
    // number.
    const Json maintenance(
        Json::Object{{"content", InBothLanguages("正在扫地，请稍候。", "We are sweeping the floor. Please wait.")},
                     {"endTime", std::to_string(std::stoll(game.Command("time")) + 5400)}});
    // The entry data must be in place before Restart, so that the restarted client meets the
    // maintenance notice on its way to the login.
    game.Command("entry " + Json(Json::Object{{"maintain", maintenance}}).Write());
    Restart();
    tour.Look("MaintenanceAnnouncer");
    // Nothing has lifted the maintenance, so trying to log in leads to the same announcement
    // again.
    game.Tap("BtnTryLogin1");
    tour.Visit("MaintenanceAnnouncer", "not yet");
    tour.Look("PreLoadingView");
    ForceUpdateAnnouncer::Show(InBothLanguages("新的梦到了，请更新。", "New dreams have arrived. Please update."), {});
    tour.Visit("ForceUpdateAnnouncer");
}

TOUR(Boot, Developers, None) {
    DebugServerView::Show(Action());
    tour.Visit("DebugServerView");
    DebugUpdateContentView::Show("1.0.7", {});
    tour.Visit("DebugUpdateContentView");
}

TOUR(Boot, Ban, None) {
    // Taking the end from the game's clock keeps the remaining time at 90000 whenever the route
    // runs; read as seconds, that is 25 hours. The {0} stands at a different place in each
    // language.
    const int64_t now = std::stoll(game.Command("time"));
    BlacklistView::Show(
        {.EndTime = now + 90000, .Content = tour.IsEnglish() ? "Back in {0}." : "{0}后再来。", .PlayerID = 10000123});
    tour.Look("BlacklistView");
}

} // namespace client
