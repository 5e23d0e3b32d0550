#include "client/app/Restart.h"
#include "client/features/daily/activities/ActivityCumulativeRewardComponent.h"
#include "client/features/daily/activities/ActivityScheduleController.h"
#include "client/features/daily/activities/catching/CatchMonsterMainWnd.h"
#include "client/features/daily/activities/exchange/ActivityModuleExchange.h"
#include "client/features/daily/activities/local/LocalActivityController.h"
#include "client/features/daily/activities/quests/ActivityModuleQuest.h"
#include "client/features/daily/activities/theme/FestivalActivityMain.h"
#include "client/features/daily/activities/views/ActivityModuleView.h"
#include "client/features/daily/activities/views/FodderCollectionView.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/progress/quests/QuestData.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/features/shop/festivalshop/FestivalShopController.h"
#include "client/support/Client.h"
#include "client/support/GameTest.h"
#include "config/enums/RefreshType.h"
#include "framework/reddot/RPath.h"
#include "framework/time/TimeUtility.h"
#include "platform/ui/Controller.h"
#include "protocol/Push.h"

namespace client {
namespace {

class ExchangesTest : public GameTest {
protected:
    ExchangesTest() : GameTest(TestAccount::Advanced) {}

    template <class Module>
    static Module& ModuleOf(int32_t schedule) {
        return *ActivityScheduleController::Instance()
                    .GetScheduleActivityDataByScheduleID(schedule)
                    ->GetActivityModule<Module>();
    }
    static int32_t Times(size_t index) {
        return ModuleOf<ActivityModuleExchange>(1).ExchangeDatas()[index].ExchangeTimes;
    }
    static int32_t Lanterns() { return FodderController::Instance().GetCount(201); }
    void OpenFestival(int tab) {
        game.ReturnToHall();
        FestivalActivityMain::Show(1);
        game.Tap(Format("ListLabel/{0}", tab));
    }
};

TEST_F(ExchangesTest, OneExchangeStartsTheOthersOver) {
    game.PassServerTime(TimeUtility::DaySeconds);
    const int32_t before = Lanterns();
    OpenFestival(4);
    game.Tap("ExchangeList/0/BtnExchange");
    EXPECT_TRUE(game.IsOpen("GeneralRewardView"));
    EXPECT_EQ(Times(0), 1);
    EXPECT_EQ(Lanterns(), before - 20);

    OpenFestival(4);
    game.RefuseNext("ReqExchange");
    game.Tap("ExchangeList/0/BtnExchange");
    EXPECT_EQ(Times(0), 1);
    OpenFestival(4);
    game.Tap("ExchangeList/2/BtnExchange");
    EXPECT_EQ(Times(0), 0);
    EXPECT_EQ(ModuleOf<ActivityModuleExchange>(1).CumulativeRewards.at(3)->CountValue, 1);
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
    EXPECT_EQ(Times(2), 1);
    EXPECT_EQ(ModuleOf<ActivityModuleExchange>(1).CumulativeRewards.at(3)->CountValue, 1);

    FodderController::Instance().Cost(201, Lanterns(), config::ItemChangeReason::Other);
    OpenFestival(4);
    game.Tap("ExchangeList/0/BtnExchange");
    EXPECT_EQ(Times(0), 0);
    EXPECT_EQ(game.RequestCount("ReqExchange"), 3);
}

TEST_F(ExchangesTest, WhatStartingOverEarnsIsClaimedInTheSameWindow) {
    game.PassServerTime(TimeUtility::DaySeconds);
    const auto& track = *ModuleOf<ActivityModuleExchange>(1).CumulativeRewards.at(3);
    for (int i = 0; i < 3; i++) {
        OpenFestival(4);
        game.Tap("ExchangeList/2/BtnExchange");
    }
    EXPECT_TRUE(track.HasCanReward()); // lights a red dot
    OpenFestival(4);
    game.Tap("ComCumulative/ListItems/0/BtnReward");
    EXPECT_FALSE(track.HasCanReward());
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(ExchangesTest, TheRedDotLeavesOutWhatHasItsBellOff) {
    const auto hasDot = [] { return ModuleOf<ActivityModuleExchange>(1).GetRedDotState(); };
    const auto ring = [&](int row) { game.Tap(Format("ExchangeList/{0}/tips", row)); };
    game.PassServerTime(TimeUtility::DaySeconds);
    FodderController::Instance().Cost(201, Lanterns() - 15, config::ItemChangeReason::Other);
    OpenFestival(4);
    EXPECT_FALSE(hasDot()); // the first one costs 20
    ring(0);
    EXPECT_TRUE(hasDot());
    ring(1);
    ring(2);
    EXPECT_FALSE(hasDot());
    game.LogInAgain();
    EXPECT_FALSE(hasDot());
}

TEST_F(ExchangesTest, AHuntAsksHowManyTimesToExchange) {
    game.Command("give $player Token 97 25");
    CatchMonsterMainWnd::Show();
    game.Tap("BtnExchangeEntry");
    EXPECT_EQ(game.Text("ListExchange/0/SuperValuable/txtValue"), "超值 120%");
    EXPECT_FALSE(game.Find("ListExchange/1/SuperValuable"));
    game.Tap("ListExchange/0"); // costs 30
    ASSERT_TRUE(game.IsOpen("GeneralExchangePopup"));
    game.Tap("GeneralExchangePopup/BtnExchange");
    EXPECT_EQ(game.RequestCount("ReqExchange"), 0);
    game.Tap("ListExchange/1"); // costs 10
    ASSERT_TRUE(game.IsOpen("GeneralExchangePopup"));
    game.Tap("GeneralExchangePopup/BtnMax");
    game.Tap("GeneralExchangePopup/BtnExchange");
    EXPECT_EQ(ModuleOf<ActivityModuleExchange>(3).ExchangeDatas()[1].ExchangeTimes, 2);
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(ExchangesTest, AnActivityThatBeginsAnewCountsWhatIsDoneInItsOpenWindow) {
    FodderCollectionView::Show(4);
    game.Command("festival 4 1000000");
    game.Tap("ListExchangeItem/0/Box");
    game.ReturnToHall();
    game.Command("give $player Token 97 25");
    CatchMonsterMainWnd::Show();
    game.Tap("BtnExchangeEntry");
    game.Tap("ListExchange/1");
    game.Command("festival 3 1000000");
    game.Tap("GeneralExchangePopup/BtnExchange");
    game.ReturnToHall();
    EXPECT_EQ(ModuleOf<ActivityModuleExchange>(4).ExchangeDatas()[0].ExchangeTimes, 1);
    EXPECT_EQ(ModuleOf<ActivityModuleExchange>(3).ExchangeDatas()[1].ExchangeTimes, 1);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(ExchangesTest, ACollectionsQuestButtonHasADotWhileThereAreRewards) {
    const std::vector<int32_t> quests = ModuleOf<ActivityModuleQuest>(4).GetSyncActivityQuestID();
    game.Command(Format("quest $player {0} Completed", quests.front()));
    game.LogInAgain();
    FodderCollectionView::Show(4);
    EXPECT_TRUE(game.Find("FodderCollectionView/DotQuest"));
    game.Tap("BtnQuest");
    game.Tap("QuestList/0/BtnReward");
    game.PressBack();
    game.PressBack();
    ASSERT_TRUE(game.IsOpen("FodderCollectionView"));
    EXPECT_FALSE(game.Find("FodderCollectionView/DotQuest"));
}

TEST_F(ExchangesTest, APageOpensAboveTheWindowsThatCoverItsOwn) {
    FodderCollectionView::Show(4);
    game.Tap("BtnQuest");
    CatchMonsterMainWnd::Show();
    game.Tap("BtnExchangeEntry");
    game.Tap("ListExchange/1");
    EXPECT_TRUE(game.IsOpen("GeneralExchangePopup"));
    game.PressBack();
    game.PressBack();
    game.Tap("BtnQuestEntry");
    EXPECT_TRUE(game.IsOpen("CatchMonsterQuestMainWnd"));
}

TEST_F(ExchangesTest, ALocalActivityExchangesInAWindowOfItsOwn) {
    const Ref<Activity> activity = LocalActivityController::Instance().GetActivity(201);
    const int32_t before = Lanterns();
    ActivityModuleView::Show(*Make<ExchangeModule>(*activity, 1));
    game.Tap("ExchangeList/1/BtnExchange");
    EXPECT_EQ(Lanterns(), before - 15);
    game.LogInAgain();
    EXPECT_EQ(Lanterns(), before - 15);
}

TEST_F(ExchangesTest, ClaimedQuestsCountForTheTrack) {
    for (const int quest : {851, 852, 853}) game.Command(Format("quest $player {0} Completed", quest));
    game.LogInAgain();
    ActivityModuleQuest& quests = ModuleOf<ActivityModuleQuest>(1);
    const auto& track = *quests.CumulativeRewards.begin()->second;
    const int32_t before = track.CountValue; // of earlier days, whose rewards came by mail
    EXPECT_EQ(quests.NextClosestRefreshType(), config::RefreshType::Daily_4);
    OpenFestival(2);
    game.Tap("QuestList/0/BtnReward"); // claims all
    EXPECT_EQ(track.CountValue, before + 3);
    EXPECT_TRUE(track.HasCanReward());
    OpenFestival(2);
    game.Tap("ComCumulative/ListItems/0/BtnReward");
    EXPECT_TRUE(track.Rewarded[0]);

    // A new day brings the quests back, also while they are shown.
    OpenFestival(2);
    const auto isRewarded = [&] {
        return game.Find("QuestList/0")->AsComponent()->GetController("CtrlRewardState")->SelectedIndex() == 1;
    };
    EXPECT_TRUE(isRewarded());
    game.PassServerTime(TimeUtility::DaySeconds);
    game.Run(1);
    EXPECT_FALSE(isRewarded());
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
    EXPECT_EQ(ModuleOf<ActivityModuleQuest>(1).CumulativeRewards.begin()->second->CountValue, before + 3);
}

// Something happens between the first claim and the second.
class TrackTest : public ExchangesTest {
protected:
    TrackTest() {
        for (const int quest : {851, 852, 853}) game.Command(Format("quest $player {0} Completed", quest));
        game.LogInAgain();
        OpenFestival(2);
        game.Tap("QuestList/0/BtnReward");
        game.ReturnToHall();
        track = ModuleOf<ActivityModuleQuest>(1).CumulativeRewards.begin()->second;
        track->CountValue = track->NeedValue[1]; // the server refuses the second claim
    }

    Ref<ActivityCumulativeRewardComponent> track;
};

TEST_F(TrackTest, ANewScheduleDoesntHideWhatWasClaimed) {
    constexpr double UntilClosedWindowsAreDropped = 20;
    game.Run(UntilClosedWindowsAreDropped);
    ActivityScheduleController& schedule = ActivityScheduleController::Instance();
    const ScheduleActivityData& festival = *schedule.GetScheduleActivityDataByScheduleID(1);
    protocol::AllGlobalActivityS2C push;
    push.Data.push_back(
        {.Id = 1, .BeginTimestamp = festival.BeginTimestamp, .EndTimestamp = festival.EndTimestamp + 60});
    track->TryReward(0);
    schedule.OnReceiveAllGlobalActivity(push);
    ASSERT_FALSE(track->ParentModuleBase);
    game.Settle();
    EXPECT_TRUE(game.IsOpen("GeneralRewardView"));
}

TEST_F(TrackTest, ALogoutShowsNothingOnTheLoginScreen) {
    track->TryReward(0);
    while (!track->Rewarded[0]) game.Client().application.Step(0);
    Restart();
    game.Run(0.5);
    EXPECT_FALSE(game.IsOpen("GeneralRewardView"));
}

TEST_F(ExchangesTest, AnAdvertInTheFestivalsShopHasToWaitForTheNextOne) {
    const auto isWaiting = [&] {
        const ui::Component* button = game.Find("ListShop/1/BtnPurchase")->AsComponent();
        return button->GetController("CtrlShowCD")->SelectedIndex() == 1;
    };
    game.Tap("BtnFestivalShop");
    game.Tap("FestivalShopView/ListLabel/1");
    EXPECT_FALSE(isWaiting());
    const int32_t before = Lanterns();
    game.Tap("ListShop/1/BtnPurchase");
    game.Run(6);
    game.Tap("AdvertisingView/BtnClose");
    game.Run(1);
    EXPECT_GT(Lanterns(), before);
    EXPECT_TRUE(isWaiting());
    game.PassServerTime(3600);
    game.Run(1);
    EXPECT_FALSE(isWaiting());
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(ExchangesTest, TheFestivalsShopOpensFromTheHallAndEndsWithIt) {
    const int32_t before = Lanterns();
    game.Tap("BtnFestivalShop");
    game.Tap("FestivalShopView/ListLabel/1");
    game.Tap("ListShop/0/BtnPurchase"); // free
    EXPECT_EQ(Lanterns(), before + 10);
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
    game.Tap("BtnFestivalShop");
    game.Command("festival 1 0");
    game.Run(1);
    EXPECT_FALSE(game.IsOpen("FestivalShopView"));
    EXPECT_FALSE(game.Find("BtnFestivalShop"));
}

// The server may announce a festival before it begins.
TEST_F(ExchangesTest, TheFestivalsShopWaitsForItsFestival) {
    EXPECT_TRUE(RedPointController::Instance().IsActive(RPath::FestivalShop));
    const int64_t now = TimeUtility::GetGameTime();
    game.Command(Format(R"(push $player NewGlobalActivity {{"data": {{"id": 1, "beginTimestamp": "{0}", )"
                        R"("endTimestamp": "{1}"}}}})",
                        now + 3600, now + 7200));
    EXPECT_FALSE(RedPointController::Instance().IsActive(RPath::FestivalShop));
    FestivalShopController::Instance().Eject(ShowEnd());
    game.Run(1);
    EXPECT_FALSE(game.IsOpen("FestivalShopView"));
}

} // namespace
} // namespace client
