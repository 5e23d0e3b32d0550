/*
 * Checks the activities in which rewards are drawn: the board where the server picks the card
 * (festival 1), the one where the player does (festival 7), the roulette (festival 6) and the
 * turntable with its shop (local activity 201). Draws are made by taps, and the results are read
 * from the activity's data, the held tokens and the reward windows. Several tests break in between
 * request and reply by closing the window, ending the festival or starting it anew. Prizes must
 * still be shown then, and HoldingsDifferences must stay empty.
 */
#include "client/features/daily/activities/ActivityScheduleController.h"
#include "client/features/daily/activities/draws/ActivityModuleDraw.h"
#include "client/features/daily/activities/draws/LocalActivityController_Draw.h"
#include "client/features/daily/activities/draws/Roulette.h"
#include "client/features/daily/activities/local/LocalActivityController.h"
#include "client/features/daily/activities/theme/FestivalActivityMain.h"
#include "client/features/daily/activities/views/ActivityMain.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/shop/store/Commodity.h"
#include "client/features/shop/store/ShopData.h"
#include "client/support/Elements.h"
#include "client/support/GameTest.h"
#include "framework/mvc/UIManager.h"
#include "framework/time/TimeUtility.h"

#include <algorithm>

namespace client {
namespace {

using config::Token;

class DrawsTest : public GameTest {
protected:
    // Both festivals run for seven days, given in seconds.
    DrawsTest() : GameTest(TestAccount::Advanced, {.commands = {"festival 6 604800", "festival 7 604800"}}) {}

    // Finds the module anew at each call. A festival that begins again has another one, so a
    // reference kept across a festival command would show the old board.
    static ActivityModuleDraw& DrawOf(int32_t schedule) {
        return *ActivityScheduleController::Instance()
                    .GetScheduleActivityDataByScheduleID(schedule)
                    ->GetActivityModule<ActivityModuleDraw>();
    }
    // Counts the cards on the current board that are turned, which is to say rewarded.
    static int64_t Turned(int32_t schedule) {
        return std::ranges::count(DrawOf(schedule).BingoRewardStuffs(), true, &ActivityModuleDraw::DrawData::Rewarded);
    }
    int32_t Lanterns() { return FodderController::Instance().GetCount(201); }
    // Closes reward windows until the festival is in front again.
    void CloseRewards() {
        while (game.IsOpen("GeneralRewardView")) {
            game.PressBack();
            game.Run(1);
        }
    }
};

TEST_F(DrawsTest, ABoardTurnsTheCardsThatTheServerPicks) {
    game.PassServerTime(TimeUtility::DaySeconds);
    FestivalActivityMain::Show(1);
    game.Tap("ListLabel/3");
    game.Tap("DrawSlotList/4");
    EXPECT_EQ(Turned(1), 0); // the player doesn't choose

    const int32_t before = Lanterns();
    // A refused draw may neither turn a card nor cost lanterns.
    game.RefuseNext("ReqDrawBingoCard");
    game.Tap("FestivalActivityMain/BtnDraw");
    game.ReturnToHall();
    EXPECT_EQ(Turned(1), 0);
    EXPECT_EQ(Lanterns(), before);

    // Seven cards of nine complete a line at the latest. After two lines the board starts over, once the player agrees.
    FestivalActivityMain::Show(1);
    game.Tap("ListLabel/3");
    // Each draw must turn exactly one more card. The check inside also ends the loop: on a board
    // of nine a draw without effect stops the test instead of repeating forever.
    for (int draws = 1; !DrawOf(1).WillReset(); draws++) {
        game.Tap("FestivalActivityMain/BtnDraw");
        game.Run(2);
        CloseRewards();
        ASSERT_EQ(Turned(1), draws);
    }
    game.Tap("FestivalActivityMain/BtnDraw");
    ASSERT_TRUE(game.IsOpen("MessageBoxView"));
    // Agreeing both clears the board and makes the draw that was asked for, so one card is turned
    // afterwards and not none.
    game.Tap("MessageBoxView/btnYes");
    game.Run(2);
    EXPECT_EQ(Turned(1), 1);
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
    EXPECT_EQ(Turned(1), 1);
}

TEST_F(DrawsTest, ThePlayerTurnsCardsAndClaimsTheLines) {
    FestivalActivityMain::Show(7);
    // The second tap on card 0 meets a card that is already turned and does nothing, so three taps
    // turn two cards.
    for (const char* card : {"DrawSlotList/1", "DrawSlotList/0", "DrawSlotList/0"}) {
        game.Tap(card);
        game.Run(2);
    }
    EXPECT_EQ(Turned(7), 2);
    // Cards 0 and 1 make up the first line. The slots in the window are numbered from 1 and the
    // data from 0, so CollectionSlot_1 is entry 0.
    game.Tap("CollectionSlot_1");
    ASSERT_TRUE(game.IsOpen("GeneralRewardView"));
    CloseRewards();
    EXPECT_TRUE(DrawOf(7).BingoCollectionStuffs()[0].Rewarded);
    game.Tap("FestivalActivityMain/BtnDraw"); // any card
    game.Run(2);
    EXPECT_EQ(Turned(7), 3);
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
    EXPECT_EQ(Turned(7), 3);
}

TEST_F(DrawsTest, ABoardThatStartsOverPaysTheLinesThatWerentClaimed) {
    FestivalActivityMain::Show(7);
    // Four cards are the whole board, so every line is complete and none has been claimed.
    for (int card = 0; card < 4; card++) {
        game.Tap(Format("DrawSlotList/{0}", card));
        game.Run(2);
    }
    // Adds up the gems of all lines, leaving out rewards of other kinds, as the balance below is
    // compared in gems.
    int32_t gems = 0;
    for (const ActivityModuleDraw::DrawData& line : DrawOf(7).BingoCollectionStuffs()) {
        EXPECT_TRUE(line.CanReward && !line.Rewarded);
        if (ItemUtility::IsToken(line.Stuff, Token::Gem)) gems += line.Stuff->Num;
    }
    // Read after the four cards were turned, so gems that came from the cards themselves aren't
    // counted as payment for the lines.
    const int32_t before = TokenController::Instance().GetToken(Token::Gem);
    game.Tap("FestivalActivityMain/BtnDraw");
    game.Tap("MessageBoxView/btnYes");
    game.Run(2);
    EXPECT_TRUE(game.IsOpen("GeneralRewardView"));
    EXPECT_EQ(TokenController::Instance().GetToken(Token::Gem), before + gems);
    // The lines are paid, the board is cleared and the draw is made, all after one answer.
    EXPECT_EQ(Turned(7), 1);
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(DrawsTest, ABoardShowsAClaimedLineAlsoWhenItsWindowCloses) {
    FestivalActivityMain::Show(7);
    for (const char* card : {"DrawSlotList/0", "DrawSlotList/1"}) {
        game.Tap(card);
        game.Run(2);
    }
    // The click and the closing follow each other directly, without letting the game run. After a
    // normal tap on this slot the reward window is open at once, which would be too late to close
    // the festival's window first.
    game.Find("CollectionSlot_1")->FireClick();
    UIManager::Instance().Close<FestivalActivityMain>(); // before the server has replied
    game.Settle();
    EXPECT_TRUE(game.IsOpen("GeneralRewardView"));
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

// The festival may begin anew while the request is on its way.
TEST_F(DrawsTest, ACardTurnsOnTheBoardThatHasBegun) {
    // Holds on to the old board, which the festival command replaces. The draw is then asked of
    // the old one, but the card has to turn on the new one, which is where Turned looks.
    const Ref<ActivityModuleDraw> before(&DrawOf(7));
    game.Command("festival 7 1000000");
    // The result is kept until the game has settled, so that the request isn't dropped on its way.
    const auto draw = before->DrawCard(1);
    game.Settle();
    EXPECT_EQ(Turned(7), 1);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

// The same while the player is asked whether to start over.
TEST_F(DrawsTest, TheAnswerCountsForTheBoardThatHasBegun) {
    FestivalActivityMain::Show(7);
    for (int card = 0; card < 4; card++) {
        game.Tap(Format("DrawSlotList/{0}", card));
        game.Run(2);
    }
    game.Tap("FestivalActivityMain/BtnDraw");
    ASSERT_TRUE(game.IsOpen("MessageBoxView"));
    game.Command("festival 7 1000000");
    // The new board is empty while the question about the old one is still open. Yes then turns
    // the first card on the new board.
    EXPECT_EQ(Turned(7), 0);
    game.Tap("MessageBoxView/btnYes");
    game.Run(2);
    EXPECT_EQ(Turned(7), 1);
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(DrawsTest, TheLastClaimedLineBringsANewBoard) {
    FestivalActivityMain::Show(7);
    for (int card = 0; card < 4; card++) {
        game.Tap(Format("DrawSlotList/{0}", card));
        game.Run(2);
    }
    // A board of four cards has five lines to claim. The cards stay turned through the first four
    // claims, and only the fifth brings the new board, so the check at the start of each round
    // finds 4 and the one after the loop finds 0.
    for (int line = 1; line <= 5; line++) {
        EXPECT_EQ(Turned(7), 4);
        game.Tap(Format("CollectionSlot_{0}", line));
        CloseRewards();
    }
    EXPECT_EQ(Turned(7), 0);
    // The new board must be playable without opening the window again.
    game.Tap("DrawSlotList/2");
    game.Run(2);
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
    EXPECT_EQ(Turned(7), 1);
}

TEST_F(DrawsTest, ARouletteShowsItsPrizeAlsoWhenItsWindowCloses) {
    FestivalActivityMain::Show(6);
    game.Tap("FestivalActivityMain/BtnDraw");
    game.Run(0.5);
    // The server may have answered by now, but the prize isn't shown before the light has stopped.
    EXPECT_FALSE(game.IsOpen("GeneralRewardView"));
    game.PressBack(); // does nothing while the light runs
    EXPECT_TRUE(game.IsOpen("FestivalActivityMain"));
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("GeneralRewardView"); }));
    CloseRewards();

    // As with the claimed line, the window is gone before the reply can be handled, and the prize
    // has to be shown without it.
    game.Find("FestivalActivityMain/BtnDraw")->FireClick();
    UIManager::Instance().Close<FestivalActivityMain>(); // before the server has replied
    game.Settle();
    EXPECT_TRUE(game.IsOpen("GeneralRewardView"));
    CloseRewards();

    FestivalActivityMain::Show(6);
    game.Tap("FestivalActivityMain/BtnDraw");
    game.Run(0.3);
    // Ends the festival while the light is running. The window closes with it, but the prize is
    // still shown.
    game.Command("festival 6 0");
    game.Run(1);
    EXPECT_FALSE(game.IsOpen("FestivalActivityMain"));
    EXPECT_TRUE(game.IsOpen("GeneralRewardView"));
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(DrawsTest, TheTurntableIsFreeOnceADay) {
    game.Command("give $player Token 94 10");
    const auto activity = Cast<ActivityData_Draw>(LocalActivityController::Instance().GetActivity(201));
    const auto coins = [] { return TokenController::Instance().GetToken(Token{94}); };
    const int32_t before = coins();
    ChallengeActivityMain::Show(*activity);
    // Taps a button that leads to a draw, waits for the prize and closes it. The purchase below
    // goes through it as well, since buying coins draws with them.
    const auto draw = [&](const char* button) {
        game.Tap(button);
        ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("GeneralRewardView"); }));
        CloseRewards();
    };
    game.Tap("BtnSingleDraw");
    EXPECT_FALSE(Elements::ReachablePoint(*game.Find("BtnMultiDraw"))); // while the light runs
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("GeneralRewardView"); }));
    CloseRewards();
    // The first draw of the day is free, so the coins are unchanged.
    EXPECT_EQ(coins(), before);
    EXPECT_FALSE(activity->HasFreeTimes());
    game.Tap("BtnSkipAnim");
    draw("BtnSingleDraw");
    EXPECT_EQ(coins(), before - 1);
    draw("BtnMultiDraw"); // ten for the price of nine
    EXPECT_EQ(coins(), before - 10);
    // One free draw, one for a coin and a batch of ten make 12. The batch costs nine coins, so ten
    // are spent altogether.
    EXPECT_EQ(activity->CumulativeReward().CurrentValue, 12);
    game.Tap("ComCumulative/ListItems/1/BtnReward");
    // The second row is the one for 7 draws, which 12 have passed.
    EXPECT_TRUE(activity->CumulativeReward().NeedValueToRewards.at(7).Rewarded);

    // Without coins for a batch the player buys some, which are drawn with at once.
    CloseRewards();
    game.Tap("BtnSingleDraw"); // only a tip
    game.Tap("BtnMultiDraw");
    draw("QuickPurchaseView/List/0/BtnBuy");
    // The purchase brings one coin, which is drawn with at once: the count goes from 12 to 13 and
    // no coin is left.
    EXPECT_EQ(activity->CumulativeReward().CurrentValue, 13);
    EXPECT_EQ(coins(), 0);
    game.PassServerTime(TimeUtility::DaySeconds);
    EXPECT_TRUE(activity->HasFreeTimes());
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(DrawsTest, ATurntableThatIsOverSellsNoCoins) {
    const auto activity = Cast<ActivityData_Draw>(LocalActivityController::Instance().GetActivity(201));
    const auto gems = [] { return TokenController::Instance().GetToken(Token::Gem); };
    const int32_t before = gems();
    ChallengeActivityMain::Show(*activity);
    game.Tap("BtnMultiDraw");
    ASSERT_TRUE(game.IsOpen("QuickPurchaseView"));
    // Goes to 60 seconds after the turntable's end while the purchase window is still open.
    game.PassServerTime(activity->EndTimestamp - TimeUtility::GetGameTime() + 60);
    game.Tap("QuickPurchaseView/List/0/BtnBuy");
    game.BackOutUntil([&] { return !game.IsOpen("QuickPurchaseView"); });
    game.Tap("BtnMultiDraw");
    // After the end the button no longer offers coins either.
    EXPECT_FALSE(game.IsOpen("QuickPurchaseView"));
    EXPECT_EQ(gems(), before);
}

// The server may send it in the very second in which the last one ends.
TEST_F(DrawsTest, ANewRoundOfTheTurntableCountsFromZero) {
    const auto turntable = [] { return Cast<ActivityData_Draw>(LocalActivityController::Instance().GetActivity(201)); };
    ChallengeActivityMain::Show(*turntable());
    game.Tap("BtnSingleDraw");
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("GeneralRewardView"); }));
    game.ReturnToHall();
    // Makes sure that there is a draw to forget, since a count of zero before the push would prove
    // nothing.
    ASSERT_EQ(turntable()->CumulativeReward().CurrentValue, 1);
    const int64_t now = TimeUtility::GetGameTime();
    // Pushes the next round, which begins in this very second and lasts a day. Doubled braces come
    // out of Format as single ones, and the two raw strings are joined into one command.
    game.Command(Format(R"(push $player UpdateActivityData {{"data": {{"id": 201, "round": {0}, )"
                        R"("beginTimestamp": {1}, "endTimestamp": {2}}}}})",
                        turntable()->Round + 1, now, now + TimeUtility::DaySeconds));
    EXPECT_EQ(turntable()->CumulativeReward().CurrentValue, 0);
}

TEST_F(DrawsTest, TheTurntablesShopSellsAndRemembersWhatThePlayerWaitsFor) {
    const auto turntable = [] { return Cast<ActivityData_Draw>(LocalActivityController::Instance().GetActivity(201)); };
    const auto openShop = [&] {
        ChallengeActivityMain::Show(*turntable());
        game.Tap("BtnRedeem");
    };
    const auto hasRedDot = [&] { return turntable()->Shop().AnyCanPurchaseNeedNotice(); };
    const int32_t before = Lanterns();
    openShop();
    // A copy of the list, so the offers bought and counted below stay the same ones however the
    // shop renews its own.
    const std::vector<Ref<Commodity>> offers = turntable()->Shop().ShopData()->Commodities; // others each day
    const int32_t stock = offers[0]->CanPurchaseTimes();
    game.RefuseNext("Purchase");
    game.Tap("ExchangeList/0/BtnExchange");
    game.ReturnToHall();
    EXPECT_EQ(Lanterns(), before);
    openShop();
    game.Tap("ExchangeList/0/BtnExchange");
    EXPECT_TRUE(game.IsOpen("GeneralRewardView"));
    CloseRewards();
    // Shows what is left of the day's stock: with 3 on offer, one purchase gives 2/3.
    EXPECT_EQ(game.Text("ExchangeList/0/TxtExchange"), Format("剩 {0}/{1}", stock - 1, stock));
    EXPECT_EQ(Lanterns(), before - offers[0]->Prices()[0]);

    EXPECT_TRUE(hasRedDot());
    // A tap on its tip marks an offer as noticed. The dot goes out only when this was done for
    // each of them, and it has to stay out after the return to the hall.
    for (size_t row = 0; row < offers.size(); row++) game.Tap(Format("ExchangeList/{0}/tips", row));
    EXPECT_FALSE(hasRedDot());
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
    EXPECT_FALSE(hasRedDot());
}

// The wheel has 10 gems on slots 0 and 2. The prize of 20 isn't on it and gets no stop, and of the
// three prizes of 10 two take a slot each while the third finds none left, so the stops are 0 and
// 2.
TEST_F(DrawsTest, EqualPrizesStopOnDifferentSlots) {
    const auto gems = [](int32_t count) -> Ref<StuffData> { return StuffFactory::GenerateToken(Token::Gem, count); };
    const StuffData::Stuffs wheel{gems(10), gems(50), gems(10)};
    // Repeated, because the slots may be picked in a different way each time; sorting makes the
    // result independent of their order.
    for (int i = 0; i < 20; i++) {
        std::vector<size_t> stops = Roulette::FindStops({gems(10), gems(20), gems(10), gems(10)}, wheel);
        std::ranges::sort(stops);
        EXPECT_EQ(stops, (std::vector<size_t>{0, 2}));
    }
}

} // namespace
} // namespace client
