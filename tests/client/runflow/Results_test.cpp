#include "RunFlowTest.h"
#include "client/support/TouchPlayer.h"

#include "base/Files.h"
#include "battle/config/ConfigData.h"
#include "battle/creatures/IPlayerCreatureInfo.h"
#include "battle/levels/IRoomInfo.h"
#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameRisingEvent.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/heroes/roster/HeroController.h"
#include "client/features/heroes/roster/HeroData.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/run/FightSettlement.h"
#include "client/run/FixedPointExtension.h"
#include "client/run/InputDispacher.h"
#include "client/run/RoguelikeRecorder.h"
#include "client/run/SettlementModel.h"
#include "client/support/Elements.h"
#include "client/support/Panes.h"
#include "client/ui/battle/results/AdventureWnd.h"
#include "client/ui/battle/results/BattleResultView.h"
#include "client/ui/battle/results/CatchMonsterPurchaseView.h"
#include "client/ui/battle/results/DefeatAdvice.h"
#include "client/ui/battle/results/RankingChange.h"
#include "client/ui/battle/results/ScoreBalanceView.h"
#include "client/ui/battle/results/ScoreBreakdown.h"
#include "config/Global.h"
#include "config/records/CatchMonsterRegionDefine.h"
#include "config/records/GlobalDefine.h"
#include "config/records/LevelDefine.h"
#include "framework/mvc/UIManager.h"
#include "network/SandboxServer.h"
#include "platform/scene/Camera.h"
#include "platform/screen/Screen.h"
#include "platform/ui/Component.h"
#include "platform/ui/Root.h"

namespace client {
namespace {

using ResultsTest = RunFlowTest;

bool CanContinue() {
    const auto main = Pane<ui::BattleBalance::UI_ScoreBalanceMain>("ScoreBalanceView");
    return main && main->m_BtnContinue->Alpha() > 0;
}

TEST_F(ResultsTest, AWonRunLeadsThroughScoreAndRewardsToTheHall) {
    StartFight(1);
    ASSERT_TRUE(run->PlayUntil([&] { return game.IsOpen("BattleResultView"); }, 600));
    EXPECT_TRUE(game.Find("BattleResultView/txtSuccess"));
    const int stopsBefore = game.RequestCount("StopFight");
    constexpr double Long = 10;
    game.Run(Long);
    battle::GameRisingEvent::RiseRoomTimeout();
    EXPECT_FALSE(game.IsOpen("MessageBoxView")) << "nobody is late for a run that is won";
    EXPECT_TRUE(game.IsOpen("BattleResultView")) << "closed before the player had read it";
    game.PressBack();

    ASSERT_TRUE(game.RunUntil([&] {
        EXPECT_FALSE(CanContinue()) << "the rewards will cover the button";
        return game.IsOpen("LevelRewardView");
    }));
    EXPECT_EQ(game.RequestCount("StopFight"), stopsBefore + 1);
    EXPECT_TRUE(game.Text("ScoreBalanceView/txtFloorNum").ends_with("4/4"));
    EXPECT_TRUE(game.Find("LevelRewardView/ListLevel/0"));
    game.PressBack();
    EXPECT_TRUE(game.IsOpen("LevelRewardView")) << "closed during its entrance";
    game.Run(Long);
    EXPECT_TRUE(game.IsOpen("LevelRewardView")) << "closed before the player had read it";
    game.PressBack();
    EXPECT_FALSE(game.IsOpen("LevelRewardView"));
    game.Run(0.1);
    EXPECT_TRUE(CanContinue());

    game.RefuseNext("SyncQuest"); // the screen is covered by then
    game.PressBack();
    ASSERT_TRUE(game.RunUntil([&] { return game.IsInHall(); }));
    EXPECT_EQ(game.RequestCount("EnsureFight"), 1);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(ResultsTest, AConcertPlayedByTouchEndsWithItsRating) {
    run.emplace(game, ShownRunOptions{.level = 151});
    game.Run(3);
    for (int beat = 0; beat < 200 && !game.IsOpen("BattleResultView"); beat++) {
        const Vector2 drum{beat % 2 == 0 ? 250.0f : 830.0f, 1400};
        TouchWith(0, TouchPhase::Began, drum);
        game.Run(0.1);
        TouchWith(0, TouchPhase::Ended, drum);
        game.Run(0.4);
    }
    TapResult();
    ASSERT_TRUE(Opens("ScoreBalanceView"));
    game.Run(3);
    EXPECT_GT(std::stoi(game.Text("ScoreBalanceView/BeatScore")), 0);
    ASSERT_TRUE(game.BackOutUntil([this] { return game.IsInHall(); }));
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(ResultsTest, AFightGoesOnWithoutTheServerAndIsSettledLater) {
    run.emplace(game, ShownRunOptions{.level = 2, .rooms = {2, 2, 2}});
    ASSERT_TRUE(run->PlayUntil(ShownRun::IsFighting));
    game.Server().Kill();
    const auto isDisturbed = [this] { return game.IsOpen("ConnectTipsView") || game.IsOpen("MessageBoxView"); };
    const auto isOnThirdFloor = [] {
        const auto room = battle::GameCoreFacade::Level.GetCurrentRoomInfo();
        return room && room->Location().mainPathFloorIndex == 2;
    };
    ASSERT_TRUE(run->PlayUntil([&] { return isDisturbed() || isOnThirdFloor(); }));
    EXPECT_FALSE(isDisturbed());

    RogueLikeGame::Instance().RequestQuit(QuitReason::Manual, false);
    ASSERT_TRUE(Opens("MessageBoxView"));
    game.Server().Start();
    game.Tap("MessageBoxView/btnOnlyYes");
    ReturnFromScoreScreen();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(ResultsTest, PracticeEndsWithoutADefeat) {
    const int32_t level = config::Global::Define()->HeroTestLevelID;
    RogueLikeGame::Instance().RequestStartFight({.level = level, .testHero = 1});
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("VirtualJoystickView"); }));
    game.Run(1);
    InputDispacher::Quit();
    ASSERT_TRUE(game.RunUntil([&] {
        EXPECT_FALSE(game.IsOpen("BattleResultView") || game.IsOpen("ScoreBalanceView"));
        return game.IsInHall();
    }));
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(ResultsTest, ALostRaceShowsItsScoreRowByRow) {
    StartFight(101);
    run->Play(8);
    KillHeroUntil(game, "BattleResultView");
    TapResult();
    ASSERT_TRUE(Opens("ScoreBalanceView"));
    game.Run(3);
    ASSERT_TRUE(game.BackOutUntil([&] {
        const int32_t top = UIManager::Instance().PeekUI()->ID;
        return top == NamedView("ScoreBalanceView") ||
               top == NamedView("BattleBalancePiggyBankView"); // which leaves a button there
    }));
    EXPECT_EQ(game.Find("ListScore")->AsComponent()->NumChildren(), 5); // the last is the bonus for perception
    EXPECT_TRUE(game.Shows("通过第一个房间，得分才算数"));

    ui::Element& row = *game.Find("ListScore/1");
    const float folded = row.Height();
    game.Tap(row);
    game.Run(0.3);
    EXPECT_GT(row.Height(), folded * 2);
    game.Tap(row);
    game.Run(0.3);
    EXPECT_EQ(row.Height(), folded);
    ReturnFromScoreScreen();
}

TEST_F(ResultsTest, TheScoreStepEndsOnceHoweverManyHeroesLevelUp) {
    for (const int heroes : {0, 1, 3}) {
        for (int id = 1; id <= heroes; id++)
            FightSettlement::Instance().Model().HeroLevelUpgradeInfos.push_back(
                HeroLevelCalculator::GetUpgradeInfo(id, 1, 0, id, 1));
        int ends = 0;
        ScoreBalanceView::Show({.LevelId = 2, .AllFloorNum = 5}, [&] { ends++; });
        game.Run(5);
        EXPECT_EQ(ends, 1) << heroes;
        game.Run(12);
        EXPECT_EQ(ends, 1) << heroes;
        UIManager::Instance().Close<ScoreBalanceView>();
    }
}

TEST_F(ResultsTest, AQuickContinueDoesNotSkipTheLaterSteps) {
    int ends = 0;
    ScoreBalanceView::Show({.LevelId = 151, .PlayMode = config::PlayMode::Beat, .BeatBalance = BeatModeBalance()},
                           [&] { ends++; });
    game.Find("ScoreBalanceView/BtnClose")->FireClick();
    EXPECT_EQ(ends, 1);
    game.Run(3);
    EXPECT_EQ(ends, 1);
}

TEST_F(ResultsTest, AnIdleFightShowsItsRankOnlyIfTheServerTellsIt) {
    for (const bool isRefused : {true, false}) {
        if (isRefused) game.RefuseNext("ReqSelfRank");
        ScoreBalanceView::Show({.LevelId = 131, .PlayMode = config::PlayMode::AfkCombat}, {});
        game.Settle();
        game.Run(1);
        EXPECT_EQ(game.Shows("暂未上榜") || game.Find("TxtRank") || game.Find("TxtRankPercent"), !isRefused);
        const auto& main = *Pane<ui::BattleBalance::UI_ScoreBalanceMain>("ScoreBalanceView");
        main.m_adventureWnd->GetController("CtrlRankPos")->SetSelectedIndex(2); // beyond the numbered places
        EXPECT_EQ(game.Find("TxtRankPercent") != nullptr, !isRefused);
        UIManager::Instance().Close<ScoreBalanceView>();
    }
}

TEST_F(ResultsTest, DefeatAdviceAveragesTheHeroesThatFought) {
    HeroController::Instance().GetHeroData(1)->Level = 2;
    HeroController::Instance().GetHeroData(2)->Level = 5;
    const auto missed = FindMissedRecommendations(*battle::ConfigData().GetLevelByID(4), {1, 2});
    ASSERT_FALSE(missed.empty());
    EXPECT_EQ(missed[0].Type, RecommendType::HeroLv);
    EXPECT_EQ(missed[0].Max, 9);
    EXPECT_EQ(missed[0].Value, 3.5f);
    EXPECT_TRUE(FindMissedRecommendations(*battle::ConfigData().GetLevelByID(2), {1, 2}).empty());
}

TEST_F(ResultsTest, TheFallenHeroLiesBetweenTheTitleAndTheAdvice) {
    StartFight(4);
    AdventureController::Instance().IsPassed = false;
    BattleResultView::Show(); // as after a lost duel, where the fight stays in sight
    EXPECT_TRUE(game.Find("BattleResultView/shade"));
    UIManager::Instance().Close<BattleResultView>();

    HeroController::Instance().GetFightHeroData()->Level = 2;
    InputDispacher::Quit();
    ASSERT_TRUE(Opens("BattleResultView"));
    game.Run(2);
    EXPECT_FALSE(game.Find("BattleResultView/shade")) << "it would hide the hero";
    const auto hero = battle::GameCoreFacade::Creature.GetPlayerCreatureInfo();
    const Vector2 feet = Screen::Flip(
        Camera::Main()->WorldToScreen(FixedPointExtension::ToEngineVector3(hero->TransformInfo()->Position())));
    const float unit = Screen::Size().y / ui::Root::Inst().Height();
    const Rect title = Elements::BoundsOf(*game.Find("FailCom/txtFailureTitle"));
    const Rect advice = Elements::BoundsOf(*game.Find("FailCom/Com1"));
    EXPECT_GT(feet.y, title.Bottom() * unit);
    EXPECT_LT(feet.y + Screen::Size().y * 0.14f, advice.y * unit) << "the head points to the player";
}

TEST_F(ResultsTest, DefeatAdviceAsksForNothingBeyondTheCap) {
    CharacterController::Instance().SetCharacterLv(5);
    const auto heroAdvice = [](int32_t heroLevel) {
        HeroController::Instance().GetHeroData(1)->Level = heroLevel;
        auto missed = FindMissedRecommendations(*battle::ConfigData().GetLevelByID(4), {1});
        std::erase_if(missed, [](const DefeatAdvice& one) { return one.Type != RecommendType::HeroLv; });
        return missed;
    };
    ASSERT_EQ(HeroData::HeroMaxLevel(), 6);
    EXPECT_TRUE(heroAdvice(6).empty());
    ASSERT_EQ(heroAdvice(4).size(), 1u);
    EXPECT_EQ(heroAdvice(4)[0].Max, 6) << "the level recommends 9";
}

TEST(ScoreBreakdown, RoundsHalvesTowardZeroAndShowsEachCalculation) {
    for (const auto& [score, shown] :
         {std::pair{12.5, 12}, {12.6, 13}, {-12.5, -12}, {-12.6, -13}, {-100.0, -100}, {0.0, 0}})
        EXPECT_EQ(ToDisplayScore(FP(score)), shown) << score;

    RunScore score{.NotBoss = 100, .Boss = 200, .ReviveReduction = -100, .BossKillRate = 1.5f};
    score.Detail.baseScoreAddRate = FP(0.25);
    score.Detail.killBossBaseScore = 60;
    score.Detail.extraBossScoreBase = 20;
    auto rows = BreakScoreDown(score);
    ASSERT_EQ(rows.size(), 4u);
    EXPECT_EQ(rows[1].Lines[2].Score, "(60+20)×50.0% = 40");
    EXPECT_EQ(rows[1].Lines[3].Score, "(60+20+40)×25.0% = 30");

    score.Detail.reviveFloors[3] = -100;
    score.Bonus = {.SettlementPerceptionValue = 30, .SettlementPerceptionExtraRate = 0.01f};
    rows = BreakScoreDown(score);
    ASSERT_EQ(rows.size(), 6u);
    EXPECT_EQ(rows[3].Lines[0].Count, 3);
    EXPECT_EQ(rows[5].Score, 60);
    EXPECT_EQ(rows[5].Lines[0].Rate, "30.0");
}

TEST(RankingChange, OnlyOvertakingCounts) {
    const std::vector<GroupMemberInfo> second{{1, 90}, {7, 80}, {2, 70}, {3, 60}};
    const std::vector<GroupMemberInfo> last{{1, 90}, {2, 70}, {3, 60}, {7, 50}};
    const auto rise = FindRankingRise(7, last, second);
    ASSERT_TRUE(rise);
    EXPECT_EQ(std::tuple(rise->PreRanking, rise->CurRanking, rise->PreScore), std::tuple(4, 2, 50));
    EXPECT_EQ(rise->TranscendPlayers.size(), 2u);
    EXPECT_EQ(FindRankingRise(7, {}, second)->PreRanking, 5);
    EXPECT_FALSE(FindRankingRise(7, second, second));
    EXPECT_FALSE(FindRankingRise(7, second, last));
    EXPECT_FALSE(FindRankingRise(7, {}, last));
    EXPECT_FALSE(FindRankingRise(9, {}, last));
}

class BaitTest : public RunFlowTest {
protected:
    void SetUp() override { StartFight(141); }
    static const config::CatchMonsterRegionDefine& Region() {
        return *battle::ConfigData().GetCatchMonsterRegionByID(1);
    }
    static int32_t Fodder() { return FodderController::Instance().GetCount(Region().BuyBuffFodderID); }

    // What the battle core was told, as the run's record has it.
    std::vector<int32_t> Answers() {
        game.Run(0.2);
        RoguelikeRecorder::FlushDataAndFrames({}, false);
        Stream file{*ReadFile(RoguelikeRecorder::GetRecordPath("").parent_path() /
                              RoguelikeRecorder::GetFileList()->front().fileName)};
        Record record;
        record.OnDeserialize(file);
        std::vector<int32_t> answers;
        for (const FrameData& frame : record.frames)
            if (const auto [type, arguments] = Util::GetInput(frame.instruction);
                type == battle::GameInputType::PurchaseCatchMonsterItem)
                answers.push_back(arguments.integer0);
        return answers;
    }
};

TEST_F(BaitTest, EachOfferGetsExactlyOneAnswer) {
    const int32_t fodder = Fodder();
    CatchMonsterPurchaseView::Show(Region(), 0);
    EXPECT_FALSE(DoesBattleAdvance());
    game.RefuseNext("RaiseFightEvent");
    game.Tap("BtnFodder");
    EXPECT_EQ(Fodder(), fodder);
    game.Tap("BtnFodder");
    EXPECT_EQ(Fodder(), fodder - Region().FodderNum);
    EXPECT_EQ(Answers(), std::vector{2});

    // Closed while the server is being asked.
    CatchMonsterPurchaseView::Show(Region(), 0);
    game.Find("BtnFodder")->FireClick();
    UIManager::Instance().Close<CatchMonsterPurchaseView>();
    game.Settle();
    EXPECT_EQ(Fodder(), fodder - 2 * Region().FodderNum);

    CatchMonsterPurchaseView::Show(Region(), 0);
    game.PressBack();
    EXPECT_EQ(Answers(), (std::vector{2, 2, 0}));
}

TEST_F(BaitTest, AdvertsAndTokensBuyBaitToo) {
    CatchMonsterPurchaseView::Show(Region(), 0);
    game.Tap("BtnAd");
    game.Run(5.5);
    game.Tap("AdvertisingView/BtnClose");
    ASSERT_TRUE(game.RunUntil([&] { return !game.IsOpen("CatchMonsterPurchaseView"); }));

    FodderController::Instance().GetFodderBy(Region().BuyBuffFodderID)->Num = Region().FodderNum - 1;
    const int32_t tokens = TokenController::Instance().GetToken(Region().BuyBuffToken);
    CatchMonsterPurchaseView::Show(Region(), Region().AdBuyBuffLimit);
    EXPECT_FALSE(game.Find("BtnAd")->IsEnabled());
    game.Tap("BtnGem");
    EXPECT_EQ(TokenController::Instance().GetToken(Region().BuyBuffToken), tokens - Region().ReviveTokenNum);
    EXPECT_EQ(Answers(), (std::vector{1, 3}));
}

} // namespace
} // namespace client
