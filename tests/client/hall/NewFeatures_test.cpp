/*
 * Drives a simulated game through the unlock shows that introduce newly opened features, and
 * checks what the hall displays before, during and after them. The tests advance game time, then
 * read the state from the NewFeatureUnlockController singleton and from elements found by path.
 * Several tests have SyncClientData refused once and log in again, so that no show has begun when
 * they move the hall to the hero page. The rest cover lost windows, interrupted shows, page
 * pointers and repeated requests.
 */
#include "client/features/hall/home/views/HallView.h"
#include "client/features/hall/newfeatures/NewFeatureUnlockController.h"
#include "client/features/progress/jump/UiJumper.h"
#include "client/support/GameTest.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Controller.h"
#include "platform/ui/Root.h"
#include "ui/Hall.h"

#include <algorithm>

namespace client {

class NewFeatureUnlockMain;

namespace {

// The beginner has opened several features and seen none of their shows.
struct NewFeatureTest : GameTest {
    explicit NewFeatureTest(std::vector<std::string> commands = {})
        : GameTest(TestAccount::Beginner, {.hasTutorial = true, .commands = std::move(commands)}) {}

    static NewFeatureUnlockController& Shows() { return NewFeatureUnlockController::Instance(); }

    // The result of RunUntil is dropped because a timeout is a valid outcome: the controller then
    // reports no show and the caller gets nullopt. Tests use this both to await a show and to
    // establish that none comes within the given seconds.
    std::optional<UnlockFeature> WaitForShow(double seconds = 3) {
        game.RunUntil([&] { return game.IsOpen("NewFeatureUnlockMain"); }, seconds);
        return Shows().PlayingFeatureUnlockShow();
    }

    // Returns the number of windows.
    int TapThroughShows() {
        int windows = 0;
        // The loop ends on the first wait that finds no show, so even a successful call spends a
        // full wait of three seconds at its end.
        while (const auto feature = WaitForShow()) {
            windows++;
            game.Run(0.7);
            game.Tap("NewFeatureUnlockMain/BlackBackground");
            // Waiting for this feature's mark keeps one window from being counted twice. If the
            // mark doesn't come within two seconds, the loop gives up instead of tapping forever,
            // and the stuck window is still counted.
            if (!game.RunUntil([&] { return Shows().HasPlayed(*feature); }, 2)) break;
        }
        return windows;
    }
};

TEST_F(NewFeatureTest, FeaturesThatOpenTogetherShareAWindowAndStayHiddenUntilItHasPlayed) {
    ASSERT_EQ(WaitForShow(), UnlockFeature::Shop);
    EXPECT_TRUE(game.Find("BtnShopView/lock"));
    EXPECT_FALSE(game.Find("entryListRight/bag"));
    // The back button must not dismiss the window.
    game.PressBack();
    EXPECT_TRUE(game.IsOpen("NewFeatureUnlockMain"));

    // Shop and Knapsack are marked by the same window; one window per feature would give 2 here.
    EXPECT_EQ(TapThroughShows(), 1);
    for (const UnlockFeature feature : {UnlockFeature::Shop, UnlockFeature::Knapsack})
        EXPECT_TRUE(Shows().HasPlayed(feature)) << EnumName(feature);
    EXPECT_FALSE(Shows().HasPlayed(UnlockFeature::Chapter_2_1));
    EXPECT_FALSE(game.Find("BtnShopView/lock"));
    EXPECT_TRUE(game.Find("BtnRacing/lock"));
    EXPECT_TRUE(game.Find("ComQuest"));
    EXPECT_TRUE(game.Find("entryListRight/bag"));

    // A new login shows that the marks outlast the session: nothing plays again and the opened
    // entries stay visible.
    game.LogInAgain();
    EXPECT_EQ(WaitForShow(), std::nullopt);
    EXPECT_TRUE(game.Find("ComQuest"));
}

TEST_F(NewFeatureTest, AJumpToANewFeatureLeadsToThePageThatPlaysItsShow) {
    game.RefuseNext("SyncClientData"); // delays the show, so that it finds another page
    game.LogInAgain();
    HallView::Current()->SwitchToPage(HallNavItem::Hero, false);
    // This makes sure that the show is still pending; otherwise the jump below would prove
    // nothing.
    ASSERT_EQ(WaitForShow(), std::nullopt);
    ASSERT_FALSE(Shows().HasPlayed(UnlockFeature::Shop));
    EXPECT_TRUE(UiJumper::Jump({.WndType = config::UIJumpWndType::Gacha}));
    EXPECT_EQ(WaitForShow(), UnlockFeature::Shop);
}

TEST_F(NewFeatureTest, ATapOnATabThatWaitsForItsShowUnlocksIt) {
    game.RefuseNext("SyncClientData");
    game.LogInAgain();
    HallView::Current()->SwitchToPage(HallNavItem::Hero, false); // the show doesn't play here
    ASSERT_EQ(WaitForShow(), std::nullopt);
    ASSERT_TRUE(game.Find("BtnShopView/lock"));
    game.Tap("BtnShopView");
    EXPECT_TRUE(Shows().HasPlayed(UnlockFeature::Shop));
    game.Run(1.5);
    EXPECT_FALSE(game.Find("BtnShopView/lock"));
    // The tap has already marked the shop, so its show must not follow. The show of another
    // feature may play, and nullopt passes as well.
    EXPECT_NE(Shows().PlayingFeatureUnlockShow(), UnlockFeature::Shop);
}

TEST_F(NewFeatureTest, ASwipeToATabThatWaitsForItsShowUnlocksIt) {
    game.RefuseNext("SyncClientData");
    game.LogInAgain();
    HallView::Current()->SwitchToPage(HallNavItem::Hero, false);
    ASSERT_EQ(WaitForShow(), std::nullopt);
    ASSERT_TRUE(game.Find("BtnShopView/lock"));
    platform::ui::Root& root = platform::ui::Root::Inst();
    // One finger moves from x = 200 to x = 800 at a constant height, in three moves 0.03 seconds
    // apart, which makes a quick horizontal swipe of 600 units.
    root.Touch(0, platform::TouchPhase::Began, {200, 250});
    for (const float x : {400.0f, 600.0f, 800.0f}) {
        game.Run(0.03);
        root.Touch(0, platform::TouchPhase::Moved, {x, 250});
    }
    root.Touch(0, platform::TouchPhase::Ended, {800, 250});
    game.Run(2);
    EXPECT_TRUE(Shows().HasPlayed(UnlockFeature::Shop));
    EXPECT_FALSE(game.Find("BtnShopView/lock"));
}

struct PagePointerTest : GameTest {
    PagePointerTest()
        : GameTest(
              TestAccount::Beginner,
              {.hasTutorial = true, .commands = {"quest $player 1 Rewarded", "pass $player 2", "pass $player 3"}}) {}
};

TEST_F(PagePointerTest, AVisitedPageIsNoLongerPointedAt) {
    // Looks the controller up anew on each call, so it reads the hall view that is current after
    // the page changes.
    const auto isPointedAt = [&](std::string_view controller) {
        return HallView::Current()->ContentPanel()->GetController(controller)->SelectedIndex() == 1;
    };
    for (const auto& [controller, button] :
         {std::pair("CtrlGuideRacing", "BtnRacing"), {"CtrlGuideText", "BtnShopView"}}) {
        game.ReturnToHall();
        game.Tap("BtnAdventure");
        game.ReturnToHall();
        EXPECT_TRUE(isPointedAt(controller));
        game.Tap(button);
        game.ReturnToHall();
        EXPECT_FALSE(isPointedAt(controller));
    }
}

TEST_F(NewFeatureTest, EachIconLandsOnItsTarget) {
    ASSERT_EQ(WaitForShow(), UnlockFeature::Shop);
    const ui::Element* shop = game.Find("NewFeatureUnlockMain/ListFeatures/0/FlyIcon");
    const ui::Element* bag = game.Find("NewFeatureUnlockMain/ListFeatures/1/FlyIcon");
    const Vector2 home = shop->TopLeft();
    game.Run(0.7);
    game.Tap("NewFeatureUnlockMain/BlackBackground");
    Vector2 shopEnd;
    Vector2 bagEnd;
    game.RunUntil([&] {
        // The mark is checked before sampling, so the last positions kept are those from just
        // before the show ended. Sampling later would measure icons that are back in their list,
        // as the last check expects.
        if (Shows().HasPlayed(UnlockFeature::Shop)) return true;
        shopEnd = shop->GetMiddlePos();
        bagEnd = bag->GetMiddlePos();
        return false;
    });
    EXPECT_LT((shopEnd - HallView::Current()->GetNavButtonPosition(HallNavItem::Shop)).Length(), 120);
    EXPECT_LT((bagEnd - game.Find("entryListRight/bag")->GetMiddlePos()).Length(), 120);
    EXPECT_EQ(shop->TopLeft(), home);
}

struct LostWindowTest : NewFeatureTest, testing::WithParamInterface<bool> {};

TEST_P(LostWindowTest, EndsItsShows) {
    ASSERT_EQ(WaitForShow(), UnlockFeature::Shop);
    if (GetParam())
        UIManager::Instance().CloseAndDestroyImmediately<NewFeatureUnlockMain>();
    else
        UIManager::Instance().Close<NewFeatureUnlockMain>();
    // However the window goes away, the controller must notice it and mark both features, or the
    // show would count as playing with no window to end it.
    game.Run(0.5);
    EXPECT_FALSE(Shows().HasPlayingUnlockFeature());
    EXPECT_TRUE(Shows().HasPlayed(UnlockFeature::Shop) && Shows().HasPlayed(UnlockFeature::Knapsack));
}

INSTANTIATE_TEST_SUITE_P(ClosedOrDestroyed, LostWindowTest, testing::Bool());

TEST_F(NewFeatureTest, AShowThatALogoutInterruptsComesAgain) {
    ASSERT_EQ(WaitForShow(), UnlockFeature::Shop);
    game.LogInAgain();
    EXPECT_EQ(WaitForShow(), UnlockFeature::Shop);
}

struct RefusedMarksTest : NewFeatureTest {
    // This refusal stands until a test sends the same command with Success.
    RefusedMarksTest() : NewFeatureTest({"refuse SyncClientData ServerError"}) {}
};

TEST_F(RefusedMarksTest, TheMarksAreAskedForAgainWithGrowingPauses) {
    EXPECT_EQ(WaitForShow(20), std::nullopt);
    // Only growing pauses keep the count this low: a fixed pause of two seconds would make about
    // ten requests in twenty seconds.
    EXPECT_LE(game.RequestCount("SyncClientData"), 5);
    game.Command("refuse SyncClientData Success");
    // The wait is longer than before because the pause that is running when the refusal ends may
    // have grown long.
    EXPECT_EQ(WaitForShow(40), UnlockFeature::Shop);
}

} // namespace
} // namespace client
