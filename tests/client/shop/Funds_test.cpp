// Month cards, growth funds, piggy banks and the first payment's gift, over days and weeks.
#include "client/features/items/tokens/TokenController.h"
#include "client/features/progress/privileges/PrivilegeManager.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/features/shop/firstcharge/GiftBagFirstChargeController.h"
#include "client/features/shop/firstcharge/views/GiftBagFirstChargeView.h"
#include "client/features/shop/growthfund/GrowthRewardController.h"
#include "client/features/shop/growthfund/views/GrowthRewardView.h"
#include "client/features/shop/monthcards/MonthCards.h"
#include "client/features/shop/monthcards/SubscribeController.h"
#include "client/features/shop/monthcards/views/BigMonthCardView.h"
#include "client/features/shop/monthcards/views/MiniMonthCardView.h"
#include "client/features/shop/offers/TriggerGiftController.h"
#include "client/features/shop/piggybank/PiggyBankController.h"
#include "client/features/shop/piggybank/views/PiggyBankMainView.h"
#include "client/features/shop/store/ShopController.h"
#include "client/features/shop/store/ShopRefreshEvents.h"
#include "client/support/GameTest.h"
#include "config/records/GiftBagTriggerDefine.h"
#include "config/records/GrowthRewardDefine.h"
#include "config/records/SubscriptionServiceDefine.h"
#include "framework/mvc/UIManager.h"
#include "framework/reddot/RPath.h"
#include "framework/time/TimeController.h"
#include "platform/screen/Screen.h"

namespace client {

class GrowthRewardActiveView;

namespace {

constexpr int64_t Day = 86400;

struct FundsTest : AdvancedTest {
    static int32_t Gems() { return TokenController::Instance().GetToken(config::Token::Gem); }
    static Ref<SubscribeData> Card(int32_t id) { return SubscribeController::Instance().GetSubscribeData(id); }

    void CloseRewards() {
        ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("GeneralRewardView"); }));
        game.Tap("yesBtn");
    }
    void OpenNapCard() {
        game.ReturnToHall();
        MiniMonthCardView::Show(*ShopController::Instance().GetCommodity(115));
    }
    static void OpenBigCard() { BigMonthCardView::Show(*MonthCards::BigMonthCardTriggerGift()); }
    void TakeFreeBigCard() {
        game.Command("offer $player 11");
        game.Run(2);
        game.ReturnToHall();
        OpenBigCard();
        game.Tap("BtnFree");
        game.Tap("BtnFreeGet");
        CloseRewards();
    }
};

// A week with a reward for each day, of which at most two wait.
TEST_F(FundsTest, AMonthCardPaysForEachDayUntilItEnds) {
    constexpr int32_t NapCard = 4;
    game.Command("offer $player 13");
    OpenNapCard();
    EXPECT_FALSE(game.Find("DailyRewardItem/BtnGet"));
    game.RefuseNext("Purchase");
    game.Tap("MiniMonthCardWnd/BtnBuy");
    EXPECT_FALSE(Card(NapCard)->InDuration());
    game.Tap("MiniMonthCardWnd/BtnBuy");
    CloseRewards();
    EXPECT_EQ(PrivilegeManager::Instance().GetPrivilegeValue(config::Privilege::EnergyMaxNumAdd), 10);

    int32_t gems = Gems();
    const auto claim = [&](int32_t days) {
        OpenNapCard();
        EXPECT_EQ(Card(NapCard)->GetAccumulationRewardTimes(), days);
        game.RefuseNext("GetSubscriptionDayReward");
        game.Tap("DailyRewardItem/BtnGet");
        game.Tap("DailyRewardItem/BtnGet");
        CloseRewards();
        EXPECT_EQ(Gems(), gems += 10 * days);
        EXPECT_FALSE(game.Find("DailyRewardItem/BtnGet"));
        EXPECT_EQ(game.HoldingsDifferences(), "");
    };
    claim(1);
    game.PassServerTime(Day);
    claim(1);
    game.PassServerTime(4 * Day);
    claim(2);
    OpenNapCard();
    game.Tap("AccTimesRewardItem/BtnGet"); // for three claims
    CloseRewards();
    EXPECT_TRUE(Card(NapCard)->AccRewardedState(0));

    game.PassServerTime(4 * Day); // it ended two days ago
    EXPECT_FALSE(Card(NapCard)->InDuration());
    EXPECT_FALSE(PrivilegeManager::Instance().ContainPrivilege(config::Privilege::EnergyMaxNumAdd));
    claim(2);
}

TEST_F(FundsTest, ARenewedCardOutlivesItsFirstEnd) {
    constexpr int32_t NapCard = 4;
    game.Command("offer $player 13");
    OpenNapCard();
    game.Tap("MiniMonthCardWnd/BtnBuy");
    CloseRewards();
    game.PassServerTime(6 * Day);
    OpenNapCard();
    game.Tap("MiniMonthCardWnd/BtnBuy");
    game.Tap("btnNo");
    EXPECT_TRUE(Card(NapCard)->IsLastDay());
    game.Tap("MiniMonthCardWnd/BtnBuy");
    game.Tap("btnYes");
    CloseRewards();
    game.PassServerTime(3 * Day);
    EXPECT_TRUE(Card(NapCard)->InDuration());
    EXPECT_TRUE(PrivilegeManager::Instance().ContainPrivilege(config::Privilege::EnergyMaxNumAdd));
    EXPECT_EQ(game.HoldingsDifferences(), "");

    // The hall's bar follows when the card ends during the game.
    game.ReturnToHall();
    game.PassServerTime(Card(NapCard)->EndTimestamp() - TimeController::Instance().GetGameTime() - 20);
    EXPECT_TRUE(game.Shows("/110"));
    game.PassServerTime(30);
    EXPECT_TRUE(game.Shows("/100"));
}

TEST_F(FundsTest, ARenewalKeepsUnclaimedDaysAndTheNumberOfClaims) {
    constexpr int32_t NapCard = 4;
    const auto buy = [&] {
        game.Command("offer $player 13");
        OpenNapCard();
        game.Tap("MiniMonthCardWnd/BtnBuy");
        if (game.Find("btnYes")) game.Tap("btnYes");
        CloseRewards();
    };
    const auto claim = [&](int32_t days, int32_t claims) {
        OpenNapCard();
        EXPECT_EQ(Card(NapCard)->GetAccumulationRewardTimes(), days);
        game.Tap("DailyRewardItem/BtnGet");
        CloseRewards();
        EXPECT_EQ(Card(NapCard)->RewardTimes, claims);
        EXPECT_EQ(game.HoldingsDifferences(), "");
    };
    buy();
    claim(1, 1);
    game.PassServerTime(2 * Day);
    buy(); // while it runs
    claim(2, 2);
    game.PassServerTime(11 * Day); // its last day but one
    claim(2, 3);
    game.PassServerTime(2 * Day);
    buy(); // after its end: the last day, and today
    claim(2, 4);
    EXPECT_TRUE(Card(NapCard)->CanAccRewarded());
}

TEST_F(FundsTest, ADoubleTapAndALostConnectionNeitherPayNorChargeTwice) {
    constexpr int32_t NapCard = 4;
    game.Command("offer $player 13");
    const int32_t coins = TokenController::Instance().GetToken(config::Token::VorlaCoin);
    OpenNapCard();
    for (int tap = 0; tap < 2; tap++) game.Find("MiniMonthCardWnd/BtnBuy")->FireClick();
    game.Settle();
    CloseRewards();
    EXPECT_EQ(TokenController::Instance().GetToken(config::Token::VorlaCoin), coins - 6);

    const int32_t gems = Gems();
    OpenNapCard();
    for (int tap = 0; tap < 2; tap++) game.Find("DailyRewardItem/BtnGet")->FireClick();
    game.Command("cut");
    game.Run(5);
    game.Settle();
    EXPECT_EQ(Card(NapCard)->RewardTimes, 1);
    EXPECT_EQ(Gems(), gems + 10);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(FundsTest, TheFirstBigCardIsFreeAndTheNextIsNot) {
    constexpr int32_t PillowCard = 1;
    TakeFreeBigCard();
    EXPECT_TRUE(Card(PillowCard)->InDuration());
    game.Tap("BigMonthCardCommodity/BtnGet");
    CloseRewards();
    EXPECT_FALSE(game.Find("BigMonthCardCommodity/BtnGet"));
    EXPECT_EQ(game.HoldingsDifferences(), "");

    game.PassServerTime(31 * Day);
    game.ReturnToHall();
    OpenBigCard();
    game.Tap("BigMonthCardCommodity/BtnGet"); // what waited
    CloseRewards();
    const int32_t coins = TokenController::Instance().GetToken(config::Token::VorlaCoin);
    game.Tap("BigMonthCardCommodity/BtnBuy");
    CloseRewards();
    EXPECT_EQ(TokenController::Instance().GetToken(config::Token::VorlaCoin), coins - 12);
    EXPECT_TRUE(Card(PillowCard)->InDuration());
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

// The shop may be sent again while the player is asked whether to renew the card.
TEST_F(FundsTest, ABigCardIsRenewedAlsoWhenTheShopChangesDuringTheQuestion) {
    TakeFreeBigCard();
    game.PassServerTime(29 * Day);
    game.ReturnToHall();
    OpenBigCard();
    game.Tap("BigMonthCardCommodity/BtnGet");
    CloseRewards();
    const int32_t coins = TokenController::Instance().GetToken(config::Token::VorlaCoin);
    game.Tap("BigMonthCardCommodity/BtnBuy");
    ASSERT_TRUE(game.IsOpen("MessageBoxView"));
    ShopController::Instance().SendCmd(UICMD::RefreshShop);
    game.Tap("btnYes");
    CloseRewards();
    EXPECT_EQ(TokenController::Instance().GetToken(config::Token::VorlaCoin), coins - 12);
}

TEST_F(FundsTest, APermanentCardPaysForEver) {
    game.Command("offer $player 12");
    game.Run(5);
    game.ReturnToHall();
    BigMonthCardView::Show(*MonthCards::RetinueMonthCardTriggerGift());
    EXPECT_FALSE(game.Find("BigMonthCardCommodity"));
    game.Tap("RetinueCardCommodity/BtnBuy");
    CloseRewards();
    game.PassServerTime(400 * Day);
    game.ReturnToHall();
    BigMonthCardView::Show(*MonthCards::RetinueMonthCardTriggerGift());
    EXPECT_FALSE(game.Find("RetinueCardCommodity/BtnBuy"));
    EXPECT_NE(game.Text("RetinueCardCommodity/BtnGet/TxtRewardDays").find("7"), std::string::npos);
    game.Tap("RetinueCardCommodity/BtnGet");
    CloseRewards();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(FundsTest, AGrowthFundFillsItsPageAfterTheWindowIsResized) {
    GrowthRewardView::Show();
    game.Settle();
    Screen::SetSize(720, 1600);
    game.Run(0.1);
    const ui::Element& page = *game.Find("GrowthRewardView/Loader");
    const ui::Element& fund = *game.Find("GrowthRewardView/Loader/GrowthRewardCom");
    EXPECT_EQ(fund.Size(), page.Size());
    EXPECT_EQ(fund.Position(), Vector2());
}

TEST_F(FundsTest, AGrowthFundPaysForLevelsThatWereReached) {
    GrowthRewardView::Show();
    const int32_t gems = Gems();
    EXPECT_FALSE(game.Find("ListLabel/1"));
    game.Tap("List/0/RewardItem2/btnInfo"); // not bought yet
    EXPECT_TRUE(game.Shows("先买"));
    EXPECT_EQ(game.RequestCount("GetGrowthReward"), 0);
    game.RefuseNext("GetGrowthReward");
    game.Tap("List/0/RewardItem1/btnInfo"); // claims all levels
    CloseRewards();
    EXPECT_EQ(Gems(), gems + 5 * 20) << "a refused level holds back the others";
    game.Tap("List/0/RewardItem1/btnInfo");
    CloseRewards();
    EXPECT_EQ(Gems(), gems + 6 * 20);
    game.Tap("BtnBuy2");
    CloseRewards();
    game.Tap("List/0/RewardItem2/btnInfo");
    CloseRewards();
    EXPECT_EQ(Gems(), gems + 6 * 20 + 100 + 900);
    EXPECT_EQ(game.HoldingsDifferences(), "");

    // The next volume follows one that was bought. Its last reward ends the window.
    game.ReturnToHall();
    GrowthRewardView::Show();
    for (const auto& reward : GrowthRewardController::Instance().AllRewards())
        reward->IsRewarded = reward->Define.GradeID != 0 || reward->Define.ID != 11;
    game.Tap("List/0/RewardItem1/btnInfo");
    CloseRewards();
    EXPECT_FALSE(game.IsOpen("GrowthRewardView"));
    GrowthRewardView::Show();
    EXPECT_FALSE(game.IsOpen("GrowthRewardView"));
}

TEST_F(FundsTest, AnOfferOfAnotherKindThatSellsAFundAlsoOpensTheNoticeFirst) {
    constexpr int32_t FundOffer = 14;
    game.Command("offer $player 14");
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("GrowthRewardActiveView"); }));
    UIManager::Instance().Close<GrowthRewardActiveView>();
    config::GiftBagTriggerDefine define = TriggerGiftController::Instance().TryGetTriggerGift(FundOffer)->Define;
    define.AutoEjectType = config::AutoEjectType::Default;
    const int begun = game.RequestCount("TriggerGiftBeginTimer");
    Make<TriggerGift>(define)->Eject(ShowEnd([] {}));
    EXPECT_TRUE(game.IsOpen("GrowthRewardActiveView"));
    EXPECT_EQ(game.RequestCount("TriggerGiftBeginTimer"), begun); // the player hasn't confirmed it
}

TEST_F(FundsTest, TheNoticeOfAGrowthFundLeadsToItAndToItsPlaceInTheHall) {
    constexpr int32_t FundOffer = 14;
    game.Command("offer $player 14");
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("GrowthRewardActiveView"); }));
    game.PressBack();
    game.RefuseNext("TriggerGiftBeginTimer");
    game.Tap("BtnCheck");
    EXPECT_TRUE(game.Find("TipsView/txtTips"));
    ASSERT_TRUE(game.IsOpen("GrowthRewardActiveView"));
    game.Tap("BtnCheck");
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("GrowthRewardView"); }));
    EXPECT_FALSE(game.IsOpen("GrowthRewardActiveView"));
    game.PressBack();
    EXPECT_TRUE(game.RunUntil([&] { return game.IsOpen("CommodityUnlockView"); }));
    EXPECT_TRUE(game.RunUntil([&] { return !game.IsOpen("CommodityUnlockView"); }));
    game.ReturnToHall();
    EXPECT_TRUE(TriggerGiftController::Instance().TryGetTriggerGift(FundOffer)->IsTriggered());
    EXPECT_TRUE(game.Find("GiftBagGrowthReward"));
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(FundsTest, ANoticeThatIsClosedMeanwhileLeadsNowhere) {
    game.Command("offer $player 14");
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("GrowthRewardActiveView"); }));
    game.Find("BtnCheck")->FireClick();
    UIManager::Instance().Close<GrowthRewardActiveView>();
    game.Settle();
    EXPECT_FALSE(game.IsOpen("GrowthRewardView"));
}

TEST_F(FundsTest, APiggyBankOpensOnceItIsFullAndTheNextOneIsEmpty) {
    const auto bank = [] { return PiggyBankController::Instance().GetActivePiggyBank(); };
    ASSERT_TRUE(bank());
    PiggyBankMainView::Show(*bank());
    game.Tap("PiggyBankWnd/BtnBuy");
    EXPECT_EQ(game.RequestCount("Purchase"), 0);

    game.Command("quest $player 451 Completed");
    game.LogInAgain();
    game.ReturnToHall();
    const int32_t gems = Gems();
    PiggyBankMainView::Show(*bank());
    game.Settle();
    EXPECT_TRUE(bank()->IsTriggered());
    game.PassServerTime(2 * Day);
    game.ReturnToHall();
    PiggyBankMainView::Show(*bank());
    game.Tap("PiggyBankWnd/BtnBuy");
    CloseRewards();
    EXPECT_EQ(Gems(), gems + 720);
    EXPECT_FALSE(bank());
    EXPECT_EQ(game.HoldingsDifferences(), "");

    // The next round is a new bank to accept.
    game.PassServerTime(7 * Day);
    game.ReturnToHall();
    game.Command("offer $player 5");
    EXPECT_FALSE(bank()->IsCompleted());
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("PiggyBankActivePopView"); }));
    game.Tap("BtnCheck");
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("PiggyBankMainView"); }));
    game.PressBack();
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("CommodityUnlockView"); }));
    ASSERT_TRUE(bank());
    EXPECT_FALSE(bank()->IsCompleted());
    game.Run(5);
    EXPECT_FALSE(bank()->IsFirstTriggered());
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(FundsTest, TheFirstPaymentBringsAGiftOnThreeDays) {
    const GiftBagFirstChargeController& gift = GiftBagFirstChargeController::Instance();
    GiftBagFirstChargeView::Show();
    game.Tap("GiftBagFirstChargeMain/BtnBuy");
    CloseRewards();
    EXPECT_TRUE(gift.FirstChargeData().RewardStates[0]);
    EXPECT_FALSE(gift.CanGetReward());
    const int requests = game.RequestCount("RewardFirstCharge");
    game.Tap("ButtonGetGift"); // tomorrow
    EXPECT_EQ(game.RequestCount("RewardFirstCharge"), requests);
    EXPECT_EQ(game.HoldingsDifferences(), "");

    const auto hasDot = [] { return RedPointController::Instance().IsActive(RPath::FirstCharge); };
    EXPECT_FALSE(hasDot());
    game.PassServerTime(5 * Day);
    EXPECT_TRUE(hasDot());
    game.ReturnToHall();
    GiftBagFirstChargeView::Show();
    game.RefuseNext("RewardFirstCharge");
    game.Tap("ButtonGetGift");
    EXPECT_FALSE(game.IsOpen("GeneralRewardView"));
    game.Tap("ButtonGetGift"); // both days that were left
    CloseRewards();
    EXPECT_TRUE(gift.FirstChargeData().IsAllRewarded());
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

// Otherwise the next of several quick taps would miss the window and close it.
TEST_F(FundsTest, TheFirstGiftsTabsStayWhereTheyAre) {
    GiftBagFirstChargeView::Show();
    game.Tap("GiftBagFirstChargeMain/BtnBuy");
    CloseRewards();
    const auto place = [&] { return game.Find("GiftBagFirstChargeMain/Lable3")->GetMiddlePos(); };
    const Vector2 first = place();
    for (const std::string_view tab : {"Lable2", "Lable3", "Lable1"}) {
        game.Tap(tab);
        EXPECT_EQ(place(), first) << tab;
    }
}

TEST_F(FundsTest, TheOfferBesideTheFirstPaymentIsShownInThatGiftsWindow) {
    game.Command("offer $player 15");
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("GiftBagFirstCharge2View"); }));
    game.Tap("GiftBagFirstChargeMain2/BtnBuy");
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("GeneralRewardView"); }));
    EXPECT_TRUE(game.Shows("首充好礼"));
}

// The big cards have no rows for the rewards that many claims bring, so the daily button claims them as well.
TEST_F(FundsTest, ABigCardsDotEndsWhenAllIsClaimed) {
    TakeFreeBigCard();
    const auto hasDot = [] { return RedPointController::Instance().IsActive(RPath::GiftBagEntry_GiftBagBigMonthCard); };
    const int32_t needed = Card(1)->Define.GetRewardTimes[0];
    for (int32_t day = 0; day < needed; day++) {
        game.ReturnToHall();
        OpenBigCard();
        game.Tap("BigMonthCardCommodity/BtnGet");
        CloseRewards();
        EXPECT_EQ(hasDot(), day + 1 == needed) << day;
        if (day + 1 < needed) game.PassServerTime(Day);
    }
    game.Tap("BigMonthCardCommodity/BtnGet");
    CloseRewards();
    EXPECT_FALSE(hasDot());
    EXPECT_FALSE(game.Find("BigMonthCardCommodity/BtnGet"));
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(FundsTest, PaymentsCountForTheFirstGiftsAmountsAlsoIfTheGiftIsntBought) {
    const int32_t owned = TokenController::Instance().GetToken(config::Token::VorlaCoin);
    game.Command(Format("give $player Token {0} {1}", static_cast<int32_t>(config::Token::VorlaCoin), -owned));
    game.Run(1);
    for (const int32_t coins : {23, 22}) {
        ShopController::Instance().Purchase(*ShopController::Instance().GetCommodity(coins), 0, {});
        game.Settle();
        game.Tap("PreMessageBoxView/btnYes");
        game.Run(4);
        game.ReturnToHall();
    }
    GiftBagFirstChargeController& gift = GiftBagFirstChargeController::Instance();
    ASSERT_TRUE(gift.CanGetAccReward(0) && gift.CanGetAccReward(1));
    EXPECT_FALSE(gift.FirstChargeData().IsCharged);
    GiftBagFirstChargeView::Show();
    for (int32_t amount = 0; amount < 2; amount++) { // the first that can be claimed is in front
        game.Tap("ButtonGetGift");
        CloseRewards();
        game.Run(1);
        EXPECT_TRUE(gift.IsAccRewarded(amount));
    }
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(FundsTest, BoughtGoodsAreShownIfTheFirstDaysClaimIsRefused) {
    GiftBagFirstChargeView::Show();
    game.RefuseNext("RewardFirstCharge");
    game.Tap("GiftBagFirstChargeMain/BtnBuy");
    CloseRewards();
    game.Run(1);
    game.Tap("ButtonGetGift");
    CloseRewards();
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

} // namespace
} // namespace client
