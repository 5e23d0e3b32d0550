/*
 * Covers the beat concert from its entry in the hall to its end: acts are started and played,
 * quests and exchanges are claimed, and the song and the beat are measured against the chart and
 * the tempo. The fixture starts the festival anew for each test, and the tests then move the
 * server's time or end the festival by command. Pages are driven by taps, while tokens, regions
 * and quest marks are read from the controllers behind them.
 */
#include "battle/shell/GameCoreFacade.h"
#include "client/activities/ActivityList.h"
#include "client/features/daily/activities/concert/BeatActivityController.h"
#include "client/features/daily/activities/concert/BeatActivityMainView.h"
#include "client/features/daily/activities/concert/BeatActivityTransitionController.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/services/AudioManager.h"
#include "client/support/GameTest.h"
#include "client/support/HeadlessRuns.h"
#include "config/records/BeatActivityDefine.h"
#include "framework/time/TimeUtility.h"

namespace client {
namespace {

using config::Token;

class ConcertTest : public GameTest {
protected:
    // Has to match the number that the festival commands of this file spell out.
    static constexpr int32_t Schedule = 2;

    ConcertTest() : GameTest(TestAccount::Advanced) { game.Command("festival 2 1000000"); }

    // Looks the concert up at each call instead of keeping a reference. It must exist, as the
    // result is dereferenced unchecked.
    static BeatActivityData& Concert() {
        return *BeatActivityController::Instance().GetBeatActivityByScheduleID(Schedule);
    }
    int32_t Sleepers() { return TokenController::Instance().GetToken(Token::BeatActivityEnergy); }
    void CloseRewards() {
        // Closing one reward window can bring up another, so this goes on until none is left.
        while (game.IsOpen("GeneralRewardView")) {
            game.PressBack();
            game.Run(1);
        }
    }
};

TEST_F(ConcertTest, APlayedActLeadsBackToTheConcertAndItsQuests) {
    OpenActivityFromHall(game, "摇篮曲音乐会");
    const int32_t before = Sleepers();
    // A refused start must neither lead into a battle nor cost a sleeper.
    game.RefuseNext("StartFight");
    game.Tap("BtnGoBeat");
    EXPECT_FALSE(game.IsInBattle());
    game.ReturnToHall();
    EXPECT_EQ(Sleepers(), before);

    HeadlessRuns runs([&] { game.Run(1.0 / 30); });
    BeatActivityMainView::Show(Schedule);
    game.Tap("BtnGoBeat");
    ASSERT_TRUE(game.IsInBattle());
    runs.Play();
    ASSERT_TRUE(game.BackOutUntil([&] { return game.IsOpen("BeatActivityMainView"); }));
    // One act costs one sleeper.
    EXPECT_EQ(Sleepers(), before - 1);
    game.Run(1); // until the screen is uncovered

    // Adds up both tokens, so the check holds whichever of them the quest pays.
    const auto rewards = [&] { return TokenController::Instance().GetToken(Token{94}) + Sleepers(); };
    const int32_t unrewarded = rewards();
    const char* tip = game.Find("ComBeatQuest2") ? "ComBeatQuest2" : "ComBeatQuest1"; // the first is for a good rating
    // A tap on the reward inside the tip only shows what it is; the tap on the tip itself claims
    // it.
    game.Tap(Format("{0}/ComReward", tip));
    EXPECT_TRUE(game.IsOpen("GoodsPopupView"));
    game.PressBack();
    game.Run(1);
    game.Tap(tip);
    ASSERT_TRUE(game.IsOpen("GeneralRewardView"));
    CloseRewards();
    EXPECT_GT(rewards(), unrewarded);

    game.Command("quest $player 862 Completed");
    game.Tap("ComLobby");
    game.Tap("BtnDailyQuest");
    game.Tap("Listquest/1/ListQuest/0");
    ASSERT_TRUE(game.IsOpen("GeneralRewardView"));
    CloseRewards();
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(ConcertTest, TheSongWaitsForTheChartAfterALongFrame) {
    BeatActivityMainView::Show(Schedule);
    game.Tap("BtnGoBeat");
    const auto& chart = battle::GameCoreFacade::Racing;
    // Waits until the chart is three seconds in, so song and chart are both under way when they
    // are compared.
    ASSERT_TRUE(game.RunUntil([&] { return game.IsInBattle() && chart.GetBeatTimer() > 3; }));
    SoundChannel& song = AudioManager::Instance().CurBgChannel();
    EXPECT_NEAR(song.Position(), chart.GetBeatTimer().ToFloat(), 0.05);
    // Puts the song 0.7 ahead of the chart. Left alone it would still be that far ahead after the
    // 0.2 seconds, fourteen times the tolerance.
    song.SetPosition(song.Position() + 0.7); // the device played on meanwhile
    game.Run(0.2);
    EXPECT_NEAR(song.Position(), chart.GetBeatTimer().ToFloat(), 0.05);
}

TEST_F(ConcertTest, EachDayOpensAnActAndTheBeatStopsAtALockedOne) {
    int beats = 0;
    const Subscription beat =
        BeatActivityTransitionController::Instance().RegisterTickAction(Schedule, [&] { beats++; });
    BeatActivityMainView::Show(Schedule);
    // Beats that came while the window opened don't count.
    beats = 0;
    game.Run(6);
    // At 120 beats a minute, for example, six seconds give 12, with one more or less depending on
    // where the first falls.
    EXPECT_NEAR(beats, 6 * Concert().BeatModule->BeatDefine.BPM / 60, 1);

    game.Tap("nextBtn");
    // Two locks lie on the second act. First its day has to come; when it has, the reason changes
    // to Condition, as the first act hasn't been played.
    EXPECT_EQ(Concert().BeatModule->BeatRegions()[1].WhyNotEnterable(), BeatRegion::EnterFailReason::Time);
    beats = 0;
    game.Run(3);
    EXPECT_EQ(beats, 0);
    game.Tap("BtnGoBeat");
    EXPECT_FALSE(game.IsInBattle());

    game.PassServerTime(TimeUtility::DaySeconds);
    game.Run(2);
    EXPECT_EQ(Concert().BeatModule->BeatRegions()[1].WhyNotEnterable(), BeatRegion::EnterFailReason::Condition);
    EXPECT_TRUE(game.Shows("先演完第一幕")); // the open window noticed the new day
    // Back at the act that is open the beat starts again.
    game.Tap("previousBtn");
    beats = 0;
    game.Run(3);
    EXPECT_GT(beats, 0);
}

// At any hour of the day, with a short or a long time until the quests refresh.
TEST_F(ConcertTest, ACompletionIsShownAgainAfterTheNextRefresh) {
    BeatActivityController& concerts = BeatActivityController::Instance();
    // Each round ends two seconds into a new day, so from the second one on these are the hours of
    // the day at which the completion is saved.
    for (const int32_t hours : {0, 5, 11, 17}) {
        game.PassServerTime(hours * 3600);
        // A quest of its own for each round, from 5000 to 5017, so no mark from an earlier round
        // can be found.
        const int32_t quest = 5000 + hours;
        EXPECT_FALSE(concerts.IsQuestPlayedTransition(Schedule, quest));
        concerts.SaveBeatActivityPlayedCompleteTransitionQuestID(Schedule, *Concert().DailyQuestModule, quest);
        // Goes to one minute before the day ends, where the mark must still hold; the 62 seconds
        // after that cross into the next day.
        game.PassServerTime(TimeUtility::SecondsToNextDay() - 60);
        EXPECT_TRUE(concerts.IsQuestPlayedTransition(Schedule, quest)) << hours;
        game.PassServerTime(62);
        EXPECT_FALSE(concerts.IsQuestPlayedTransition(Schedule, quest)) << hours;
    }
}

TEST_F(ConcertTest, PagesLeadBackAndCloseWithTheConcert) {
    game.Command("give $player Token 94 30");
    BeatActivityMainView::Show(Schedule);
    game.Tap("ComLobby");
    game.Tap("BtnExchangeShop");
    game.Tap("ListExchange/1");
    ASSERT_TRUE(game.IsOpen("GeneralExchangePopup"));
    const int32_t before = FodderController::Instance().GetCount(31);
    game.Tap("GeneralExchangePopup/BtnMax");
    game.Tap("GeneralExchangePopup/BtnExchange");
    CloseRewards();
    // The greatest number that can be exchanged at once is three here.
    EXPECT_EQ(FodderController::Instance().GetCount(31), before + 3);

    game.Tap("BeatActivityModuleView/ComLobby"); // to the quests, and from there to the exchanges again
    game.Tap("BeatActivityModuleView/ComLobby");
    // Exchanges, quests and exchanges were shown in turn. The first step back leads to the quests
    // and the second closes the view, where a plain history would show the exchanges once more.
    game.PressBack();
    EXPECT_NE(game.Find("BeatActivityModuleView/ListQuest"), nullptr);
    game.PressBack();
    EXPECT_FALSE(game.IsOpen("BeatActivityModuleView"));
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");

    BeatActivityMainView::Show(Schedule);
    game.Tap("ComLobby");
    // A duration of 0 ends the concert, and both the lobby and the main view under it have to
    // close.
    game.Command("festival 2 0");
    game.Run(1);
    EXPECT_FALSE(game.IsOpen("BeatActivityLobbyView"));
    EXPECT_FALSE(game.IsOpen("BeatActivityMainView"));
}

} // namespace
} // namespace client
