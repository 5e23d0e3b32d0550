/*
 * Checks the way between the game and the platform's SDK: logging in with different account
 * modules, switching accounts, leaving, binding, links and screenshots. The edition tests start a
 * whole game for each account module, while the others share a fixture whose host records the
 * calls that reach the platform. Where the host is told to be silent about a call, the test sends
 * the reply itself and so decides when it arrives. Several tests also search the logs and files
 * for ids and tokens that must not appear there.
 */
#include "SdkTest.h"
#include "client/app/Restart.h"
#include "client/archive/ArchiveManager.h"
#include "client/features/hall/autopopups/AutoEjectManager.h"
#include "client/features/hall/binding/BindAccountPopupViewEject.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/sdk/AccountModule.h"
#include "client/sdk/PlatformBridge.h"
#include "client/support/QuitVeto.h"
#include "client/ui/boot/BindAccountPopupView.h"
#include "client/ui/common/ApplicationUtil.h"
#include "client/utility/Utility.h"
#include "config/enums/Token.h"
#include "framework/mvc/UIManager.h"
#include "platform/draw/Picture.h"
#include "platform/system/Device.h"
#include "platform/ui/Element.h"

#include <unistd.h>
#include <filesystem>

namespace client {
namespace {

struct EditionTest : testing::TestWithParam<const char*> {};
INSTANTIATE_TEST_SUITE_P(Accounts, EditionTest,
                         testing::Values("AndroidNVAccount", "AndroidNVTWAccount", "IosNvAbroadAccount",
                                         "IosNVAccount"));

TEST_P(EditionTest, LogsInAndSurvivesBrokenReplies) {
    const KeptSdkSettings kept;
    // Set before the game is created, because its constructor already logs in: the game is in the
    // hall on the next line.
    SdkSettings::Instance().AccountModule = GetParam();
    TestGame game(TestAccount::Beginner);
    EXPECT_TRUE(game.IsInHall());
    EXPECT_FALSE(game.HasLogged("jsonStr"));
    const auto logins = TrackedEvents(game, "event_c_conv_channel_user_login");
    ASSERT_EQ(logins.size(), 1u);
    EXPECT_EQ(logins[0]["properties"]["channel_user_id"].AsString(),
              UserUtility::PublicId(PlatformUtil::Instance().GetUserID()));
    // An empty reply, one that breaks off, and one whose "extra" is itself JSON inside a string,
    // with a number where a token would be text. None may throw, and the token of the last must
    // not reach the log.
    for (const char* reply : {"", "[", R"({"access_token": "hush", "extra": "{\"token\": 3}"})"})
        PlatformUtil::Instance().Receive("OnLoginSuccess", reply);
    EXPECT_FALSE(game.HasLogged("hush"));
    EXPECT_TRUE(game.TakeExceptions().empty());
}

// The device's id is all that a login as its player needs. Some editions use it as their token, too.
TEST_P(EditionTest, KeepsTheDevicesIdOutOfAllLogsAndOtherFiles) {
    namespace fs = std::filesystem;
    const KeptSdkSettings kept;
    SdkSettings::Instance().AccountModule = GetParam();
    // The process id keeps test processes that run at the same time out of each other's folder.
    const fs::path storage = fs::temp_directory_path() / ("client-secrets-" + std::to_string(getpid()));
    WriteFile(storage / "temporary/enable.txt", "on");                // the developer's log has every message
    constexpr const char* OldId = "0123456789abcdef0123456789abcdef"; // as an older version left it
    WriteFile(storage / "persistent/device_id", OldId);
    WriteFile(storage / "persistent/analytics/events.jsonl", Format("{{\"distinct_id\":\"{0}\"}}\n", OldId));
    WriteFile(storage / "temporary/crash.txt", Format("device {0}\n", OldId));
    {
        // The game lives in a block of its own, so it has closed its files before the folder is
        // removed.
        TestGame game(TestAccount::Beginner, {.storage = storage.string()});
        const std::string id = Device::Id();
        ApplicationUtil::OpenURL("https://shop.example/ ?token=" + id);
        PlatformUtil::Instance().Receive("OnLoginSuccess", R"({"userId": ")" + id + R"("})");
        game.LogInAgain();
        // Proves that the login's message was logged at all; without it, the missing id on the
        // next line would prove nothing.
        EXPECT_TRUE(game.HasLogged("accessToken"));
        EXPECT_FALSE(game.HasLogged(id));
        // Has the archives written now, so that the search below covers them as well.
        ArchiveManager::Instance().UpdateSaver();
        for (const auto& file : fs::recursive_directory_iterator(storage)) {
            EXPECT_EQ(file.path().string().find(id), std::string::npos) << file.path();
            const std::string name = file.path().filename();
            // The names of all files and folders are searched, but the contents of these two files
            // are left out: the first is where the id is kept.
            if (file.is_regular_file() && name != "device_id" && name != "crash.last.txt") // the old crash as it was
                EXPECT_EQ(ReadFile(file.path())->find(id), std::string::npos) << file.path();
        }
        EXPECT_EQ(TrackedEvents(game, "event_c_conv_init")[0]["distinct_id"].AsString(), UserUtility::PublicDeviceId());
    }
    fs::remove_all(storage);
}

using AccountTest = SdkTest;

TEST_F(AccountTest, WithoutAnSdkTheDeviceIsTheUser) {
    const Ref<BaseAccountModule> account = CreateAccountModule("DefaultAccount");
    // There is no user before the login, so callers have to expect null until then.
    EXPECT_EQ(account->UserInfo(), nullptr);
    account->Login();
    EXPECT_EQ(account->UserInfo()->UserID, platform.GetUserID());
}

TEST_F(AccountTest, ASwitchedAccountLeadsThroughARestartToItsLogin) {
    // The host leaves the login unanswered, so the test can reply as a different user.
    host.silent = {"Login"};
    const auto logInAsAnother = [this] {
        // Waits for a login call and removes it from the record in one go. Without the removal,
        // the second use would find the first call again and reply before the restarted game has
        // asked.
        ASSERT_TRUE(game.RunUntil([this] { return host.lastArgs.erase("Login") > 0; }));
        Reply("OnLoginSuccess", R"({"userId": "another", "playerData": {"verifyCode": "code"}})");
    };
    Restart();
    logInAsAnother();
    // The reply with another user brings up a message with a single button, and confirming it
    // leads to a second login.
    game.Tap("MessageBoxView/btnOnlyYes");
    logInAsAnother();
    EXPECT_TRUE(game.RunUntil([this] { return game.IsOpen("LoginView"); }));
    EXPECT_EQ(platform.GetUserID(), "another");
}

TEST_F(AccountTest, ACancelledStoreUpdateLeavesTheGameThroughThePlatform) {
    QuitVeto quit(game);
    // With no answer from the host, the game has to wait: it asks the platform to exit first and
    // requests its own end only after the success reply.
    host.silent = {"ExitReact"};
    Reply("OnStoreUpdateCancelled");
    EXPECT_TRUE(host.lastArgs.contains("ExitReact"));
    EXPECT_FALSE(quit.TakeRequest());
    Reply("OnExitReactSuccess");
    EXPECT_TRUE(quit.TakeRequest());
}

TEST_F(AccountTest, BindingGrantsItsRewardOnce) {
    const auto drops = [] { return TokenController::Instance().GetToken(config::Token{1}); };
    const int32_t before = drops();
    int rewardWindows = 0;
    // The amounts are totals since the start. The first binding is refused and pays nothing, the
    // second pays 50, and the third adds nothing to them.
    for (const int32_t expected : {0, 50, 50}) {
        if (expected == 0) game.RefuseNext("RewardPlayerBind");
        BindAccountPopupView::Show(Action());
        game.Tap("ButtonGoBind");
        game.Tap("PreMessageBoxView/btnYes");
        game.Run(1);
        EXPECT_FALSE(game.IsOpen("BindAccountPopupView"));
        EXPECT_EQ(drops() - before, expected);
        // Adds 1 if the window is open, so the sum shows that just one of the three turns
        // announced a reward.
        rewardWindows += game.IsOpen("GeneralRewardView");
        game.ReturnToHall();
    }
    EXPECT_EQ(rewardWindows, 1);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(AccountTest, TheQueuedInvitationAsksBeforeItClosesAndFreesTheQueue) {
    // Each turn queues the invitation again, and its opening shows that the turn before has freed
    // the queue. The first is closed from the code without a question; the other two decline the
    // question, by No and by its close button, and then confirm it.
    for (int turn = 0; turn < 3; turn++) {
        AutoEjectManager::Instance().AddAutoEject(Make<BindAccountPopupViewEject>(), true);
        ASSERT_TRUE(game.RunUntil([this] { return game.IsOpen("BindAccountPopupView"); }, 5)) << turn;
        EXPECT_NE(game.Find("BindAccountPopupView/ListReward/0"), nullptr);
        if (turn == 0) {
            UIManager::Instance().Close<BindAccountPopupView>();
            continue;
        }
        game.Tap("BindAccountPopupView/ButtonClose");
        game.Tap(turn == 1 ? "MessageBoxView/btnNo" : "MessageBoxView/ButtonClose");
        EXPECT_TRUE(game.IsOpen("BindAccountPopupView"));
        game.Tap("BindAccountPopupView/ButtonClose");
        game.Tap("MessageBoxView/btnYes");
        game.Run(1);
        EXPECT_FALSE(game.IsOpen("BindAccountPopupView"));
    }
}

TEST_F(AccountTest, TheServiceAddressIsCopiedAndPrivacyLinksReachThePlatform) {
    platform.OpenServiceChat();
    game.Tap("BtnCopy");
    EXPECT_EQ(Device::Clipboard(), game.Text("TxtMail"));
    game.Tap("CustomerServiceView/BtnClose");

    PlatformUtil::ManualShowPrivacy();
    game.Run(1);
    // Only "59" is a valid target. The host keeps the arguments of the last call, so the 59 read
    // below also shows that the two broken links passed on nothing after it.
    for (const char* target : {"59", "59x", ""}) game.Find("ContentTxt")->OnClickLink().Call(std::string(target));
    EXPECT_EQ(host.lastArgs["CallExtensionFunc"].at(0).Unbox<int32_t>(), 59);
    EXPECT_TRUE(game.HasLogged("解析url失败: 59x"));
    game.Tap("PreMessageBoxView/btnOnlyYes"); // the page
    // One tap was enough, so the broken links haven't opened another message behind the page.
    EXPECT_FALSE(game.IsOpen("PreMessageBoxView"));
}

TEST_F(AccountTest, AScreenshotIsSavedAndShownToTheGallery) {
    ASSERT_TRUE(PlatformBridge::SaveScreenShot(*Make<Picture>(32, 16, Color::White())));
    // The path is the one handed to the platform for scanning, so loading it below shows that the
    // gallery is pointed at a complete picture.
    const std::filesystem::path file = host.lastArgs["ScanFile"].at(0).Unbox<std::string>();
    EXPECT_EQ(file.parent_path(), PlatformBridge::PhotoAlbumPath());
    EXPECT_EQ(Picture::Load(file)->Width(), 32);
}

} // namespace
} // namespace client
