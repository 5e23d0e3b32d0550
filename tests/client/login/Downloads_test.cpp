// The notices and downloads between the launch and the login.
#include "base/Digest.h"
#include "client/app/Restart.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/services/BundleResLoader.h"
#include "client/services/Prefs.h"
#include "client/session/SplitPackageManager.h"
#include "client/support/GameTest.h"
#include "client/ui/boot/ResDownloadView.h"
#include "network/NetManager.h"
#include "network/SandboxServer.h"
#include "platform/assets/AssetPackage.h"

namespace client {
namespace {

// Starts the game without an account and walks through what can stand between the launch and the
// login: terms, maintenance and downloads. Each test sets what the server's entry says with a
// console command, calls Restart so that the game starts again with it, and waits with Reaches
// until the expected view is open. Settings that have to be on are held by a Subscription for the
// length of the test.
bool Reaches(TestGame& game, NamedView view) {
    return game.RunUntil([&] { return game.IsOpen(view); });
}

// Turns a setting on until the subscription is dropped.
Subscription SwitchedOn(const bool& setting) {
    // Works on a setting that is exposed as const but isn't a const object. The pointer is kept
    // until the subscription is dropped, so the setting has to live longer than that. The exchange
    // stores the former value and switches the setting on in one step.
    bool* const flag = &const_cast<bool&>(setting);
    return Subscription([flag, before = std::exchange(*flag, true)] { *flag = before; });
}

TEST(Notices, TheTermsHoldTheStartUntilThePlayerAgrees) {
    TestGame game(TestAccount::None);
    const Subscription terms = SwitchedOn(ARPGBasicConfig::Instance().EnableExplainView);
    // The title is itself JSON, with a text for each language, while the content is deliberately
    // not JSON. The view has to open and show the title all the same.
    game.Command(R"(entry {"legal": {"title": "{\"chs\": \"睡前须知\"}", "content": "not json"}})");
    Restart();
    ASSERT_TRUE(Reaches(game, "ExplainView"));
    EXPECT_TRUE(game.Shows("睡前须知"));
    game.PressBack();
    // Five seconds in which the login could appear if the back button got the player past the
    // terms.
    game.Run(5);
    EXPECT_FALSE(game.IsOpen("LoginView"));
    game.Tap("ExplainView/yesBtn");
    EXPECT_TRUE(Reaches(game, "LoginView"));
    EXPECT_FALSE(Prefs::Data().IsFirstOpenGame);
}

TEST(Notices, AnnouncementsCanBeReadAndClosedDuringMaintenance) {
    TestGame game(TestAccount::None);
    game.Command(R"(entry {"maintain": {"content": "{}", "endTime": "4102444800"}})");
    Restart();
    ASSERT_TRUE(Reaches(game, "MaintenanceAnnouncer"));
    game.Tap("MaintenanceAnnouncer/BtnAnnounce");
    ASSERT_TRUE(Reaches(game, "AnnouncerView"));
    game.Tap("AnnouncerView/ButtonClose");
    // Ends the maintenance. This has to come before the next tap, which would otherwise find it
    // still on.
    game.Command("entry {}");
    game.Tap("MaintenanceAnnouncer/BtnTryLogin1");
    EXPECT_TRUE(Reaches(game, "LoginView"));
    EXPECT_FALSE(game.IsOpen("MaintenanceAnnouncer"));
}

TEST(Downloads, TheSecondGroupFailsOnceAndIsCompletedAfterTheRestart) {
    TestGame game(TestAccount::None);
    const Subscription splitting = SwitchedOn(PlayModeSettings::Instance().EnableSplitPackage);
    const std::string url = game.Server().Url();
    const auto put = [&](const std::string& name, const std::string& content) {
        auto sent = network::NetManager::PutFile(url + name, content);
        // The upload makes progress while the game runs, so it's waited for here. A failed ASSERT
        // leaves just this lambda, not the test.
        ASSERT_TRUE(game.RunUntil([&] { return sent.IsDone(); }));
    };
    const std::string file = "a later dream";
    // Version 7 lists a single file, in the group b_group, with the hash and size of its content.
    // The file itself is left out on the server for now, which makes the first download fail.
    const platform::Manifest manifest{
        "7", {{"Assets/Res/Later.txt", Sha256(file), static_cast<int64_t>(file.size()), {"b_group"}}}};
    put("manifest_7.json", ToJson(manifest));
    // The server's address ends in a slash, which is cut off for resUrl.
    game.Command(R"(entry {"version": {"resVersion": "7", "resUrl": ")" + url.substr(0, url.size() - 1) + R"("}})");
    Restart();
    const Task<bool> host = AssetPackage::Default().Initialize(AssetPlayMode::Host);

    const auto isDone = [] { return SplitPackageManager::Instance().State().IsDone; };
    ASSERT_TRUE(Reaches(game, "PreMessageBoxView")); // the file isn't there yet
    // The failed group mustn't hold up the login, which opens although the message is there.
    ASSERT_TRUE(Reaches(game, "LoginView"));
    EXPECT_FALSE(isDone());
    // Files are stored under the hash of their content, not under their path. With this one in
    // place, confirming the message lets the download complete.
    put(Sha256(file), file);
    game.Tap("PreMessageBoxView/btnOnlyYes");
    ASSERT_TRUE(game.RunUntil(isDone));
    ASSERT_TRUE(Reaches(game, "AnnouncerView"));
    game.Tap("AnnouncerView/ButtonClose");
    // With all groups done there is nothing left to offer, so the login has no download button.
    EXPECT_EQ(game.Find("LoginView/BtnDownload"), nullptr);
    ResDownloadView::Show();
    EXPECT_TRUE(game.Shows("100%"));
    game.Tap("ResDownloadView/BtnConfirm");
    EXPECT_FALSE(game.IsOpen("ResDownloadView"));
}

} // namespace
} // namespace client
