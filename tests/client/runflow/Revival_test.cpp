#include "RunFlowTest.h"

#include "base/Files.h"
#include "battle/config/ConfigData.h"
#include "battle/creatures/MonsterCreature.h"
#include "battle/levels/ExtraMonster.h"
#include "battle/levels/IRoomInfo.h"
#include "battle/levels/Mode.h"
#include "client/app/Stages.h"
#include "client/features/items/stuff/FodderController.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/run/BattleArchive.h"
#include "client/run/ScopedPause.h"
#include "client/run/breakpoints/BattleBreakPointController.h"
#include "client/runs/RunTest.h"
#include "client/support/Elements.h"
#include "client/ui/battle/revive/RelaySelectionPopupView.h"
#include "config/enums/MonsterRank.h"
#include "config/enums/PlayMode.h"
#include "config/records/GameplayLifeDefine.h"
#include "config/records/RoleDefine.h"

#include <gmock/gmock.h>

namespace client {
namespace {

using testing::HasSubstr;

constexpr int32_t ReviveFodder = 11; // the n-th relay or revival of level 2 costs n

class RevivalTest : public RunFlowTest {
protected:
    using RunFlowTest::RunFlowTest;

    static int32_t Fodder() { return FodderController::Instance().GetCount(ReviveFodder); }
    void Choose(std::string_view button) {
        game.Tap(button);
        game.Run(0.2);
        game.Settle();
    }
    void DieUntilRevivalIsOffered() {
        KillHeroUntil(game, "RelaySelectionPopupView");
        game.Tap("BtnAbandon");
        ASSERT_TRUE(game.IsOpen("ReviveSelectionPopupView"));
    }
};

TEST_F(RevivalTest, RelaysThenRevivalsAreUsedUpAtRisingPrices) {
    StartFight();
    const int32_t fodder = Fodder();
    const int32_t firstHero = Player().HeroID;
    KillHeroUntil(game, "RelaySelectionPopupView");
    game.PressBack();
    EXPECT_FALSE(DoesBattleAdvance());
    Choose("BtnResurgence");
    EXPECT_NE(Player().HeroID, firstHero);
    EXPECT_EQ(Fodder(), fodder - 1);
    EXPECT_TRUE(DoesBattleAdvance());

    game.Run(3);
    KillHeroUntil(game, "ReviveSelectionPopupView"); // nobody is left to take over
    EXPECT_FALSE(game.Find("BtnScoreRevive")) << "the level counts no score";
    Choose("BtnFodderRevive");
    EXPECT_EQ(Fodder(), fodder - 2);
    EXPECT_EQ(Player().HeroID, firstHero) << "the first of the fallen is selected";

    game.Run(4);
    Player().Inventory.AddToken(config::Token::Score, 1000, false);
    KillHeroUntil(game, "ReviveSelectionPopupView");
    EXPECT_EQ(game.Text("BtnFodderRevive/TxtNum"), "×2");
    Choose("BtnScoreRevive");
    EXPECT_EQ(Fodder(), fodder - 2);
    EXPECT_EQ(Player().Inventory.GetToken(config::Token::Score), 900);
    EXPECT_EQ(Player().RevivalCount, 2);

    game.Run(4);
    KillHeroUntil(game, "BattleResultView");
    TapResult();
    ReturnFromScoreScreen();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(RevivalTest, ARefusedPaymentIsOfferedAgainAndAppliedAndChargedOnce) {
    StartFight();
    const int32_t fodder = Fodder();
    Player().Inventory.AddToken(config::Token::Score, 1000, false);
    DieUntilRevivalIsOffered();
    game.RefuseNext("RaiseFightEvent");
    Choose("BtnFodderRevive");
    EXPECT_EQ(Fodder(), fodder);
    EXPECT_FALSE(DoesBattleAdvance());
    EXPECT_FALSE(game.Find("BtnScoreRevive")->IsEnabled());

    game.RefuseNext("RaiseFightEvent");
    Choose("BtnFodderRevive");
    Choose("MessageBoxView/btnYes"); // retry
    EXPECT_FALSE(game.IsOpen("ReviveSelectionPopupView"));
    EXPECT_EQ(Player().RevivalCount, 1);
    EXPECT_EQ(Fodder(), fodder - 1);
    EXPECT_TRUE(DoesBattleAdvance());
    GiveUpAndReturn();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(RevivalTest, ARelayThatIsNeverAcceptedCanBeLeftButNotPlayedForFree) {
    StartFight();
    const int32_t fodder = Fodder();
    KillHeroUntil(game, "RelaySelectionPopupView");
    game.RefuseNext("RaiseFightEvent");
    Choose("BtnResurgence");
    game.RefuseNext("RaiseFightEvent");
    Choose("BtnResurgence");
    EXPECT_FALSE(DoesBattleAdvance());
    game.Tap("MessageBoxView/btnNo");
    ASSERT_TRUE(game.RunUntil([&] { return game.IsInHall(); }));
    EXPECT_EQ(Fodder(), fodder);

    run.reset();
    StartFight(1);
    EXPECT_TRUE(DoesBattleAdvance()) << "a pause of the last run is left over";
}

// The limits and prices count what the whole team has used, also while the player chooses.
TEST_F(RevivalTest, AnOfferFollowsTheTeam) {
    StartFight();
    KillHeroUntil(game, "RelaySelectionPopupView");
    EXPECT_THAT(game.Text("RelaySelectionPopupView/TxtTitleSingle"), HasSubstr(" 2 "));
    Player().RelayCount = 1;
    game.Run(0.1);
    EXPECT_THAT(game.Text("RelaySelectionPopupView/TxtTitleSingle"), HasSubstr(" 1 "));
    Player().RelayCount = 2;
    game.Run(0.1);
    EXPECT_FALSE(game.IsOpen("RelaySelectionPopupView"));
    ASSERT_TRUE(game.IsOpen("ReviveSelectionPopupView"));
    EXPECT_EQ(game.Text("BtnFodderRevive/TxtNum"), "×1");
    Player().RevivalCount = 1;
    game.Run(0.1);
    EXPECT_THAT(game.Text("ReviveSelectionPopupView/TxtTitleRelifeSingle"), HasSubstr(" 1 "));
    EXPECT_EQ(game.Text("BtnFodderRevive/TxtNum"), "×2");
    Player().RevivalCount = 2;
    game.Run(0.1);
    EXPECT_FALSE(game.IsOpen("ReviveSelectionPopupView"));
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("BattleResultView"); }));
}

TEST_F(RevivalTest, ARelayIsOnlyDeclinedForARevivalThatIsLeft) {
    StartFight();
    KillHeroUntil(game, "RelaySelectionPopupView");
    EXPECT_TRUE(game.Shows("不再接力"));
    Player().RevivalCount = 2;
    game.Run(0.1);
    EXPECT_FALSE(game.Find("BtnAbandon")) << "it would end the run, like the button beside it";
    game.Tap("BtnGiveUp");
    EXPECT_TRUE(Opens("BattleResultView"));
}

TEST_F(RevivalTest, ARefusedSecondAttemptAtTheLastBossCanBeRepeated) {
    StartFight(111);
    {
        const UnhurtPlayers unhurt;
        const auto isAtLastBoss = [] { // all others fall at once
            if (!ShownRun::IsFighting()) return false;
            const auto& level = battle::GameCoreFacade::Level;
            const int32_t floor = level.GetCurrentRoomInfo()->Location().mainPathFloorIndex;
            if (floor == std::ssize(level.GetMode()->FloorList) - 1) return true;
            battle::GameSystemManager::Get<battle::CreatureSubSystem>()->KillAllMonsters();
            return false;
        };
        ASSERT_TRUE(run->PlayUntil(isAtLastBoss, 400));
    }
    KillHeroUntil(game, "MessageBoxView"); // offers another attempt
    game.RefuseNext("RaiseFightEvent");
    game.Tap("MessageBoxView/btnYes");
    ASSERT_TRUE(game.RunUntil([&] { return game.Shows("没能开始新的一次挑战"); }));
    game.Tap("MessageBoxView/btnYes");
    EXPECT_TRUE(game.RunUntil(IsInBattleStage));
}

// A player who comes back to a shared run sees deaths again that have long been paid for.
TEST_F(RevivalTest, AnOfferEndsWhenTheHeroStandsAgain) {
    StartFight();
    const int32_t fodder = Fodder();
    DieUntilRevivalIsOffered();
    battle::GameSystemManager::Get<battle::CreatureSubSystem>()->MyOwnPlayer()->Resurgence(0.6f);
    game.Run(0.1);
    EXPECT_FALSE(game.IsOpen("ReviveSelectionPopupView"));
    EXPECT_TRUE(DoesBattleAdvance());
    EXPECT_EQ(Fodder(), fodder);
}

// More monsters come on that level while the boss is fought.
TEST_F(RevivalTest, AFallAfterTheLastBossIsAnsweredWhileAnotherMonsterFights) {
    StartFight(5);
    const auto floors = static_cast<int32_t>(battle::GameCoreFacade::Level.GetMode()->FloorList.size());
    RogueLikeGame::Instance().EnterFloor({1, floors - 1, 0, 0}, false);
    ASSERT_TRUE(run->PlayUntil([] { return battle::GameCoreFacade::Level.HasBoss() && ShownRun::IsFighting(); }));
    constexpr int32_t Moth = 202;
    ASSERT_TRUE(battle::CreateExtraMonster(Moth, {6, 0, 6}, true));
    game.Run(2);
    for (battle::BattleCreature* monster :
         battle::GameSystemManager::Get<battle::CreatureSubSystem>()->MonsterCreatures())
        if (monster->externalCfg->Rank == config::MonsterRank::Boss) monster->Kill();
    game.Run(1);
    ASSERT_TRUE(battle::GameCoreFacade::Level.IsLastFloorAndAllBossDead());
    KillHeroUntil(game, "RelaySelectionPopupView");
    Choose("BtnResurgence");
    ASSERT_TRUE(DoesBattleAdvance());
    battle::GameSystemManager::Get<battle::CreatureSubSystem>()->KillAllMonsters();
    EXPECT_TRUE(Opens("BattleResultView"));
}

TEST_F(RevivalTest, ARevivalCanBeRefused) {
    StartFight();
    const int32_t fodder = Fodder();
    DieUntilRevivalIsOffered();
    game.Tap("ReviveSelectionPopupView/FrameClose");
    game.Tap("MessageBoxView/btnNo");
    EXPECT_FALSE(DoesBattleAdvance());
    ASSERT_TRUE(game.IsOpen("ReviveSelectionPopupView"));
    game.Tap("ReviveSelectionPopupView/FrameClose");
    game.Tap("MessageBoxView/btnYes");
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("BattleResultView"); }));
    EXPECT_EQ(Fodder(), fodder);
}

TEST_F(RevivalTest, TheRunEndsAtOnceWithTheButtonThatSaysSo) {
    const struct {
        std::string_view offer;
        std::string_view refusedPayment; // before it, if any
    } cases[] = {{"RelaySelectionPopupView", ""},
                 {"RelaySelectionPopupView", "BtnResurgence"},
                 {"ReviveSelectionPopupView", ""},
                 {"ReviveSelectionPopupView", "BtnFodderRevive"}};
    const int32_t fodder = Fodder();
    for (const auto& one : cases) {
        SCOPED_TRACE(Format("{0} {1}", one.offer, one.refusedPayment));
        StartFight();
        KillHeroUntil(game, "RelaySelectionPopupView");
        if (!game.IsOpen(one.offer)) game.Tap("BtnAbandon");
        if (!one.refusedPayment.empty()) {
            game.RefuseNext("RaiseFightEvent");
            Choose(one.refusedPayment);
        }
        game.Tap(Format("{0}/BtnGiveUp", one.offer));
        EXPECT_TRUE(Opens("BattleResultView"));
        EXPECT_FALSE(game.IsOpen("MessageBoxView"));
        ReturnFromScoreScreen();
        EXPECT_EQ(Fodder(), fodder);
    }
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(RevivalTest, ARevivalThatWasNotPaidForCanBeRefusedToo) {
    StartFight();
    const int32_t fodder = Fodder();
    DieUntilRevivalIsOffered();
    game.RefuseNext("RaiseFightEvent");
    Choose("BtnFodderRevive");
    game.Tap("ReviveSelectionPopupView/FrameClose");
    game.Tap("MessageBoxView/btnYes");
    ReturnFromScoreScreen();
    EXPECT_EQ(Fodder(), fodder);
    EXPECT_EQ(game.HoldingsDifferences(), "");

    run.reset();
    StartFight(1);
    EXPECT_TRUE(DoesBattleAdvance()) << "a pause of the last run is left over";
}

TEST_F(RevivalTest, RelaysAndRevivalsWithoutAPriceAreFree) {
    const auto rules = []() -> config::GameplayLifeDefine& {
        return const_cast<config::GameplayLifeDefine&>(*battle::ConfigData().GetGameplayLifeByID(1));
    };
    const Subscription restoring([rules, before = rules()] { rules() = before; }); // the tables outlive the test
    rules().RelayFodderID = rules().ReviveFodderID = 0;
    StartFight();
    const int32_t firstHero = Player().HeroID;
    KillHeroUntil(game, "RelaySelectionPopupView");
    Choose("BtnResurgence");
    EXPECT_NE(Player().HeroID, firstHero);
    EXPECT_TRUE(DoesBattleAdvance());
    game.Run(3);
    KillHeroUntil(game, "ReviveSelectionPopupView");
    Choose("BtnRevive");
    EXPECT_EQ(Player().RevivalCount, 1);
    EXPECT_TRUE(DoesBattleAdvance());
    GiveUpAndReturn();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(RevivalTest, AnOfferThatWasInterruptedComesAgain) {
    StartFight();
    const int32_t firstHero = Player().HeroID;
    KillHeroUntil(game, "RelaySelectionPopupView");
    run.reset();
    game.LogInAgain();
    ASSERT_TRUE(Opens("LoadGameWnd"));
    game.Tap("LoadGameWnd/BtnContinue");
    ASSERT_TRUE(Opens("RelaySelectionPopupView"));
    Choose("BtnResurgence");
    EXPECT_NE(Player().HeroID, firstHero);
    EXPECT_TRUE(DoesBattleAdvance());
    GiveUpAndReturn();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(RevivalTest, AnOfferComesAgainThoughTheLastMonsterFellWithTheHero) {
    StartFight();
    KillHeroUntil(game, "RelaySelectionPopupView");
    BattleBreakPointController::Instance().SetBreakPoint(battle::BreakPointType::OpenDoor, {}, {},
                                                         battle::GameStatus::Cleared);
    run.reset();
    game.LogInAgain();
    ASSERT_TRUE(Opens("LoadGameWnd"));
    game.Tap("LoadGameWnd/BtnContinue");
    EXPECT_TRUE(Opens("RelaySelectionPopupView"));
}

TEST_F(RevivalTest, APaidRelayCountsIfTheProgramEndsBeforeItIsSaved) {
    StartFight();
    const int32_t firstHero = Player().HeroID;
    KillHeroUntil(game, "RelaySelectionPopupView");
    const auto file =
        BattleArchive::ARCHIVE_PATH() /
        BattleArchive::GetArchiveFileName(2, config::PlayMode::Adventure, BattleArchive::Type::Data, false);
    const auto fallen = ReadFile(file);
    ASSERT_TRUE(fallen);
    Choose("BtnResurgence");
    const int32_t fodder = Fodder();
    WriteFile(file, *fallen);
    run.reset();
    game.LogInAgain();
    ASSERT_TRUE(Opens("LoadGameWnd"));
    game.Tap("LoadGameWnd/BtnContinue");
    ASSERT_TRUE(game.RunUntil([&] { return game.IsInBattle(); }));
    game.Run(1);
    EXPECT_NE(Player().HeroID, firstHero);
    EXPECT_EQ(Player().RelayCount, 1);
    EXPECT_EQ(Fodder(), fodder);
}

struct LoneHeroTest : RevivalTest {
    LoneHeroTest() : RevivalTest(TestAccount::Beginner) {}
};

TEST_F(LoneHeroTest, MissingFodderIsBoughtWithTokensAlsoAfterARefusal) {
    game.Command(Format("give $player Fodder {0} 2", ReviveFodder));
    game.Command("give $player Token 1 100");
    game.LogInAgain();
    ASSERT_EQ(Fodder(), 2);
    StartFight();
    KillHeroUntil(game, "ReviveSelectionPopupView");
    Choose("BtnFodderRevive");
    game.Run(4);

    // The second revival needs 2, of which 1 is missing.
    KillHeroUntil(game, "ReviveSelectionPopupView");
    const auto gems = [] { return TokenController::Instance().GetToken(config::Token::Gem); };
    const int32_t gemsBefore = gems();
    game.Tap("BtnFodderRevive");
    game.RefuseNext("RaiseFightEvent");
    Choose("GeneralPurchasePopupView/btnPurchase");
    EXPECT_EQ(gems(), gemsBefore);
    Choose("BtnFodderRevive");
    EXPECT_EQ(Fodder(), 0);
    EXPECT_EQ(gems(), gemsBefore - 10);
    EXPECT_TRUE(DoesBattleAdvance());
    GiveUpAndReturn();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(RevivalTest, TheReportWaitsForTheLogicFrame) {
    StartFight();
    DieUntilRevivalIsOffered();
    const int reports = game.RequestCount("RaiseFightEvent");
    {
        const Subscription otherWindow = ScopedPause::Hold();
        game.Tap("BtnFodderRevive");
        game.Tap("BtnFodderRevive");
        game.Run(2);
        EXPECT_EQ(game.RequestCount("RaiseFightEvent"), reports);
    }
    game.Run(0.2);
    game.Settle();
    EXPECT_EQ(game.RequestCount("RaiseFightEvent"), reports + 1);
    EXPECT_EQ(Player().RevivalCount, 1);
}

TEST_F(RevivalTest, DraggingTheCarouselSelectsTheHeroInTheMiddle) {
    StartFight();
    battle::HeroProto* picked = nullptr;
    Player().CurrentHero->Status = battle::HeroStatus::Substitution; // so that both heroes are offered
    RelaySelectionPopupView::Show({.onSelect = [&](battle::HeroProto* hero) { picked = hero; }});
    game.Tap("BtnResurgence");
    EXPECT_EQ(picked, Player().CurrentHero.Get());

    const Vector2 from = game.Find("ListHero/ListHero")->GetMiddlePos();
    Elements::Touch(TouchPhase::Began, from);
    for (float step = 1; step <= 10; step++) {
        Elements::Touch(TouchPhase::Moved, from - Vector2{step * 15, 0});
        game.Step(0.05);
    }
    Elements::Touch(TouchPhase::Ended, from - Vector2{150, 0});
    game.Run(1);
    game.Tap("BtnResurgence");
    EXPECT_NE(picked, Player().CurrentHero.Get());
}

TEST_F(RevivalTest, AFallenHeroCannotTakeOver) {
    StartFight();
    KillHeroUntil(game, "RelaySelectionPopupView");
    const int32_t fallen = Player().HeroID;
    for (size_t i = 1; i < Player().Heros.size(); i++) game.Tap("ListHero/ListHero/3"); // the fallen come last
    const int reports = game.RequestCount("RaiseFightEvent");
    Choose("BtnResurgence");
    EXPECT_TRUE(game.IsOpen("RelaySelectionPopupView"));
    EXPECT_EQ(Player().HeroID, fallen);
    EXPECT_EQ(game.RequestCount("RaiseFightEvent"), reports);
}

} // namespace
} // namespace client
