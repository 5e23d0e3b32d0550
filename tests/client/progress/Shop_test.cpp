/*
 * Checks buying, refreshing and unlocking in the shop, together with the dot on its button in the
 * hall. Buy reports at once whether a purchase could be started, while the callback counts the
 * ones that were granted when the reply comes in. Tests therefore settle before they compare
 * tokens. Much of it is about order: a double tap, a refresh between request and reply, or a day
 * change after everything was bought.
 */
#include "client/features/items/tokens/TokenController.h"
#include "client/features/shop/gacha/GashaponController.h"
#include "client/features/shop/growthfund/GrowthRewardController.h"
#include "client/features/shop/store/ShopController.h"
#include "client/progress/Progress.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/enums/Token.h"
#include "framework/localization/CultureInfo.h"
#include "framework/time/TimeUtility.h"
#include "platform/ui/Controller.h"
#include "protocol/Types.h"

namespace client {

namespace {

struct ShopTest : AdvancedTest {
    // Dereferences the commodity without a check, so it has to be in the shop when this is called.
    // A costIdx picks one of the commodity's prices.
    PurchaseFailedReason Buy(int32_t commodityID, int32_t costIdx = 0) {
        return shops.Purchase(*shops.GetCommodity(commodityID), costIdx, [this](const auto&) { bought++; });
    }
    static int32_t Held(config::Token token) { return TokenController::Instance().GetToken(token); }

    ShopController& shops = ShopController::Instance();
    int bought = 0;
};

using CommodityUnlockTest = BeginnerTest;

} // namespace

TEST_F(ShopTest, EachPriceChargesItsOwnCost) {
    const int32_t gems = Held(config::Token::Gem);
    const int32_t coins = Held(config::Token::VorlaCoin);
    game.RefuseNext("Purchase");
    Buy(2, 1);
    game.Settle();
    EXPECT_EQ(Held(config::Token::Gem), gems);

    Buy(2, 1); // price 0 is an advert
    // Sent before the first purchase is answered, so it must be dropped: 10 gems are charged, not
    // 20. Together with commodity 32 that makes bought 2.
    Buy(2, 1); // a double tap
    game.Settle();
    EXPECT_EQ(Held(config::Token::Gem), gems - 10);
    Buy(32); // money, paid in premium coins
    game.Settle();
    EXPECT_EQ(bought, 2);
    EXPECT_EQ(Held(config::Token::VorlaCoin), coins - 6);
    // Index 2 names no price of this commodity, and that has to be reported right away instead of
    // charging another price.
    EXPECT_NE(Buy(2, 2), PurchaseFailedReason::None);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(ShopTest, APurchaseIsGrantedThoughItsCommodityHasLeftTheShop) {
    const int32_t gems = Held(config::Token::Gem);
    Buy(3);
    // Shop 1 is emptied between the request and its reply. The grant mustn't depend on finding the
    // commodity in the shop again.
    protocol::ShopRefreshInfo emptied;
    emptied.RefreshedShops[1].Id = 1;
    shops.Refresh(emptied);
    game.Settle();
    EXPECT_EQ(bought, 1);
    EXPECT_EQ(Held(config::Token::Gem), gems - 10);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(ShopTest, TheFreeGoodsAndTheirDotComeBackTheNextDay) {
    const auto hasDot = [&] {
        return game.Find("HallView/BtnShopView")->AsComponent()->GetController("CtrlRedDot")->SelectedIndex() == 1;
    };
    game.Settle();
    EXPECT_TRUE(hasDot());
    // A growth fund's rewards and a capsule machine's free turn have a dot too.
    for (const auto& reward : GrowthRewardController::Instance().AllRewards()) reward->IsRewarded = true;
    GashaponController::Instance().GetGashaponPoolByID(3)->LastTimeAdGacha = TimeUtility::GetGameTime();
    // The comparison serves as the price index: commodity 1 is taken at price 0, commodity 2 at
    // price 1. Three purchases use up the limit of commodity 2, so the shop then answers Received
    // for the free one and Purchased for the other.
    for (const int32_t commodity : {1, 2, 2, 2}) {
        Buy(commodity, commodity == 2);
        game.Settle();
    }
    EXPECT_EQ(Buy(1), PurchaseFailedReason::Received);
    EXPECT_EQ(Buy(2, 1), PurchaseFailedReason::Purchased);
    EXPECT_FALSE(hasDot());

    game.Run(2); // the clock notes the next day change in its first second
    game.PassServerTime(86400);
    EXPECT_TRUE(shops.HasFreeCommodity(1) && hasDot());
}

TEST_F(ShopTest, ARefreshWithdrawsOnlyItsOwnQuestion) {
    const int32_t gems = Held(config::Token::Gem);
    // Two questions wait now, the shop's and an unrelated one. The refresh makes the first
    // pointless and must leave the second, hence a count of 1.
    shops.OnRefreshManuallyCall(*shops.GetShop(1));
    MessageBoxView::Show(config::MessageType::KidAlert);
    shops.Refresh({});
    EXPECT_EQ(MessageBoxView::WaitingCount(), 1);
    MessageBoxView::CloseAndClear();
    game.Run(1);

    shops.OnRefreshManuallyCall(*shops.GetShop(1));
    game.Tap("MessageBoxView/btnYes");
    EXPECT_EQ(Held(config::Token::Gem), gems - 10);
    // The price of a manual refresh rises with its use: 10 gems were paid, and the next one costs
    // 20.
    EXPECT_EQ(shops.GetShop(1)->GetCurrentRefreshCost(), 20);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(CommodityUnlockTest, AFailedFetchDoesNotStopLaterUnlocks) {
    const ShopController& shops = ShopController::Instance();
    ASSERT_FALSE(shops.Contains(78));
    game.Command("refuse RefreshGameData ServerError"); // it would bring the commodity too
    // The unlock after level 2 is sent, but fetching the shop afterwards fails, so the commodity
    // is missing. Winning level 3 must send the unlock again and succeed, which makes two
    // requests.
    game.RefuseNext("GetShopData");
    WinLevel(game, 2);
    EXPECT_FALSE(shops.Contains(78));
    WinLevel(game, 3);
    EXPECT_TRUE(shops.Contains(78));
    EXPECT_EQ(game.RequestCount("UnlockShopCommodity"), 2);
}

TEST(StorePrice, IsScaledInItsOwnCulture) {
    const struct {
        std::string_view currency, text;
        int32_t price;
        std::string_view expected;
    } cases[] = {{"USD", "US$4.99", 30, "US$9.98"}, {"USD", "$1,000.50", 30, "$2,001.00"},
                 {"EUR", "30,00 €", 30, "60,00"},   {"CNY", "¥30", 30, "¥60.00"},
                 {"USD", "free", 30, "0.00"},       {"USD", "$5", 0, "$0.00"}};
    // The store's text is scaled by 60 / price: with a price of 30, US$4.99 doubles to US$9.98,
    // and the euro text keeps its decimal comma. A text without a number or a price of 0 gives
    // zero instead of a failed division.
    for (const auto& one : cases)
        EXPECT_EQ(ScaleStorePrice(one.text, one.price, 60, *CultureInfo::FindByCurrency(one.currency)), one.expected);
}

} // namespace client
