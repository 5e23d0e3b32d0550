// Racing and boss rush: runs, sweeps, rewards and the change of day, through the screens.
#include "client/runs/RunTest.h"

#include "battle/config/ConfigData.h"
#include "battle/creatures/CreatureSubSystem.h"
#include "battle/creatures/MonsterCreature.h"
#include "battle/shell/GameSystemManager.h"
#include "client/app/Restart.h"
#include "client/features/adventure/racing/BossRushController.h"
#include "client/features/adventure/racing/RacingController.h"
#include "client/features/adventure/racing/views/ZoneViews.h"
#include "client/features/hall/home/views/HallView.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/session/SessionEvents.h"
#include "client/support/Elements.h"
#include "config/records/LevelDefine.h"
#include "framework/mvc/BaseController.h"
#include "network/NetworkEvents.h"

namespace client {
namespace {

// Adds to RunTest the steps that these tests share: preparing the account, entering a zone from
// the hall and closing the windows that come up in between. It starts with the advanced account.
class RacingTest : public RunTest {
protected:
    RacingTest() : RunTest(TestAccount::Advanced) {}

    // The client only sees changes by sandbox commands after its next login.
    void Prepare(std::initializer_list<std::string_view> commands) {
        // All commands go first and share one login. An empty list is of use too: it just logs in
        // again.
        for (const std::string_view command : commands) game.Command(command);
        game.LogInAgain();
        game.ReturnToHall();
    }
    void Open(std::string_view entry) {
        // Needs the hall to be open, which is why Prepare and the loops below return to it first.
        // The page gets a second to appear before its entry is tapped.
        HallView::Current()->SwitchToPage(HallNavItem::Challenge, false);
        game.Run(1);
        game.Tap(entry);
    }
    void CloseErrors() {
        // Backs out until no message box is left, so it can also be called when none is open.
        game.BackOutUntil([&] { return !game.IsOpen("MessageBoxView"); });
    }
    void CloseRewards() {
        game.BackOutUntil([&] { return !game.IsOpen("GeneralRewardView"); });
    }
    // The computer player may lose against bosses.
    static void BeatMonsters() {
        for (battle::BattleCreature* monster :
             battle::GameSystemManager::Get<battle::CreatureSubSystem>()->MonsterCreatures())
            if (auto* own = dynamic_cast<battle::MonsterCreature*>(monster); own && !own->IsDead()) own->Kill();
    }
};

// Goes through the same steps for a daily task and for a grade: a refused claim opens no reward
// window, and the next tap on the same button has to succeed.
TEST_F(RacingTest, ARefusedRewardStaysClaimable) {
    Prepare({"score $player 2 2500"});
    Open("ComRacing");
    game.RefuseNext("GetRacingDailyReward");
    game.Tap("ProgressInfo/task0");
    EXPECT_FALSE(game.IsOpen("GeneralRewardView"));
    CloseErrors();
    // The task may be marked as awarded only when the server has agreed, or the second tap would
    // do nothing.
    EXPECT_FALSE(RacingController::Instance().IsMinTaskAwarded(0));
    game.Tap("ProgressInfo/task0");
    ASSERT_TRUE(game.IsOpen("GeneralRewardView"));
    CloseRewards();

    game.Tap("BtnMaxRewardEntry");
    game.RefuseNext("GetRacingGradeReward");
    game.Tap("RacingMaxRewardWnd/ListTask/0/BtnAward");
    EXPECT_FALSE(game.IsOpen("GeneralRewardView"));
    CloseErrors();
    game.Tap("RacingMaxRewardWnd/ListTask/0/BtnAward");
    ASSERT_TRUE(game.IsOpen("GeneralRewardView"));
    CloseRewards();
    EXPECT_TRUE(RacingController::Instance().HasRacingGradeAwarded(1));
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

// The server adds half as much; the client shows the server's number.
TEST_F(RacingTest, AWeekendRaisesTheRewardsOfTheDay) {
    // Three days after the Wednesday on which the test server starts it is Saturday. The day has
    // to change before the score is set, so that the score belongs to the weekend.
    game.PassServerTime(3 * 86400);
    Prepare({"score $player 2 1200"});
    Open("ComRacing");
    const int32_t before = TokenController::Instance().GetToken(config::Token::Gold);
    game.Tap("ProgressInfo/task1"); // 400 gold
    CloseRewards();
    // The table says 400, and half of it comes on top: 400 + 200 = 600.
    EXPECT_EQ(TokenController::Instance().GetToken(config::Token::Gold), before + 600);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(RacingTest, TheFirstSweepOfADayIsFree) {
    struct Mode {
        config::PlayMode mode;
        std::string_view entry;
    };
    Prepare({"pass $player 101 111", "score $player 2 800", "score $player 3 700"});
    for (const auto& [mode, entry] :
         {Mode{config::PlayMode::Racing, "ComRacing"}, {config::PlayMode::BossRush, "ComBossRush"}}) {
        // Both modes are reached through their common base, so the same steps check racing and
        // boss rush.
        const BaseRacingController& controller = *BaseRacingController::Find(mode);
        ASSERT_EQ(controller.FreeMopUpRemaining(), 1);
        Open(entry);
        const int32_t energy = TokenController::Instance().GetToken(config::Token::Energy);
        // The first round uses the free sweep, the second one pays 8 energy. Each begins with a
        // refusal, which must cost neither.
        for (const bool isFree : {true, false}) {
            game.RefuseNext("RacingMopUp");
            game.Tap("BtnMopup");
            game.Tap("MopUpView/BtnMopUp");
            CloseErrors();
            // The bool stands for the number: after a refusal one free sweep is left in the first
            // round and none in the second.
            EXPECT_EQ(controller.FreeMopUpRemaining(), isFree);
            game.Tap("BtnMopup");
            game.Tap("MopUpView/BtnMopUp");
            EXPECT_TRUE(game.IsOpen("GeneralRewardView"));
            CloseRewards();
            EXPECT_EQ(controller.FreeMopUpRemaining(), 0);
            EXPECT_EQ(TokenController::Instance().GetToken(config::Token::Energy), isFree ? energy : energy - 8);
        }
        game.ReturnToHall();
    }
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(RacingTest, AllTheEnergyIsSweptAtOnceButNotAgainstANewDaysFreeSweep) {
    Prepare({"pass $player 101", "score $player 2 800", "give $player Token 11 400"});
    Open("ComRacing");
    game.Tap("ProgressInfo/task0"); // or it is handed over with the new day, in a window of its own
    CloseRewards();
    // Opens the sweep window and raises the number as far as it goes. The button for that is
    // disabled when there is nothing to raise, so it is asked first.
    const auto sweep = [&] {
        game.Tap("BtnMopup");
        if (game.Find("MopUpView/BtnMax")->IsEnabled()) game.Tap("MopUpView/BtnMax");
    };
    sweep();
    game.Tap("MopUpView/BtnMopUp");
    CloseRewards();
    // The free sweep is used up by now, so this chooses as many as the energy allows and leaves
    // the window open over the change of day.
    sweep();
    game.PassServerTime(86400);
    game.Settle();
    ASSERT_TRUE(game.IsOpen("MopUpView"));
    // Read after the change of day, so that the comparison covers the sweep alone.
    const int32_t energy = TokenController::Instance().GetToken(config::Token::Energy);
    // The new day brings a free sweep, which counts for a single one. The first tap therefore
    // corrects the number instead of spending energy on all of them, and the second tap sweeps for
    // free.
    game.Tap("MopUpView/BtnMopUp"); // only lowers the number
    game.Tap("MopUpView/BtnMopUp");
    ASSERT_TRUE(game.IsOpen("GeneralRewardView"));
    CloseRewards();
    EXPECT_EQ(TokenController::Instance().GetToken(config::Token::Energy), energy);

    sweep();
    game.Tap("MopUpView/BtnMopUp");
    ASSERT_TRUE(game.IsOpen("GeneralRewardView"));
    CloseRewards();
    // Without a free sweep the largest number is paid in full. More than 20 sweeps at 8 energy
    // must have gone, which is more than 160.
    EXPECT_LT(TokenController::Instance().GetToken(config::Token::Energy), energy - 20 * 8);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(RacingTest, HastyTapsSweepOnce) {
    Prepare({"pass $player 101", "score $player 2 800"});
    Open("ComRacing");
    const int32_t energy = TokenController::Instance().GetToken(config::Token::Energy);
    game.Tap("BtnMopup");
    game.Run(1);
    // The spot is found once, and the touches are sent by hand: the later taps have to land there
    // even if the window has closed under them.
    const auto point = Elements::ReachablePoint(*game.Find("MopUpView/BtnMopUp"));
    ASSERT_TRUE(point);
    // Five taps of 0.06 seconds fall into 0.3 seconds. Had a second one counted, it would have
    // cost energy, as just the first sweep is free.
    for (int taps = 0; taps < 5; taps++) {
        Elements::Touch(TouchPhase::Began, *point);
        game.Run(0.03);
        Elements::Touch(TouchPhase::Ended, *point);
        game.Run(0.03);
    }
    game.Settle();
    CloseRewards();
    EXPECT_EQ(game.RequestCount("RacingMopUp"), 1);
    EXPECT_EQ(TokenController::Instance().GetToken(config::Token::Energy), energy);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(RacingTest, AFreeSweepStaysFreeIfTheDayChangesBeforeItsReply) {
    Prepare({"pass $player 101", "score $player 2 800"});
    // The sweep follows the reply to the choice of the level.
    const auto listener = EventDispatcher::Listen(NetEventDef::OnReceivedMsg, [](protocol::MessageID id) {
        // Announces the new day right after that reply, which is after the client has chosen a
        // free sweep and before the sweep itself is answered.
        if (id == protocol::MessageID::SetBossChallengeLevel) framework::SendViewCmd(UICMD::PassDay);
    });
    RacingController::Instance().RequestMopUp(1, 101, battle::ConfigData().GetLevelByID(101)->Modes.Get(0));
    game.Settle();
    ASSERT_TRUE(game.IsOpen("GeneralRewardView"));
    // The sweep is taken from the new day's free one, so none is left although the day has just
    // begun.
    EXPECT_EQ(RacingController::Instance().FreeMopUpRemaining(), 0);
    CloseRewards();
    RacingController::Instance().BeginDay(); // fetches the free sweeps that are left
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

// The first challenge of level 112 opens at level 28, the next at 33.
TEST_F(RacingTest, AChallengeThatIsNotOpenTellsWhatIsMissing) {
    Prepare({"pass $player 111 112"});
    Open("ComBossRush");
    // Level 112 is the second row of the next page.
    game.Tap("btnNext");
    const auto chosen = [] { return BossRushController::Instance().GetChallengeItemData(112).Level; };
    game.Tap("ListLevelItems/1/BtnAdd");
    EXPECT_EQ(chosen(), 1);
    EXPECT_FALSE(game.Find("ListLevelItems/1/ListBtn/1")) << "it was won without a challenge";
    // The account is past level 28 but not yet at 33, so the choice stays at 1 and the missing
    // level is told.
    game.Tap("ListLevelItems/1/BtnAdd");
    EXPECT_EQ(chosen(), 1);
    EXPECT_TRUE(game.Shows("33"));
    game.Tap("ListLevelItems/1/BtnReduce");
    // Back at 0 the level counts as won again, and the second button of its row returns.
    EXPECT_EQ(chosen(), 0);
    EXPECT_TRUE(game.Find("ListLevelItems/1/ListBtn/1"));
}

TEST_F(RacingTest, ChosenChallengesAndPagesSurviveALogin) {
    Prepare({"pass $player 101 111 112"});
    for (const std::string_view entry : {"ComBossRush", "ComRacing"}) {
        // Both zones get a raised challenge and a turned page before the login, so that a value
        // stored for one can't pass for the other's.
        Open(entry);
        game.Tap("ListLevelItems/0/BtnAdd");
        game.Tap("btnNext");
        game.Run(1);
        game.ReturnToHall();
    }
    Prepare({});
    for (const std::string_view entry : {"ComBossRush", "ComRacing"}) {
        Open(entry);
        // A button back to the previous page shows that the zone opened on its second page. The
        // raised level is then looked up on the first one.
        EXPECT_TRUE(game.Find("btnPrev")) << entry;
        game.Tap("btnPrev");
        // The field with the chosen challenge has a different number in each zone: 0 for racing, 1
        // for boss rush.
        EXPECT_EQ(game.Text("ListLevelItems/0/TxtLevelGrade" + std::string(entry == "ComRacing" ? "0" : "1")), "1");
        game.ReturnToHall();
    }
}

TEST_F(RacingTest, ChallengePointsOfABossRushAddScrews) {
    const auto screws = [] { return TokenController::Instance().GetToken(config::Token::BossRushCoin); };
    const int32_t before = screws();
    Open("ComBossRush");
    // Three taps raise the challenge before the run starts, as the points are what the extra
    // screws are paid for.
    for (int points = 0; points < 3; points++) game.Tap("ListLevelItems/0/BtnAdd");
    game.Tap("ListLevelItems/0/ListBtn/0");
    ASSERT_TRUE(game.RunUntil(IsInBattleStage));
    // Beats the monsters whenever there is a fight. It returns false, so this callback doesn't end
    // the run early.
    runs.Play([] {
        if (IsFighting()) BeatMonsters();
        return false;
    });
    PlayToEnd();
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("BossRushMainView"); }));
    EXPECT_GE(screws(), before + 20) << "at most 10 without them";
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(RacingTest, ARunCountsForTheDayAndForTheRanking) {
    for (const std::string_view entry : {"ComRacing", "ComBossRush"}) {
        const bool isRace = entry == "ComRacing";
        Open(entry);
        // Without the server's consent to the chosen level no battle may begin. The second
        // attempt, with a raised challenge, goes through.
        game.RefuseNext("SetBossChallengeLevel");
        game.Tap("ListLevelItems/0/ListBtn/0");
        CloseErrors();
        ASSERT_FALSE(IsInBattleStage());
        game.Tap("ListLevelItems/0/BtnAdd");
        game.Tap("ListLevelItems/0/ListBtn/0");
        ASSERT_TRUE(game.RunUntil(IsInBattleStage));
        runs.Play([] {
            if (IsFighting()) BeatMonsters();
            // Stops once there is a score and a later floor is being fought on, so that the run
            // has something to count when it is left.
            return BreakPoints().GetScore() > 0 && IsFighting() && Floor() >= 1;
        });
        // The run may be over by itself already, and then there is nothing to quit.
        if (IsInBattleStage()) InputDispacher::Quit();
        PlayToEnd();
        const NamedView view = isRace ? "RacingMainView" : "BossRushMainView";
        ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen(view); }));
        const BaseRacingController& controller =
            *BaseRacingController::Find(isRace ? config::PlayMode::Racing : config::PlayMode::BossRush);
        EXPECT_GT(controller.MaxScore(), 0);
        // The best score of the day has to equal the best of all, and the ranking must show the
        // same number.
        EXPECT_EQ(controller.MaxScoreToday(), controller.MaxScore());

        game.Tap("BtnRankEntry");
        ASSERT_TRUE(game.IsOpen("PublicRankView"));
        EXPECT_TRUE(game.Shows(std::to_string(controller.MaxScore())));
        game.ReturnToHall();
    }
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(RacingTest, ANewDayHandsOverWhatWasEarnedAndBeginsAnew) {
    Prepare({"pass $player 101", "score $player 2 1200", "score $player 3 700"});
    Open("ComRacing");
    game.Tap("BtnMopup");
    game.Tap("MopUpView/BtnMopUp");
    CloseRewards();
    // Left open on purpose: the change of day has to close this window.
    game.Tap("BtnMaxRewardEntry");
    // Meets the request for racing, which fails. Boss rush must still begin its new day, with a
    // score of 0 and a free sweep.
    game.RefuseNext("GetRacingInfo"); // boss rush isn't left out
    game.PassServerTime(86400);
    game.Settle();
    CloseErrors();
    EXPECT_FALSE(game.IsOpen("RacingMaxRewardWnd"));
    EXPECT_EQ(BossRushController::Instance().MaxScoreToday(), 0);
    EXPECT_EQ(BossRushController::Instance().FreeMopUpRemaining(), 1);

    game.PassServerTime(0); // with the next heartbeat, racing is asked for again
    EXPECT_EQ(RacingController::Instance().MaxScoreToday(), 0);
    // 1200 points completed two tasks that nobody claimed. They are handed over once the repeated
    // request has told the client of the new day.
    EXPECT_TRUE(game.IsOpen("GeneralRewardView")); // the two tasks of yesterday
    CloseRewards();
    game.ReturnToHall();
    Open("ComBossRush");
    CloseRewards();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(RacingTest, YesterdaysRewardsCountOnceIfTheInventoryArrivesLate) {
    game.Command("score $player 2 1200");
    game.Settle();
    // The day has to change while nobody is logged in, so the client goes back to the login screen
    // first.
    Restart();
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("LoginView"); }));
    // The announcement may or may not come up; it is waited for briefly and closed, since it would
    // cover the login.
    if (game.RunUntil([&] { return game.IsOpen("AnnouncerView"); }, 1)) game.Tap("AnnouncerView/ButtonClose");
    game.Command("time 86400");
    // The first request for the inventory fails, so yesterday's rewards are there before it. If
    // they were added to an inventory that already contains them, they would count twice.
    game.RefuseNext("InitGameInventoryData");
    game.LogIn();
    game.ReturnToHall();
    Open("ComRacing");
    CloseRewards();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

// The earlier request may bring the state of yesterday.
TEST_F(RacingTest, ANewDayAsksAgainWhileARequestIsInFlight) {
    const int before = game.RequestCount("GetRacingInfo");
    RacingController::Instance().RequestRacingInfo();
    // The new day mustn't rely on the request that is still open. One from the line above, one
    // more for racing and one for boss rush make three.
    RacingController::Instance().BeginDay();
    game.Settle();
    EXPECT_EQ(game.RequestCount("GetRacingInfo"), before + 3); // the last one is for the boss rush
}

TEST_F(RacingTest, EachTaskOwnsAnEqualPartOfTheBar) {
    const BaseRacingController::Tasks tasks{{.Goal = 100}, {.Goal = 200}, {.Goal = 300}};
    // With three tasks each owns a third of the bar, whatever its goal. A score of 250 fills two
    // parts and half of the third: 2.5 / 3 = 0.8333. Scores beyond the last goal stay at 1.
    for (const auto& [score, value] :
         {std::pair(0, 0.0f), {99, 0.33f}, {150, 0.5f}, {250, 0.8333f}, {300, 1.0f}, {400, 1.0f}})
        EXPECT_NEAR(ZoneProgress<RacingZone>::GetProgressValue(tasks, score), value, 0.0001f) << score;
}

TEST_F(RacingTest, GradesArePassedStepByStep) {
    Prepare({"score $player 2 9000"}); // enough for three grades, of which two may be passed today
    const RacingController& racing = RacingController::Instance();
    // The score would do for grade 3, but the day's limit holds at 2.
    EXPECT_EQ(racing.GetMaxRacingGradeIDCanPassToday(), 2);
    EXPECT_TRUE(racing.RacingGradeCanAward(2));
    EXPECT_EQ(racing.CurrentGradeID(), 2);
    game.PassServerTime(86400);
    game.Settle();
    // The limit counts from the grade reached: two more may be passed on the new day, which makes
    // 4.
    EXPECT_EQ(racing.GetMaxRacingGradeIDCanPassToday(), 4);
}

} // namespace
} // namespace client
