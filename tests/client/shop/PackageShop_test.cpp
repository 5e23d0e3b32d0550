// The shop of daily, weekly and monthly packs, and the rewards for days with a purchase.
#include "battle/config/ConfigData.h"
#include "client/features/daily/activities/ScheduleActivityData.h"
#include "client/features/shop/store/PackageShopController.h"
#include "client/features/shop/store/views/PackageShopView.h"
#include "client/support/Elements.h"
#include "client/support/GameTest.h"
#include "client/utility/TimeFormulateHelper.h"
#include "config/records/ShopDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/time/TimeEvents.h"
#include "framework/time/TimeUtility.h"

#include <utility>

namespace client {
namespace {

using PackageShopTest = AdvancedTest;
using Activity = ActivityModuleCumulativeShoppingDays;

constexpr int64_t Day = 86400;

// The caller ends where the last yesBtn tap leaves the game, so the path of the next tap must be
// found from there.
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
    // The refusal hits the claim sent by the next tap. The reward must still be open afterwards,
    // so that the second tap can claim it.
    game.RefuseNext("GetCumulativeShoppingReward");
    game.Tap("ListItems/0/ComItem");
    EXPECT_TRUE(activity->HasCanReward());
    game.Tap("ListItems/0/ComItem");
    game.Tap("yesBtn");
    EXPECT_FALSE(activity->HasCanReward());
    // Counted after the refused and the granted claim, so that the third tap can be shown to send
    // no further request.
    const int claims = game.RequestCount("GetCumulativeShoppingReward");
    game.Tap("ListItems/0/ComItem"); // explains it now
    game.ReturnToHall();
    EXPECT_EQ(game.RequestCount("GetCumulativeShoppingReward"), claims);

    game.PassServerTime(Day);
    BuyDailyPack(game);
    EXPECT_EQ(PackageShopController::Instance().ActivityData()->ShoppingDays, 2);
    EXPECT_EQ(game.HoldingsDifferences(), "");
    // Asked for anew after the comparison of the holdings, instead of trusting the object held
    // since the first day. Two days must be counted, and the reward claimed on day one must still
    // be Claimed.
    const auto again = PackageShopController::Instance().ActivityData();
    EXPECT_EQ(again->ShoppingDays, 2);
    EXPECT_EQ(again->StateOf(*again->Defines()[0]), Activity::RewardState::Claimed);
}

TEST_F(PackageShopTest, TheDaysOutliveAChangeOfTheActivitysEnd) {
    BuyDailyPack(game);
    game.Tap("ListItems/0/ComItem");
    game.Tap("yesBtn");
    // The beginning is sent back unchanged, so the pushed activity differs in its end and not in
    // its start.
    const int64_t begin = PackageShopController::Instance().ActivityData()->Parent.BeginTimestamp;
    // Doubled braces come out of Format as single ones, while {0} and {1} take the two timestamps.
    // The end lies 365 * 86400 seconds after the beginning.
    game.Command(Format(R"(push $player AllGlobalActivity {{"data": [{{"id": 5, "beginTimestamp": {0}, )"
                        R"("endTimestamp": {1}}}]}})",
                        begin, begin + 365 * Day));
    game.Settle();
    const auto activity = PackageShopController::Instance().ActivityData();
    EXPECT_EQ(activity->ShoppingDays, 1);
    EXPECT_FALSE(activity->HasCanReward());
}

// The shop's countdown ends at the moment at which the whole game is refreshed.
TEST_F(PackageShopTest, AfterTheEveningsRefreshItCountsDownToTheMornings) {
    using config::RefreshType;
    // The leading 2 is the number of refresh types behind it, so it must change with them. The
    // list is given Types + 1, the address of the first real entry.
    static constexpr RefreshType Types[] = {RefreshType{2}, RefreshType::Daily_4,
                                            RefreshType::Daily_18}; // their count first
    // This changes the shared configuration, which is why the old list is put back in the last
    // line. An ASSERT in between would return early and leave the change to later tests, whereas
    // EXPECT carries on.
    auto& shop = const_cast<config::ShopDefine&>(*battle::ConfigData().GetShopByID(11));
    const auto before = std::exchange(shop.RefreshType, config::List<RefreshType>(Types + 1));

    // The clock now stands 60 seconds before 18:00, and the 61 seconds passed below carry it one
    // second beyond.
    game.PassServerTime(TimeUtility::SecondsToFixedClock(18) - 60);
    PackageShopView::Show();
    const auto shown = [&] { return game.Text("PackageShopView/TxtRefreshTime"); };
    EXPECT_EQ(shown(), TimeFormulateHelper::TimeFormulate1(TimeUtility::SecondsToFixedClock(18)));
    int refreshes = 0;
    const Subscription evening = EventDispatcher::Listen(EventDef::FixedClock, [&] { refreshes++; });
    game.PassServerTime(61);
    game.Run(2);
    EXPECT_EQ(refreshes, 1);
    // With 18:00 behind it, the countdown must aim at the next day's refresh and not at the next
    // 18:00.
    EXPECT_EQ(shown(), TimeFormulateHelper::TimeFormulate1(TimeUtility::SecondsToNextDay()));
    shop.RefreshType = before;
}

TEST_F(PackageShopTest, ATapOnAPacksPictureOnlyExplainsIt) {
    PackageShopView::Show();
    game.Settle();
    // The tap must add exactly one window to these, and that window must not be the one that sells
    // the pack.
    const size_t views = Elements::OpenViews().size();
    game.Tap("ListCommodity/0/ComPack/ComReward1");
    EXPECT_EQ(Elements::OpenViews().size(), views + 1);
    EXPECT_FALSE(game.IsOpen("GiftPackPopupView"));
}

TEST_F(PackageShopTest, AnOpenWindowSwitchesItsKind) {
    PackageShopView::Show(PackageShopView::PackageShopType::Monthly);
    // The first character is missing only when the text is empty, so this asks for some limit to
    // be shown, whatever it says.
    EXPECT_EQ(game.Text("PackageShopView/ListCommodity/0/limitNum").substr(0, 1).empty(), false);
    game.Tap("ListLabel/0");
    // The window is still open here, so this call has to change its contents and not merely bring
    // it up.
    PackageShopView::Show(PackageShopView::PackageShopType::Weekly);
    EXPECT_TRUE(game.Shows("30"));
}

} // namespace
} // namespace client
