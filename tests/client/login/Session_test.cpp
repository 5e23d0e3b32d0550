// Ways into and out of a session that need a logged-in player or an unusual account.
#include "client/app/Restart.h"
#include "client/app/Stages.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/run/RogueLikeGame.h"
#include "client/sdk/AccountModule.h"
#include "client/sdk/PlatformUtil.h"
#include "client/services/SceneLoadManager.h"
#include "client/session/PlayerController.h"
#include "client/support/GameTest.h"
#include "client/support/QuitVeto.h"
#include "client/ui/boot/LoginView.h"
#include "client/utility/Utility.h"
#include "config/enums/MessageType.h"
#include "config/enums/Token.h"
#include "framework/mvc/UIManager.h"
#include "framework/time/TimeUtility.h"
#include "network/SandboxServer.h"
#include "platform/system/Device.h"
#include "protocol/Entry.h"

namespace client {

class MessageBoxView;

namespace {

TEST(Session, AnotherAppVersionStopsAtTheUpdateNotice) {
    TestGame game(TestAccount::None);
    // The address is no valid link, so the tap on the button leaves a message in the log instead
    // of opening anything.
    game.Command(R"(entry {"version": {"appVersion": "99.0.0", "appUrl": "ftp:app",)"
                 R"( "appUpdateContent": "{\"chs\": \"新被子\"}"}})");
    Restart();
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("ForceUpdateAnnouncer"); }));
    EXPECT_TRUE(game.Shows("新被子"));
    game.Tap("ForceUpdateAnnouncer/BtnList/0");
    EXPECT_TRUE(game.HasLogged("不是一个有效的链接: ftp:app"));
    // Neither the back button nor waiting gets past the notice.
    game.PressBack();
    game.Run(10);
    EXPECT_TRUE(game.IsOpen("ForceUpdateAnnouncer"));
    EXPECT_FALSE(IsInLoginStage());
}

// The last server may have been merged into another one.
TEST(Session, TheServerThatTheLoginScreenShowsIsEntered) {
    TestGame game(TestAccount::None);
    PlayerController& player = PlayerController::Instance();
    // Asks for a server that is refused, so that the controller has last dealt with one that can't
    // be entered. The start button must go by the server on the screen instead.
    const auto refused = player.RequestLoginPlayer(99);
    ASSERT_TRUE(game.RunUntil([&] { return refused.IsDone(); }));
    UIManager::Instance().Close<MessageBoxView>();
    UIManager::Instance().Close<LoginView>();
    // Shown anew without any arguments, the screen has to choose its server by itself.
    LoginView::Show({}, {});
    game.Settle();
    game.Tap("LoginView/StartButton");
    EXPECT_TRUE(game.RunUntil([&] { return player.PlayerID != 0; }));
}

TEST(Session, TheLoginScreenAsksBeforeItQuits) {
    TestGame game(TestAccount::None);
    QuitVeto quit(game);
    UIManager::Instance().Close<LoginView>(); // with its news
    LoginView::Show({}, {});
    game.Settle();
    game.PressBack();
    // The back button alone only brings up the question; the request to quit follows the player's
    // yes.
    EXPECT_FALSE(quit.TakeRequest());
    game.Tap("MessageBoxView/btnYes");
    game.Run(0.1);
    EXPECT_TRUE(quit.TakeRequest());
}

TEST(Session, ABannedUserCanAppealAndTheServerRemembersIt) {
    TestGame game(TestAccount::None);
    game.Command("ban " + UserUtility::GetDefaultUserId() + R"( {"banTime": "-1"})");
    const auto reachBan = [&] {
        // A restart before each look makes the client learn of the ban and the appeal from the
        // server again.
        Restart();
        return game.RunUntil([&] { return game.Shows("账号已被永久封禁"); });
    };
    ASSERT_TRUE(reachBan());
    EXPECT_FALSE(PlayerController::Instance().HasAppealBan());
    auto appeal = PlayerController::Instance().RequestAppeal();
    ASSERT_TRUE(game.RunUntil([&] { return appeal.IsDone(); }));
    EXPECT_EQ(appeal.Result().value().Code, protocol::Code::Success);
    ASSERT_TRUE(reachBan());
    EXPECT_TRUE(PlayerController::Instance().HasAppealBan());
}

TEST(Session, BeingKickedOutWhileARunStartsIsTold) {
    TestGame game(TestAccount::Advanced);
    AdventureController::Instance().RequestStartFight(2);
    // Sent before another frame has run, so the player is kicked out while the fight is still
    // loading. The message has to survive the change of stage and pause the run beneath it.
    game.Command(R"(push $player Logout {"type": "KickOut"})");
    ASSERT_TRUE(game.RunUntil([&] { return game.IsInBattle(); }));
    game.Run(2);
    EXPECT_TRUE(game.Shows("服务器让你下线了。"));
    EXPECT_TRUE(RogueLikeGame::Instance().IsGamePaused());
    game.Tap("PreMessageBoxView/btnNo");
    EXPECT_TRUE(game.RunUntil([&] { return game.IsOpen("LoginView"); }));
}

TEST(Session, ANewCharacterSeesTheStoryAndStartsTheFirstFightAfterAnyRefusal) {
    // The empty name stands for a login without a refusal. Losing SyncQuest doesn't matter, while
    // without StartFight the player ends up outside the fight.
    for (const char* refused : {"", "SyncQuest", "StartFight"}) {
        TestGame game(TestAccount::None);
        if (*refused) game.RefuseNext(refused);
        game.LogIn();
        // One side is a std::string, so the texts are compared and not the pointers.
        EXPECT_EQ(game.IsInBattle(), refused != std::string("StartFight")) << refused;
        EXPECT_FALSE(SceneLoadManager::Instance().IsLoaded(SceneLoadManager::LoginScene));
    }
}

using SessionTest = BeginnerTest;

TEST_F(SessionTest, AMinorIsWarnedAndLoggedOutAtNine) {
    const DateTimeWithZone now = TimeUtility::ToLocalDateTime(TimeUtility::GetGameTime());
    // Moves the server's clock to 20:54 of the same day. The difference may be negative: at 21:30
    // it is -2160 seconds and the clock goes back.
    game.PassServerTime(DateTimeWithZone(now.Year(), now.Month(), now.Day(), 20, 54).Timestamp() - now.Timestamp());
    // Registered after the clock was moved, so the remaining time counts from 20:54. With six
    // minutes left there is no warning yet.
    PlayerController::Instance().KidLimit.RegisterKidGameLimit();
    game.Run(2);
    EXPECT_FALSE(game.IsOpen("MessageBoxView"));
    // The warnings come at 20:55 with five minutes left, and so on to 20:59 with one. The minute
    // after the loop reaches 21:00, where the player is logged out.
    for (int minutesLeft = 5; minutesLeft >= 1; minutesLeft--) {
        game.PassServerTime(60);
        ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("MessageBoxView"); }, 3)) << minutesLeft;
        EXPECT_TRUE(game.Shows(std::to_string(minutesLeft)));
        // Each warning has to be closed, or the next wait would be satisfied by the old one.
        game.Tap("btnOnlyYes");
        EXPECT_TRUE(IsInHallStage());
    }
    game.PassServerTime(60);
    EXPECT_TRUE(game.RunUntil([] { return PlayerController::Instance().PlayerID == 0 && !IsInHallStage(); }, 3));
}

TEST_F(SessionTest, LoggingOutNeedsNoServer) {
    game.Server().Kill();
    game.Run(1);
    PlayerController::Instance().ReqLogout();
    // The logout must not hang on a reply that can't come.
    EXPECT_TRUE(game.RunUntil([] { return PlayerController::Instance().PlayerID == 0 && !IsInHallStage(); }, 15));
    game.Server().Start();
}

TEST_F(SessionTest, NothingOfOnePlayerReachesTheNext) {
    const int64_t first = game.PlayerID();
    // An amount that a new player can't have by chance.
    game.Command("give $player Token 1 777777");
    // A purchase under way is kept in the controller's memory, which has to be emptied as well.
    PlayerController::Instance().AddProcessingSku("coins", 1);
    game.ChangePlayer();
    EXPECT_NE(game.PlayerID(), first);
    EXPECT_LT(TokenController::Instance().GetToken(config::Token{1}), 777777);
    EXPECT_FALSE(PlayerController::Instance().FindProcessingSKU("coins"));
}

} // namespace
} // namespace client
