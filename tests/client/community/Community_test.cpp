// Community channels, the rating prompt and sharing a run.
#include "client/features/items/tokens/TokenController.h"
#include "client/features/social/community/CommunityController.h"
#include "client/features/social/rating/FavorableController.h"
#include "client/features/social/rating/views/FavorableViews.h"
#include "client/features/social/share/views/ShareMainView.h"
#include "client/sdk/PlatformBridge.h"
#include "client/support/GameTest.h"
#include "client/support/HastyFinger.h"
#include "client/ui/common/ApplicationUtil.h"
#include "config/enums/ShareType.h"
#include "network/SandboxServer.h"
#include "platform/system/Device.h"

#include <filesystem>

namespace client {
namespace {

using CommunityTest = BeginnerTest;

// The server's push replaces the client's channel settings as a whole. The first push leaves two
// entries in the list, Discord in front, and the later empty one takes them away again.
TEST_F(CommunityTest, ListsTheServersChannelsByType) {
    const CommunityController& controller = CommunityController::Instance();
    EXPECT_FALSE(controller.IsShow()); // the feedback page alone isn't listed
    EXPECT_TRUE(controller.TryGetCommunityEntry(CommunityType::FeedbackEntry));
    game.Command(
        R"(push $player UpdateCommunitySetting {"communityInfo": {"QQGroupEntry": "1", "discordUrl": "a",)"
        R"( "DiscordUrl": "https://nodford.example/d"}, "followEnterpriseWechat": [{"type": 0, "id": 1, "num": 5}]})");
    ASSERT_EQ(controller.GetEntryList().size(), 2u);
    EXPECT_EQ(controller.GetEntryList()[0].Type, CommunityType::Discord);
    controller.OpenEntries();
    game.Run(1);
    EXPECT_TRUE(game.IsOpen("CommunityMainView"));
    // The view is still open here. An empty setting leaves no channel to show, so the open view
    // has to close without a tap from the player.
    game.Command("push $player UpdateCommunitySetting {}");
    EXPECT_FALSE(game.IsOpen("CommunityMainView"));
}

// The address reaches the player in two ways, on the screen and through the clipboard, and both
// must come without the query that holds the token.
TEST_F(CommunityTest, WithoutABrowserTheAddressIsToldWithoutThePlayersToken) {
    ApplicationUtil::OpenURL("https://nodford.example/news?game_id=1&token=secret");
    game.Run(0.2);
    EXPECT_TRUE(game.Shows("https://nodford.example/news"));
    EXPECT_FALSE(game.Shows("secret"));
    // Compared as a whole, because the two checks above would also pass if game_id=1 were still
    // attached. Everything from the question mark on has to be gone.
    EXPECT_EQ(Device::Clipboard(), "https://nodford.example/news");
}

// There are three ways to answer: a comment, a written suggestion and the back button. The request
// count runs on through the test, so it reads 1, 2 and 3 after them.
TEST_F(CommunityTest, EachRatingPromptIsAnsweredOnce) {
    FavorableController& controller = FavorableController::Instance();
    // The push only notes which prompt is due, so the view is opened by hand with the same id. It
    // has to be called anew before each answer.
    const auto ask = [&] {
        game.Command(R"(push $player FavorableCommentedTrigger {"id": 1})");
        EXPECT_EQ(controller.WillTriggerID(), 1);
        FavorableCommentView::Show(1);
        game.Run(1);
    };
    ask();
    game.Tap("BtnComment");
    EXPECT_EQ(game.RequestCount("FavorableComment"), 1);

    ask();
    game.Tap("BtnComplain");
    game.Tap("BtnCommitSuggestion"); // nothing written
    // An empty suggestion is held back in the client: the count stays at 1 and the view remains
    // usable for the text typed next.
    EXPECT_EQ(game.RequestCount("FavorableComment"), 1);
    game.Type("InputSuggestion", "More naps");
    game.Tap("BtnCommitSuggestion");
    EXPECT_EQ(game.RequestCount("FavorableComment"), 2);
    EXPECT_FALSE(game.IsOpen("FavorableCommentView"));

    ask();
    game.PressBack();
    game.Settle();
    // Leaving with the back button is an answer as well. It is sent as the third request and
    // clears the pending id to 0, so this prompt isn't due any more.
    EXPECT_EQ(game.RequestCount("FavorableComment"), 3);
    EXPECT_EQ(controller.WillTriggerID(), 0);
}

// With "not quite" and then no suggestion, the map goes on as well.
TEST_F(CommunityTest, TheMapAsksForARatingAndGoesOnAfterwards) {
    // Pushed before the map is opened, so that the prompt is already pending when the map looks
    // for one.
    game.Command(R"(push $player FavorableCommentedTrigger {"id": 1})");
    game.Tap("btnExplore");
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("FavorableCommentView"); }));
    game.Tap("BtnComplain");
    std::string flood;
    // Each round adds 10 bytes in UTF-8, four for the emoji and six for the rest, which makes
    // 1,000,000 bytes. The braces and brackets would show up if the text were taken for a format
    // string or for markup.
    for (int i = 0; i < 100'000; i++) flood += "😴{0}[b]";
    game.Type("InputSuggestion", flood);
    game.Tap("BtnCommitSuggestion"); // too long
    EXPECT_EQ(game.RequestCount("FavorableComment"), 0);
    // The first back only leaves the suggestion, and the prompt stays open. The second one closes
    // it and sends the single answer counted below.
    game.PressBack();
    ASSERT_TRUE(game.IsOpen("FavorableCommentView"));
    game.PressBack();
    // The mask covers the map while the prompt is pending. Only when it is gone can the tap on a
    // level below get through.
    EXPECT_TRUE(game.RunUntil([&] { return !game.Find("RegionMainView/mask"); }));
    EXPECT_EQ(game.RequestCount("FavorableComment"), 1);
    game.Tap("ListLevelItems/0");
    EXPECT_TRUE(game.RunUntil([&] { return game.IsOpen("LevelWndView"); }, 2));
}

TEST_F(CommunityTest, ALostAnswerOrASecondTapRewardsAShareOnce) {
    // Looked up again on each call, so the checks read the controller's present state and not an
    // entry kept from before the reward.
    const auto share = [] { return ShareController::Instance().GetShare(config::ShareType::RacingPassFloor18, 102); };
    const int32_t before = TokenController::Instance().GetToken(config::Token::Gem);
    ShareMainView::Show(share());
    game.Settle();
    game.Server().Command("misbehave cut=1");
    TapHastily(game, "ShareMainView/BtnShare", 3);
    // Waits until a request is really on its way before the server's behaviour is changed,
    // otherwise the disturbance might meet no request at all.
    ASSERT_TRUE(game.RunUntil([&] { return game.RequestCount("GetShareReward") > 0; }));
    game.Server().Command("misbehave");
    game.Run(5);
    game.ReturnToHall();
    // An exact sum, since one reward is 20 gems: paid twice, it would be before + 40.
    EXPECT_EQ(TokenController::Instance().GetToken(config::Token::Gem), before + 20);
    EXPECT_TRUE(share()->IsRewarded);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

// The first request is refused, the second is granted, and a share after the reward sends none. A
// refusal must leave the share open for another try.
TEST_F(CommunityTest, ASharedRunIsRewardedOnce) {
    const auto share = [] { return ShareController::Instance().GetShare(config::ShareType::RacingPassFloor18, 102); };
    // The type alone doesn't find a share. The same type gives an entry for 102 and null for 1, so
    // callers have to expect null.
    EXPECT_EQ(ShareController::Instance().GetShare(config::ShareType::RacingPassFloor18, 1), nullptr);
    const int32_t before = TokenController::Instance().GetToken(config::Token::Gem);
    ShareMainView::Show(share());
    game.RefuseNext("GetShareReward");
    game.Tap("BtnShare");
    EXPECT_FALSE(share()->IsRewarded);
    game.Tap("BtnShare");
    EXPECT_TRUE(share()->IsRewarded);
    EXPECT_EQ(TokenController::Instance().GetToken(config::Token::Gem), before + 20);
    EXPECT_FALSE(std::filesystem::is_empty(PlatformBridge::PhotoAlbumPath()));
    game.ReturnToHall();
    ShareMainView::Show(share());
    game.Tap("BtnShare");
    // One refused and one granted request make 2. The third tap, made after the return to the
    // hall, adds nothing because the share is already marked as rewarded.
    EXPECT_EQ(game.RequestCount("GetShareReward"), 2);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

} // namespace
} // namespace client
