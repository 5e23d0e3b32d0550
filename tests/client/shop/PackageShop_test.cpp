// The shop of daily, weekly and monthly packs, and the rewards for days with a purchase.
#include "client/features/activities/ScheduleActivityData.h"
#include "client/features/shop/PackageShopController.h"
#include "client/features/shop/views/PackageShopView.h"
#include "client/support/GameTest.h"
#include "framework/mvc/UIID.h"

namespace client {
namespace {

using PackageShopTest = AdvancedTest;
using Activity = ActivityModuleCumulativeShoppingDays;

constexpr int64_t Day = 86400;

void BuyDailyPack(TestGame& game) {
    PackageShopView::Show();
    game.Tap("PackageShopView/ListCommodity/0");
    game.Tap("GiftPackPopupView/btnPurchase");
    game.Tap("yesBtn");
}

TEST_F(PackageShopTest, EachDayWithAPurchaseCountsOnceAndBringsAReward) {
    BuyDailyPack(game);
    const auto activity = PackageShopController::Instance().ActivityData();
    ASSERT_TRUE(activity);
    EXPECT_EQ(activity->ShoppingDays, 1);
    EXPECT_TRUE(activity->HasCanReward());
    game.RefuseNext("GetCumulativeShoppingReward");
    game.Tap("ListItems/0/ComItem");
    EXPECT_TRUE(activity->HasCanReward());
    game.Tap("ListItems/0/ComItem");
    game.Tap("yesBtn");
    EXPECT_FALSE(activity->HasCanReward());
    const int claims = game.RequestCount("GetCumulativeShoppingReward");
    game.Tap("ListItems/0/ComItem"); // explains it now
    game.ReturnToHall();
    EXPECT_EQ(game.RequestCount("GetCumulativeShoppingReward"), claims);

    game.PassServerTime(Day);
    BuyDailyPack(game);
    EXPECT_EQ(PackageShopController::Instance().ActivityData()->ShoppingDays, 2);
    EXPECT_EQ(game.HoldingsDifferences(), "");
    const auto again = PackageShopController::Instance().ActivityData();
    EXPECT_EQ(again->ShoppingDays, 2);
    EXPECT_EQ(again->StateOf(*again->Defines()[0]), Activity::RewardState::Claimed);
}

TEST_F(PackageShopTest, TheDaysOutliveAChangeOfTheActivitysEnd) {
    BuyDailyPack(game);
    game.Tap("ListItems/0/ComItem");
    game.Tap("yesBtn");
    const int64_t begin = PackageShopController::Instance().ActivityData()->Parent.BeginTimestamp;
    game.Command(Format(R"(push $player AllGlobalActivity {{"data": [{{"id": 5, "beginTimestamp": {0}, )"
                        R"("endTimestamp": {1}}}]}})",
                        begin, begin + 365 * Day));
    game.Settle();
    const auto activity = PackageShopController::Instance().ActivityData();
    EXPECT_EQ(activity->ShoppingDays, 1);
    EXPECT_FALSE(activity->HasCanReward());
}

TEST_F(PackageShopTest, AnOpenWindowSwitchesItsKind) {
    PackageShopView::Show(PackageShopView::PackageShopType::Monthly);
    EXPECT_EQ(game.Text("PackageShopView/ListCommodity/0/limitNum").substr(0, 1).empty(), false);
    game.Tap("ListLabel/0");
    PackageShopView::Show(PackageShopView::PackageShopType::Weekly);
    EXPECT_TRUE(game.Shows("30"));
}

} // namespace
} // namespace client
