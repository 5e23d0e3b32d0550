// The draw shop by touch: draws, refusals, and the rewards for many draws.
#include "client/features/adventure/pointsrace/PointsRaceController.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/shop/drawshop/ShopDrawController.h"
#include "client/features/shop/drawshop/views/ShopDrawView.h"
#include "client/support/GameTest.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Element.h"
#include "protocol/Types.h"

namespace client {

class ShopDrawFrontFxView;

namespace {

struct DrawShopTest : AdvancedTest {
    DrawShopTest() { ShopDrawView::Show(protocol::ShopDrawType::RaceRoyalShopDrawType); }

    static int32_t Feathers() { return TokenController::Instance().GetToken(config::Token::CompeteCoin); }
    static int32_t Counted() { return PointsRaceController::Instance().Model().TotalDrawTimes; }
    void WaitForResult() {
        ASSERT_TRUE(game.RunUntil([&] { return game.Find("DrawPopupView/yesBtn") != nullptr; }));
        game.Run(1);
    }
};

TEST_F(DrawShopTest, EveryPaidDrawIsShownAndRefusedOnesCostNothing) {
    const int32_t feathers = Feathers();
    game.RefuseNext("RacingShopDraw");
    game.Tap("drawOnce");
    EXPECT_EQ(Feathers(), feathers);

    for (int tap = 0; tap < 2; tap++) game.Find("drawMultiTime")->FireClick();
    game.Settle();
    game.PressBack(); // waits for the result
    WaitForResult();
    EXPECT_EQ(game.RequestCount("RacingShopDraw"), 2);
    EXPECT_EQ(Feathers(), feathers - 50);
    EXPECT_EQ(Counted(), 5);
    EXPECT_FALSE(ShopDrawController::Instance().RewardList().empty());
    game.PressBack();
    EXPECT_TRUE(game.IsOpen("DrawPopupView"));

    game.RefuseNext("SyncQuest");
    game.Tap("drawAgain");
    WaitForResult();
    EXPECT_EQ(Counted(), 10);

    game.Find("drawAgain")->FireClick();
    game.Command("cut");
    game.Run(5);
    WaitForResult();
    EXPECT_EQ(Counted(), 15);
    game.Tap("yesBtn");
    EXPECT_TRUE(game.IsOpen("ShopDrawView"));
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(DrawShopTest, ADrawWhoseEffectsAreClosedShowsItsResultAtOnceAndOnce) {
    game.Find("drawOnce")->FireClick();
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("ShopDrawFrontFxView"); }));
    UIManager::Instance().Close<ShopDrawFrontFxView>();
    game.Run(0.1);
    ASSERT_TRUE(game.IsOpen("DrawPopupView"));
    game.Find("DrawPopupView/yesBtn")->FireClick();
    game.Run(3);
    EXPECT_FALSE(game.IsOpen("DrawPopupView"));
    EXPECT_TRUE(game.IsOpen("ShopDrawView"));
}

TEST_F(DrawShopTest, RewardsForManyDrawsAreClaimedBeforeFurtherDraws) {
    ShopDrawController& draws = ShopDrawController::Instance();
    for (int i = 0; i < 12; i++) {
        draws.DrawReward(5);
        game.Settle();
    }
    WaitForResult();
    game.Tap("yesBtn");
    EXPECT_EQ(Counted(), 60);
    const int32_t feathers = Feathers();
    game.Tap("drawOnce");
    EXPECT_EQ(Feathers(), feathers);

    EXPECT_TRUE(draws.CurrentShop()->HasAccDrawCanReward());
    game.RefuseNext("ReqGetDrawJackpotReward");
    for (const int32_t step : {0, 0, 1, 2}) {
        draws.RequestGetDrawJackpotReward(step, {});
        game.Settle();
    }
    EXPECT_EQ(Counted(), 0);
    EXPECT_FALSE(draws.CurrentShop()->HasAccDrawCanReward());
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

} // namespace
} // namespace client
