// The points race through its screens: a run and its place in the group, the coins of an evening, and the end of a
// round with a promotion and with a demotion.
#include "client/runs/RunTest.h"

#include "client/features/adventure/pointsrace/PointsRaceController.h"
#include "client/features/adventure/pointsrace/PointsRaceModel.h"
#include "client/features/adventure/pointsrace/views/RaceRoyalMainView.h"
#include "client/features/hall/home/views/HallView.h"
#include "client/features/heroes/roster/views/HeroInfoOverviewMainView.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/social/profile/views/PlayerInfoView.h"
#include "config/RaceRewards.h"
#include "config/records/RacingTrophyGroupsDefine.h"
#include "framework/time/TimeUtility.h"
#include "platform/time/TimeScale.h"
#include "platform/ui/Controller.h"
#include "platform/ui/List.h"
#include "platform/ui/ScrollPane.h"
#include "protocol/Types.h"

namespace client {
namespace {

constexpr int64_t Day = 86400;

class PointsRaceTest : public RunTest {
protected:
    PointsRaceTest() : RunTest(TestAccount::Advanced) {}

    // The server's clock starts on a Wednesday, in a round that ends on Thursday.
    void Open(std::string_view command = {}, int64_t later = 0) {
        if (!command.empty()) game.Command(command);
        if (later != 0) game.PassServerTime(later);
        game.LogInAgain();
        game.ReturnToHall();
        RaceRoyalMainView::Show();
        game.Settle();
    }
    void CloseErrors() {
        game.BackOutUntil([&] { return !game.IsOpen("MessageBoxView"); });
    }
    void TapThroughShow() {
        ASSERT_TRUE(game.IsOpen("SeasonClearShowView"));
        for (int taps = 0; taps < 2; taps++) {
            game.Run(1.5);
            game.Tap("SeasonClearShowView/CloseTab");
        }
        EXPECT_FALSE(game.IsOpen("SeasonClearShowView"));
    }

private:
    const UnhurtPlayers unhurt_; // a run without a score isn't ranked
};

TEST(PointsRace, IsSettledBetweenItsEndAndTheNextRound) {
    const int64_t now = TimeUtility::GetGameTime();
    int64_t remaining = 0;
    const auto race = Make<PointsRaceModel>();
    race->BeginTimestamp = now - 100;
    race->SettleTimestamp = now + 50;
    race->EndTimestamp = now + 80;
    EXPECT_EQ(race->GetCurrentRaceStageAndRemainTime(remaining), RaceStage::OnGoing);
    EXPECT_NEAR(static_cast<double>(remaining), 50, 1);
    race->SettleTimestamp = now - 10;
    EXPECT_EQ(race->GetCurrentRaceStageAndRemainTime(remaining), RaceStage::Clearing);
    EXPECT_NEAR(static_cast<double>(remaining), 80, 1);
}

TEST_F(PointsRaceTest, ARoundPaysCoinsAndThenTrophies) {
    Open("race $player 4800", Day);
    // Thursday, 6:13: Wednesday's coins wait, and the race goes on.
    game.Tap("BtnDailyReward");
    ASSERT_TRUE(game.IsOpen("DailyClearMainView"));
    const int32_t coins = TokenController::Instance().GetToken(config::Token::CompeteCoin);
    game.RefuseNext("ReqGetCompetitionDailyReward");
    game.Tap("BtnReceive");
    CloseErrors();
    EXPECT_TRUE(PointsRaceController::Instance().HasDailyBonusAward());
    const int32_t promised = PointsRaceController::Instance().GetDailyRewardNum();
    EXPECT_GT(promised, 0);
    game.Tap("BtnReceive");
    EXPECT_EQ(TokenController::Instance().GetToken(config::Token::CompeteCoin), coins + promised);
    game.BackOutUntil([&] { return !game.IsOpen("GeneralRewardView"); });
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(PointsRaceTest, TheEndOfARoundPromotesAndDemotes) {
    struct Case {
        std::string_view command;
        config::GroupType after;
        int page;
    };
    // The first place wins, the last one loses.
    for (const auto& [command, after, page] : {Case{"race $player 9999 199", config::GroupType::Bronze, 1},
                                               Case{"race $player 1 201", config::GroupType::Nova, 2}}) {
        Open(command, 2 * Day);
        ASSERT_TRUE(game.IsOpen("SeasonClearMainView"));
        game.RefuseNext("ReqGetCompetitionReward");
        game.Tap("BtnYes");
        CloseErrors();
        EXPECT_TRUE(PointsRaceController::Instance().HasSeasonClearingAward());
        game.Tap("BtnYes"); // leaves
        EXPECT_FALSE(game.IsOpen("SeasonClearMainView"));
        Open();
        game.Tap("BtnYes");
        EXPECT_EQ(game.Find("SeasonClearShowView")->AsComponent()->GetController("CtrlRankType")->SelectedIndex(),
                  page);
        EXPECT_EQ(PointsRaceController::Instance().Model().CurGroupType(), after);
        TapThroughShow();
        EXPECT_EQ(game.HoldingsDifferences(), "");
        game.PassServerTime(5 * Day); // the next Wednesday
    }
}

TEST_F(PointsRaceTest, ARunIsRankedAndARefusedScoreIsSentAgain) {
    Open();
    game.Tap("BtnPrepareEntry");
    game.Tap("ListCardItems/0/BtnIncrease");
    EXPECT_EQ(PointsRaceController::Instance().Model().GetCurrentAllChallengePPSum(), 1);
    game.RefuseNext("SetCompetitionChallengeLevel");
    game.Tap("BtnGo");
    CloseErrors();
    EXPECT_FALSE(game.IsInBattle());
    game.Tap("BtnGo");
    ASSERT_TRUE(game.RunUntil([&] { return game.IsInBattle(); }));
    game.RefuseNext("UpdateGroupScore");
    ASSERT_NO_FATAL_FAILURE(PlayToEnd());
    game.ReturnToHall();
    EXPECT_EQ(game.RequestCount("UpdateGroupScore"), 2);
    EXPECT_TRUE(PointsRaceController::Instance().IsInRank());
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(PointsRaceTest, ARefusedScoreOutlivesTheProgramButNotItsRound) {
    for (const int64_t later : {6 * Day, int64_t{0}}) {
        Open();
        game.Tap("BtnPrepareEntry");
        game.Tap("BtnGo");
        ASSERT_TRUE(game.RunUntil([&] { return game.IsInBattle(); }));
        game.Command("refuse UpdateGroupScore ServerError");
        ASSERT_NO_FATAL_FAILURE(PlayToScore());
        game.Command("refuse UpdateGroupScore Success");
        Open({}, later);
        EXPECT_EQ(PointsRaceController::Instance().Model().CurGroupTopScore() > 0, later == 0);
    }
}

// It would cost trophies.
TEST_F(PointsRaceTest, ARunThatPassedNoRoomIsNotRanked) {
    Open();
    game.Tap("BtnPrepareEntry");
    game.Tap("BtnGo");
    ASSERT_TRUE(game.RunUntil([&] { return game.IsInBattle(); }));
    const auto& own = battle::RGDataManager::Instance().MyOwnPlayer()->Inventory;
    runs.Play([&] { return own.GetToken(config::Token::ScoreWithExtra) > 0; });
    EXPECT_EQ(BreakPoints().PassedFloorIndex(), -1);
    InputDispacher::Quit();
    ASSERT_NO_FATAL_FAILURE(PlayToEnd());
    game.ReturnToHall();
    EXPECT_EQ(game.RequestCount("UpdateGroupScore"), 0);
}

TEST_F(PointsRaceTest, AScoreWaitsUntilItsRunIsSettled) {
    Open();
    game.Tap("BtnPrepareEntry");
    game.Tap("BtnGo");
    ASSERT_TRUE(game.RunUntil([&] { return game.IsInBattle(); }));
    PlayToFight(1);
    game.Command("refuse RaiseFightEvent ServerError");
    InputDispacher::Quit();
    runs.Play([this] { return IsAsking(); });
    Answer(false);
    ASSERT_TRUE(game.RunUntil([&] { return game.IsInHall(); }));
    game.ReturnToHall();
    game.Command("refuse RaiseFightEvent Success");
    Open();
    EXPECT_GT(PointsRaceController::Instance().Model().CurGroupTopScore(), 0);
}

TEST_F(PointsRaceTest, AKeptScoreOutlivesALoginWithoutTheRacesData) {
    Open();
    game.Tap("BtnPrepareEntry");
    game.Tap("BtnGo");
    ASSERT_TRUE(game.RunUntil([&] { return game.IsInBattle(); }));
    game.Command("refuse UpdateGroupScore ServerError");
    ASSERT_NO_FATAL_FAILURE(PlayToScore());
    const std::string_view requests[] = {"UpdateGroupScore", "InitGameCompetitionData", "ReqGroupCompetitionInfo"};
    for (const std::string_view request : requests) game.Command(Format("refuse {0} ServerError", request));
    game.LogInAgain();
    game.ReturnToHall();
    for (const std::string_view request : requests) game.Command(Format("refuse {0} Success", request));
    Open();
    EXPECT_TRUE(PointsRaceController::Instance().IsInRank());
}

TEST_F(PointsRaceTest, ARunThatOvertakesOthersShowsTheClimb) {
    Open();
    game.Tap("BtnPrepareEntry");
    game.Tap("BtnGo");
    ASSERT_TRUE(game.RunUntil([&] { return game.IsInBattle(); }));
    ASSERT_NO_FATAL_FAILURE(PlayToScore());
    ASSERT_TRUE(game.BackOutUntil([&] { return game.IsOpen("RankingChangeView") || !IsInBattleBalanceStage(); }));
    ASSERT_TRUE(game.IsOpen("RankingChangeView"));
    platform::TimeScale::SetPaused("test", true); // the show goes on
    game.Run(6);
    platform::TimeScale::SetPaused("test", false);
    EXPECT_EQ(game.Text("ComPlayerSelf/Ranking"),
              std::to_string(PointsRaceController::Instance().GetRankLvInCurrentGroup()));
    game.Tap("RankingChangeView/BtnClose");
    LeaveScore();
}

TEST_F(PointsRaceTest, AChosenCardChangesTheAttributeBesideIt) {
    Open();
    game.Tap("BtnPrepareEntry");
    const std::string rows[] = {"AttriArmor/TxtAttriValue", "AttriMaxHP/TxtAttriValue", "AttriAttack/TxtAttriValue"};
    for (int card = 0; card < 3; card++) {
        const std::string before = game.Text(rows[card]);
        game.Tap(Format("ListCardItems/{0}/BtnIncrease", card));
        EXPECT_GT(std::stod(game.Text(rows[card])), std::stod(before)) << rows[card];
        game.Tap(Format("ListCardItems/{0}/BtnDecrease", card));
        EXPECT_EQ(game.Text(rows[card]), before);
    }
}

TEST_F(PointsRaceTest, StartLeadsToTheTrophiesOfTheLastRound) {
    constexpr int64_t Hour = 3600;
    const PointsRaceController& race = PointsRaceController::Instance();
    Open("race $player 9999 199");
    game.Tap("BtnPrepareEntry");
    const auto waitFor = [&](RaceStage stage) {
        for (int hours = 0; hours < 80 && race.GetCurrentRaceStage() != stage; hours++) {
            game.PassServerTime(Hour);
            game.Run(2);
        }
    };
    waitFor(RaceStage::None);
    waitFor(RaceStage::OnGoing);
    game.Tap("BattleDeployMainView/BtnGo");
    ASSERT_TRUE(game.IsOpen("SeasonClearMainView"));
    game.Tap("BtnYes");
    TapThroughShow();
    game.BackOutUntil([&] { return !game.IsOpen("DailyClearMainView") && !game.IsOpen("GeneralRewardView"); });
    game.Tap("BtnPrepareEntry");
    game.Tap("BtnGo");
    ASSERT_TRUE(game.RunUntil([&] { return game.IsInBattle(); }));

    game.PassServerTime(60 * Hour); // the round is over, and the next one hasn't begun
    ASSERT_NO_FATAL_FAILURE(PlayToScore());
    EXPECT_TRUE(game.Shows("得分不算数"));
    LeaveScore();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

// With the screen open all the time, and fingers that tap everything twice.
TEST_F(PointsRaceTest, ARoundEndsInFrontOfThePlayer) {
    constexpr int64_t Hour = 3600;
    const PointsRaceController& race = PointsRaceController::Instance();
    const auto tapTwice = [&](std::string_view button) {
        ui::Element& element = *game.Find(button);
        element.FireClick();
        element.FireClick();
        game.Settle();
    };
    Open("race $player 4800");
    EXPECT_FALSE(race.HasDailyBonusAward());
    game.PassServerTime(16 * Hour); // Wednesday, 22:13
    game.Run(5);
    ASSERT_TRUE(race.HasDailyBonusAward());
    game.Command("cut");
    game.Tap("BtnDailyReward");
    const int32_t coins = TokenController::Instance().GetToken(config::Token::CompeteCoin);
    const int32_t promised = race.GetDailyRewardNum();
    tapTwice("BtnReceive");
    EXPECT_EQ(TokenController::Instance().GetToken(config::Token::CompeteCoin), coins + promised);
    game.BackOutUntil([&] { return game.IsOpen("RaceRoyalMainView") && !game.IsOpen("GeneralRewardView"); });

    for (int hours = 0; hours < 30 && !game.IsOpen("SeasonClearMainView"); hours++) {
        game.PassServerTime(Hour);
        game.Run(3);
    }
    ASSERT_TRUE(game.IsOpen("SeasonClearMainView"));
    const int32_t trophies = race.RewardedTrophyNum();
    tapTwice("BtnYes");
    EXPECT_GT(race.RewardedTrophyNum(), trophies);
    TapThroughShow();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(PointsRaceTest, RefusedRecordsAreNotAskedForEndlessly) {
    game.RefuseNext("ReqGroupData");
    Open("race $player 4800");
    game.PressBack();
    RaceRoyalMainView::Show(); // asks for the group again
    game.Settle();
    EXPECT_GT(PointsRaceController::Instance().GetRankLvInCurrentGroup(), 0);

    game.Command("refuse ReqPlayerRewardRecord ServerError");
    game.PassServerTime(16 * 3600); // the coins are due
    const int asked = game.RequestCount("ReqPlayerRewardRecord");
    game.Run(90);
    EXPECT_LE(game.RequestCount("ReqPlayerRewardRecord") - asked, 16);
    game.Command("refuse ReqPlayerRewardRecord Success");
    game.PressBack();
    RaceRoyalMainView::Show();
    game.Settle();
    EXPECT_TRUE(PointsRaceController::Instance().HasDailyBonusAward());
}

TEST_F(PointsRaceTest, ALineUpStandsBesideItsOwner) {
    const int64_t other = std::stoll(game.Command("account neighbour advanced"));
    game.Command(Format("race {0} 7777", other));
    game.Command("race $player 3000");
    PlayerInfoView::ShowBattleDeployInfo(game.PlayerID());
    PlayerInfoView::ShowBattleDeployInfo(other);
    game.Settle();
    EXPECT_EQ(game.Text("DeployInfo/TxtHighestScore"), "7777");
    const auto place = [&] { return game.Find("BtnDeployTab")->GetMiddlePos(); };
    const Vector2 first = place();
    game.Tap("BtnPlayerInfoTab");
    EXPECT_EQ(place(), first) << "the next of several quick taps would close the window";
    game.Tap("BtnDeployTab");
    game.Tap("DefaultFightSlot");
    game.Tap("HeroInfoOverviewMainView/WeaponCom");
    EXPECT_TRUE(game.IsOpen("GeneralSkillStonePopupView"));
    game.ReturnToHall();

    HeroInfoOverviewMainView::Show(FightSlot::None, 1); // the player's own
    game.Tap("HeroInfoOverviewMainView/WeaponCom");
    EXPECT_TRUE(game.IsOpen("GeneralSkillStonePopupView"));
    game.ReturnToHall();

    // One who hasn't scored yet has a profile, too.
    PlayerInfoView::ShowBattleDeployInfo(std::stoll(game.Command("account newcomer advanced")));
    game.Settle();
    ASSERT_TRUE(game.Find("DeployInfo/TxtHighestScore"));
    game.Tap("BtnPlayerInfoTab");
    EXPECT_TRUE(game.Find("PlayerInfo/PlayerID"));
    game.ReturnToHall();

    game.RefuseNext("GetRaceDeployInfo");
    PlayerInfoView::ShowBattleDeployInfo(game.PlayerID());
    game.Settle();
    CloseErrors();
    EXPECT_FALSE(game.Find("DeployInfo/TxtHighestScore"));
}

TEST_F(PointsRaceTest, RanksAndSlotsOutOfRangeAreTamed) {
    PointsRaceModel& race = PointsRaceController::Instance().Model();
    const protocol::GroupRank rank{.Type = protocol::GroupRankType{99}, .Class = protocol::GroupRankClass{-3}};
    race.InitWithRsp({.Reward = protocol::GroupReward{.GroupRank = rank, .StageRewardRank = 1},
                      .HeroTeam = {{-1, 2}, {0, 1}, {1, 2}, {7, 2}}});
    EXPECT_EQ(race.HeroFightConfigDic.size(), 2u);
    ASSERT_TRUE(race.GroupAward);
    EXPECT_EQ(race.GroupAward->Type, config::GroupType::Master);
    EXPECT_EQ(race.GroupAward->Class, config::GroupClass::Primary);
}

TEST_F(PointsRaceTest, OnlyANewerRoundIsTakenFromThePush) {
    const PointsRaceController& race = PointsRaceController::Instance();
    const int64_t now = TimeUtility::GetGameTime();
    const auto push = [&](int32_t round, int64_t end) {
        game.Command(Format("push $player UpdateCompetitionData {{\"round\": {0}, \"stage_time\": [{1}, {2}, {3}]}}",
                            round, now - 100, now - 50, end));
        game.Settle();
    };
    push(race.Model().Round, now + 500);
    EXPECT_EQ(race.GetCurrentRaceStage(), RaceStage::OnGoing);
    push(race.Model().Round + 1, now + 500);
    EXPECT_EQ(race.Model().SettleTimestamp, now - 50);
}

TEST_F(PointsRaceTest, TheEndOfTheSettlementIsShownToThoseWithoutAPlaceToo) {
    const PointsRaceController& race = PointsRaceController::Instance();
    Open("", race.Model().SettleTimestamp - TimeUtility::GetGameTime() + 1);
    ASSERT_FALSE(race.IsInRank());
    ASSERT_TRUE(game.Find("TxtClearCountDown"));
    game.PassServerTime(race.Model().EndTimestamp - TimeUtility::GetGameTime() + 1);
    EXPECT_FALSE(game.Find("TxtClearCountDown"));
}

// The screen may ask for the group that the player leaves in that moment.
// The player's row is scrolled into view only if it doesn't fit on the page.
TEST_F(PointsRaceTest, TheRankingOpensAtTheFirstPlace) {
    Open("race $player 600");
    EXPECT_EQ(PointsRaceController::Instance().GetRankLvInCurrentGroup(), 2);
    EXPECT_EQ(game.Find("ListRankItems")->As<ui::List>()->ScrollPane()->PosY(), 0);
}

TEST_F(PointsRaceTest, TheGroupOfANewRoundIsShown) {
    PointsRaceController& race = PointsRaceController::Instance();
    Open("race $player 4800");
    race.Model().Round--;
    race.Model().CurGroupID = 1;
    race.RequestGroupCompetitionInfo();
    race.RequestGroupData();
    game.Settle();
    EXPECT_GT(race.GetRankLvInCurrentGroup(), 0);
}

TEST_F(PointsRaceTest, ARefusedScoreDoesntHoldUpThoseOfTheNextRound) {
    PointsRaceController& race = PointsRaceController::Instance();
    for (const int32_t score : {9000, 5000}) {
        const int sent = game.RequestCount("UpdateGroupScore");
        race.RequestUpdateGroupScore(score); // refused: there was no run
        game.Settle();
        EXPECT_EQ(game.RequestCount("UpdateGroupScore"), sent + 1) << score;
        race.Model().Round++;
    }
}

TEST_F(PointsRaceTest, AnUnsentScoreEndsWithItsRound) {
    PointsRaceController& race = PointsRaceController::Instance();
    race.Model().Round--;
    race.RequestUpdateGroupScore(9000); // refused
    game.Settle();
    const int sent = game.RequestCount("UpdateGroupScore");
    race.RequestGroupCompetitionInfo(); // brings the next round
    game.Settle();
    EXPECT_EQ(game.RequestCount("UpdateGroupScore"), sent);
}

TEST_F(PointsRaceTest, HeroesChangePlaces) {
    PointsRaceController& race = PointsRaceController::Instance();
    const auto& slots = race.Model().HeroFightConfigDic;
    const int32_t fighter = slots.GetOr(FightSlot::Default);
    const int32_t other = fighter == 1 ? 2 : 1;
    race.SetFightSlotHero(FightSlot::Boss, fighter); // the fighter's slot can't become empty
    EXPECT_EQ(slots.GetOr(FightSlot::Boss), 0);
    race.SetFightSlotHero(FightSlot::Boss, other);
    race.SetFightSlotHero(FightSlot::Boss, fighter);
    EXPECT_EQ(slots.GetOr(FightSlot::Default), other);
    EXPECT_EQ(slots.GetOr(FightSlot::Boss), fighter);
    race.SetFightSlotHero(FightSlot::Backup, fighter);
    EXPECT_EQ(slots.GetOr(FightSlot::Boss), 0);
    game.Settle();
    game.RefuseNext("UpdateGroupHeroTeam");
    race.SetFightSlotHero(FightSlot::Boss, fighter);
    game.Settle();
    game.PassServerTime(0); // a heartbeat
    EXPECT_EQ(game.HoldingsDifferences(), "");
    EXPECT_EQ(PointsRaceController::Instance().Model().HeroFightConfigDic.GetOr(FightSlot::Boss), fighter);
}

TEST(RaceRewardsTest, PlacesLieOnAStraightLine) {
    config::RacingTrophyGroupsDefine group;
    group.RankingListNumberLimit = 50;
    group.FirstGetTrophyValue = 1;
    group.LastGetTrophyValue = 0.2f;
    group.GetTrophyOtherValue2 = 50;
    for (const auto& [place, trophies] : {std::pair(1, 50), {25, 30}, {50, 10}, {0, 0}, {51, 0}})
        EXPECT_EQ(config::RaceRewards::Trophies(group, place, 50), trophies) << place;
    group.GetTrophyOtherValue2 = 0;
    EXPECT_EQ(config::RaceRewards::Trophies(group, 1, 50), 0);
}

} // namespace
} // namespace client
