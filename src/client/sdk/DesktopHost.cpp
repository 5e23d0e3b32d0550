/*
 * Plays the platform's part on a desktop, where no SDK answers. Calls that the account modules
 * send through PlatformBridge arrive in Call, and the replies go back by way of Answer to
 * PlatformUtil::Receive on the main thread. Consent is kept in the preferences, so the player is
 * asked only until they agree. The splash layer exists from construction until "hideSplash"
 * cancels it.
 */
#include "base/Json.h"
#include "base/MainThread.h"
#include "client/app/Main.h"
#include "client/sdk/PlatformHost.h"
#include "client/sdk/PlatformUtil.h"
#include "client/services/AppConst.h"
#include "client/services/BuiltInTexts.h"
#include "client/ui/boot/PreMessageBoxView.h"
#include "client/utility/Utility.h"
#include "framework/common/PathUtils.h"
#include "platform/files/Preferences.h"
#include "platform/screen/Screen.h"

namespace client {

namespace {

constexpr const char* ConsentKey = "sdk.hasConsent";

// The sky and the moon of the first screen, where they will be. They need no font and no file, so they are there with
// the first frame.
void DrawSplash(Canvas& canvas) {
    // Position and size are in design units and are scaled to the screen below.
    constexpr Rect Moon{760, 190, 170, 170};
    constexpr Vector2 Design{AppConst::ResolutionWidth, AppConst::ResolutionHeight};
    const Vector2 size = Screen::Size();
    // The smaller ratio makes the design fit in both directions, and left centres what remains. On
    // a screen of the design's height but twice its width, scale is min(2, 1) = 1 and left is half
    // the design's width.
    const float scale = std::min(size.x / Design.x, size.y / Design.y);
    const float left = (size.x - Design.x * scale) / 2;
    canvas.Fill(Rect::Of({}, size), {Color::Hex(0x2E2140), Color::Hex(0x7B4B6E)});
    // A corner radius of half the width turns the 170 by 170 square into a circle.
    canvas.FillRound({left + Moon.x * scale, Moon.y * scale, Moon.width * scale, Moon.height * scale},
                     Moon.width * scale / 2, {Color::Hex(0xFFF3C4), Color::Hex(0xFFD98A)});
}

} // namespace

DesktopHost::DesktopHost() : splash_(Screen::AddLayer(Layer::Ui, &DrawSplash)) {}

void DesktopHost::Answer(std::string reply, std::string text) {
    // Posting lets Call return before the reply is handled, as with a platform that answers later.
    // Both texts are moved into the closure, which outlives this call.
    MainThread::Post([reply = std::move(reply), text = std::move(text)] {
        // PlatformUtil may be gone by the time the posted task runs.
        if (PlatformUtil::HasInstance()) PlatformUtil::Instance().Receive(reply, text);
    });
}

// Nothing starts before the player agreed; who doesn't, leaves.
void DesktopHost::CheckPrivacy() {
    const auto agree = [] {
        Preferences::Set(ConsentKey, true);
        Answer("OnCheckPrivacySuccess");
    };
    // A stored consent takes the same path as a fresh one, so the module gets its reply in both
    // cases.
    if (Preferences::Get(ConsentKey, false)) return agree();
    PreMessageBoxView::DirectShow({.title = TextOf(BuiltInText::ConsentTitle),
                                   .content = TextOf(BuiltInText::Consent),
                                   .onYes = agree,
                                   .yes = TextOf(BuiltInText::Agree),
                                   .onNo = &Main::Quit,
                                   .no = TextOf(BuiltInText::Quit)});
}

// Whoever sits at this machine is the user. Nobody checks the code here, but servers want one.
std::string DesktopHost::LoginReply() {
    // The members are those that AndroidAssemblyAccount::CreateUserInfo reads. "playerDuration"
    // and "payload" are left out, which it accepts.
    Json player;
    player.Set("verifyCode", "desktop");
    player.Set("isAdult", true);
    Json reply;
    reply.Set("userId", UserUtility::GetDefaultUserId());
    reply.Set("playerData", player);
    return reply.Write();
}

// The arguments are ignored, and a method that isn't listed does nothing. A caller waiting for a
// reply to such a method gets none.
Value DesktopHost::Call(std::string_view method, const std::vector<Value>&) {
    if (method == "hideSplash")
        splash_.Cancel();
    else if (method == "CheckPrivacy")
        CheckPrivacy();
    else if (method == "InitSDK")
        Answer("OnInitSuccess");
    else if (method == "Login")
        Answer("OnLoginSuccess", LoginReply());
    else if (method == "Logout")
        Answer("OnLogoutSuccess");
    else if (method == "ExitReact")
        Answer("OnExitReactSuccess");
    else if (method == "GetChannelName")
        return PathUtils::ReadStreamingAssetsText("channel_name.txt").value_or("");
    // All methods except "GetChannelName" end here with an empty Value; their results, if there
    // are any, come through Answer.
    return {};
}

} // namespace client
