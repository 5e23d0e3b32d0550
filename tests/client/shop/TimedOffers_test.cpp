// Offers that the server opens for a while: their pop-up, their entry in the hall, and their end.
#include "client/features/shop/offers/TriggerGiftController.h"
#include "client/features/shop/store/ShopController.h"
#include "client/features/shop/store/views/PackageShopView.h"
#include "client/support/GameTest.h"
#include "framework/time/TimeUtility.h"
#include "platform/ui/Component.h"
#include "platform/ui/Controller.h"

namespace client {
namespace {

using TimedOffersTest = AdvancedTest;

constexpr int32_t LevelGift = 1;
constexpr int32_t PackOffer = 4;

// The player has another offer already, so the hall gathers them.
TEST_F(TimedOffersTest, ANewOfferGetsAnEntryThatLeavesWithIt) {
    game.Command("offer $player 1");
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("GiftBagProgressView"); }));
    game.PressBack();
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("CommodityUnlockView"); }));
    ASSERT_TRUE(game.RunUntil([&] { return game.Find("BtnGiftBagEntry/TxtTime") != nullptr; }));
    const auto hasDot = [&] {
        return game.Find("BtnGiftBag")->AsComponent()->GetController("CtrlRedPoint")->SelectedIndex() == 1;
    };
    EXPECT_TRUE(hasDot());
    game.Tap("BtnGiftBagEntry/BtnGiftBag");
    EXPECT_FALSE(game.Text("HallEntryExpandView/GeneralGiftBagCharacterLvBtn/TxtCD").empty());
    game.PressBack();
    EXPECT_FALSE(hasDot()) << "the offers were looked at";
    EXPECT_TRUE(TriggerGiftController::Instance().IsActivated(LevelGift));

    constexpr int64_t Day = 86400;
    const int64_t end = TriggerGiftController::Instance().TryGetTriggerGift(LevelGift)->LastTriggerBeginTimestamp + Day;
    game.PassServerTime(end - TimeUtility::GetGameTime() - 1); // the countdown reaches 0
    game.PassServerTime(2);
    EXPECT_FALSE(TriggerGiftController::Instance().IsActivated(LevelGift));
    EXPECT_TRUE(game.RunUntil([&] { return !game.Find("BtnGiftBagEntry"); }));
}

TEST_F(TimedOffersTest, AWindowWithTwoPacksClosesWhenTheLaterOneEnds) {
    game.Command("offer $player 22");
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("GiftBagHeroCultivationView"); }));
    game.Run(1);
    for (int halfDay = 1; halfDay <= 2; halfDay++) {
        EXPECT_TRUE(game.IsOpen("GiftBagHeroCultivationView"));
        game.PassServerTime(12 * 3600);
        game.Run(1);
    }
    EXPECT_FALSE(game.IsOpen("GiftBagHeroCultivationView"));
}

TEST_F(TimedOffersTest, APackPopsUpIsBoughtOnceAndDoesntReturnToday) {
    game.Command("offer $player 4");
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("GiftPackPopupView"); }));
    EXPECT_EQ(game.Text("GiftPackPopupView/txtName"), "挑一个抽屉 ×2");
    game.PressBack();
    EXPECT_FALSE(game.IsOpen("GiftPackPopupView"));
    EXPECT_TRUE(TriggerGiftController::Instance().TryGetTriggerGift(PackOffer)->IsTriggered());
    game.LogInAgain();
    game.Run(2);
    EXPECT_FALSE(game.IsOpen("GiftPackPopupView"));
    EXPECT_TRUE(TriggerGiftController::Instance().IsActivated(PackOffer));
}

TEST_F(TimedOffersTest, ARefusedBeginDoesntStopTheQueue) {
    game.RefuseNext("TriggerGiftBeginTimer");
    game.Command("offer $player 4");
    game.Run(1);
    EXPECT_FALSE(game.IsOpen("GiftPackPopupView"));
    game.Command("offer $player 1");
    EXPECT_TRUE(game.RunUntil([&] { return game.IsOpen("GiftBagProgressView"); }));
}

TEST_F(TimedOffersTest, AnotherRoundSellsAllOfItAgain) {
    constexpr int32_t LastOfThree = 113;
    game.Command("offer $player 11");
    ShopController::Instance().GetCommodity(LastOfThree)->PurchaseCount = 1;
    game.Command("offer $player 11");
    EXPECT_EQ(ShopController::Instance().GetCommodity(LastOfThree)->PurchaseCount, 0);
}

// The pop-ups wait until the hall is in front. What they sell may have changed by then.
TEST_F(TimedOffersTest, OnlyTheLatestRoundOfAnOfferPopsUp) {
    const int begun = game.RequestCount("TriggerGiftBeginTimer");
    PackageShopView::Show();
    game.Command("offer $player 4");
    game.Command(R"(push $player GiftTrigger {"id": 4, "isClose": true})");
    game.Command("offer $player 1");
    game.Command("offer $player 1"); // ends the first round
    game.PressBack();
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("GiftBagProgressView"); }));
    game.PressBack();
    EXPECT_TRUE(game.RunUntil([&] { return game.IsOpen("CommodityUnlockView"); }));
    game.Run(5);
    EXPECT_FALSE(game.IsOpen("GiftPackPopupView"));
    EXPECT_EQ(game.RequestCount("TriggerGiftBeginTimer"), begun + 1);
}

} // namespace
} // namespace client
