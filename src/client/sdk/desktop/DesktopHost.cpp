/*
 * Answers the client's platform calls on a desktop. Call picks the action by method name: a few
 * calls return a value at once, others open a dialog, play a clip or send a reply, and the
 * unmatched ones go to the store. Replies pass through Answer, which posts them to the main thread
 * and on to PlatformUtil, so a caller doesn't get its reply while still inside Call. The splash is
 * drawn from construction until hideSplash cancels it.
 */
#include "client/sdk/desktop/DesktopHost.h"

#include "base/Json.h"
#include "base/MainThread.h"
#include "client/app/Restart.h"
#include "client/sdk/PlatformUtil.h"
#include "client/sdk/SdkConst.h"
#include "client/sdk/views/AdvertisingView.h"
#include "client/services/AppConst.h"
#include "client/services/BuiltInTexts.h"
#include "client/ui/boot/PreMessageBoxView.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/utility/Utility.h"
#include "platform/files/Preferences.h"
#include "platform/screen/Screen.h"

namespace client {

namespace {

// Changing this key would show the consent dialog again to players who have already agreed.
constexpr const char* ConsentKey = "sdk.hasConsent";

// The first screen's sky and moon. They need no font or file, so they can be drawn in the first frame.
void DrawSplash(Canvas& canvas) {
    constexpr Rect Moon{760, 190, 170, 170};
    constexpr Vector2 Design{AppConst::ResolutionWidth, AppConst::ResolutionHeight};
    const Vector2 size = Screen::Size();
    // The smaller ratio keeps the whole design inside the window. With ratios of 1.5 across and
    // 1.2 down, 1.2 is used and the spare width is split between left and right; there is no such
    // offset from the top.
    const float scale = std::min(size.x / Design.x, size.y / Design.y);
    const float left = (size.x - Design.x * scale) / 2;
    canvas.Fill(Rect::Of({}, size), {Color::Hex(0x2E2140), Color::Hex(0x7B4B6E)});
    // A corner radius of half the width turns the square into a circle. At a scale of 0.5 the moon
    // is 85 wide with a radius of 42.5, and starts 380 to the right of the design's left edge.
    canvas.FillRound({left + Moon.x * scale, Moon.y * scale, Moon.width * scale, Moon.height * scale},
                     Moon.width * scale / 2, {Color::Hex(0xFFF3C4), Color::Hex(0xFFD98A)});
}

// Nothing starts before the player has agreed; declining quits.
void AskForConsent() {
    const auto agree = [] {
        Preferences::Set(ConsentKey, true);
        DesktopHost::Answer("OnCheckPrivacySuccess");
    };
    // A stored consent takes the same path as a click on the button, so the client gets the same
    // reply without a dialog.
    if (Preferences::Get(ConsentKey, false)) return agree();
    PreMessageBoxView::DirectShow({.title = TextOf(BuiltInText::ConsentTitle),
                                   .content = TextOf(BuiltInText::Consent),
                                   .onYes = agree,
                                   .yes = TextOf(BuiltInText::Agree),
                                   .onNo = &QuitGame,
                                   .no = TextOf(BuiltInText::Quit)});
}

// The device is the user. The reply holds the members of every account module; no server checks the token.
std::string DesktopUser(std::string_view accountType) {
    constexpr const char* Token = "desktop-access-token";
    const std::string user = UserUtility::GetDefaultUserId();
    // The same user id appears under several names because the account modules look for different
    // members.
    Json reply(Json::Object{{"userId", user},
                            {"playerData", Json::Object{{"verifyCode", Token}, {"isAdult", true}}},
                            {"user_id", user},
                            {"access_token", Token},
                            {"token_expire", 0},
                            {"age", 0},
                            {"type", accountType},
                            {"token", user},
                            {"login_type", "desktop"},
                            {"auth_code", Token}});
    // The text is written before "extra" is added, so it holds the other members but not itself.
    reply.Set("extra", reply.Write());
    return reply.Write();
}

// The bound account keeps the user id of the login; just the type in the reply changes from Guest
// to Bound. Cancel has no action here and sends no reply.
void AskToBindAccount() {
    PreMessageBoxView::DirectShow({.title = TextOf(BuiltInText::Note),
                                   .content = TextOf(BuiltInText::TestBinding),
                                   .onYes = [] { DesktopHost::Answer("OnBindAccountSuccess", DesktopUser("Bound")); },
                                   .yes = TextOf(BuiltInText::Confirm),
                                   .no = TextOf(BuiltInText::Cancel)});
}

// There is no publisher, so a message stands for the pages of its agreements.
void ShowAgreement() {
    PreMessageBoxView::DirectShow({.title = TextOf(BuiltInText::Note),
                                   .content = TextOf(BuiltInText::TestAgreement),
                                   .yes = TextOf(BuiltInText::Confirm)});
}

bool IsAgreement(const std::vector<Value>& args) {
    int32_t function = 0;
    // The first argument must be a number between the two constants, both included. This depends
    // on the agreement functions being numbered in one run, so a new one has to fall inside it.
    return !args.empty() && args.front().TryGet(function) &&
           function >= AssembleChannelConst::FuncOpenServiceAgreement &&
           function <= AssembleChannelConst::FuncOpenChildPrivacyPolicy;
}

void PlaySampleAdvert() {
    DesktopHost::Answer("OnRewardedAdsOpened");
    // The order matters: RewardedAdFlow pays at Closed if Success came before it. The other action
    // below sends Closed alone, which ends the advert without a reward.
    const auto onWatched = [] {
        for (const char* reply : {"OnRewardedAdsPlayEnd", "OnRewardedAdsSuccess", "OnRewardedAdsClosed"})
            DesktopHost::Answer(reply);
    };
    AdvertisingView::Show("Advert_Sheep", onWatched, [] { DesktopHost::Answer("OnRewardedAdsClosed"); });
}

} // namespace

DesktopHost::DesktopHost() : splash_(Screen::AddLayer(Layer::Ui, &DrawSplash)) {}

void DesktopHost::Answer(std::string reply, std::string text) {
    // The texts move into the posted action because it runs after this call has returned. The
    // instance is checked when the action runs, since it may be gone by then.
    MainThread::Post([reply = std::move(reply), text = std::move(text)] {
        if (PlatformUtil::HasInstance()) PlatformUtil::Instance().Receive(reply, text);
    });
}

Value DesktopHost::Call(std::string_view method, const std::vector<Value>& args) {
    if (method == "GetChannelName") return PlatformUtil::GetChannelName();
    if (method == "HasPermission") return true;
    // From here on a call has no direct result. The order matters at the end: an extension
    // function that isn't an agreement falls through to the store, which ignores what it doesn't
    // know.
    if (method == "hideSplash")
        splash_.Cancel();
    else if (method == "CheckPrivacy")
        AskForConsent();
    else if (method == "InitSDK" || method == "IOS_PlatformInit")
        Answer("OnInitSuccess");
    else if (method == "Login" || method == "IOS_PlatformLogin" || method == "AuthenticateLocalUser")
        Answer("OnLoginSuccess", DesktopUser("Guest"));
    else if (method == "Logout" || method == "IOS_PlatformLogout")
        Answer("OnLogoutSuccess");
    else if (method == "ExitReact")
        MessageBoxView::Show(config::MessageType::QuitApp, [] { Answer("OnExitReactSuccess"); });
    else if (method == "ShowUserCenter")
        AskToBindAccount();
    else if (method == "CallExtensionFunc" && IsAgreement(args))
        ShowAgreement();
    else if (method == "AdsManager.load")
        Answer("OnRewardedAdsLoadSuccess");
    else if (method == "AdsManager.showRewardedVideo")
        PlaySampleAdvert();
    else
        store_.Call(method, args);
    // Empty for these methods; an outcome, if there is one, comes through Answer.
    return {};
}

} // namespace client
