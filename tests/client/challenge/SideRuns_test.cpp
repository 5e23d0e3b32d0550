// Runs that are started from the challenge page by taps, and the way back from them.
#include "client/run/BattleArchive.h"
#include "client/run/CurrentRun.h"
#include "client/runs/RunTest.h"

#include "client/debug/ARPGDebugConfig.h"
#include "client/features/adventure/challenge/views/InfiniteModeResumeWnd.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/AdventureEvents.h"
#include "client/features/adventure/map/InfiniteModeData.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/adventure/map/views/LevelWndView.h"
#include "client/features/adventure/map/views/RegionMainView.h"
#include "client/features/hall/home/views/HallView.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/run/quests/RunQuestEvents.h"
#include "config/Global.h"
#include "config/enums/PlayMode.h"
#include "config/records/GlobalDefine.h"
#include "framework/mvc/BaseController.h"

namespace client {
namespace {

class SideRunsTest : public RunTest {
protected:
    SideRunsTest() : RunTest(TestAccount::Advanced) {}

    void OpenPage() {
        HallView::Current()->SwitchToPage(HallNavItem::Challenge, false);
        game.Run(1);
    }
    void PlayFromTap(std::string_view button) {
        game.Tap(button);
        if (game.IsOpen("PopupDispatcher")) game.Tap("BtnYes");
        ASSERT_TRUE(game.RunUntil(IsInBattleStage));
        runs.Play(IsHeroDead);
        if (IsInBattleStage()) InputDispacher::Quit();
        PlayToEnd();
    }
    static bool IsHeroDead() {
        if (!battle::GameSystemManager::Initialized()) return false;
        const auto hero = battle::GameSystemManager::Get<battle::CreatureSubSystem>()->GetPlayerCreature(0);
        return hero && hero->IsDead();
    }
    bool ReturnsTo(NamedView view) {
        return game.RunUntil([&] { return game.IsOpen(view); });
    }
};

TEST_F(SideRunsTest, ASideWayIsPlayedAndLeadsBackToTheSideWays) {
    OpenPage();
    game.Tap("ComBranchLevel");
    game.Tap("ListRegion/0/ListGroup1/2");
    ASSERT_TRUE(game.IsOpen("BranchLevelView"));
    PlayFromTap("BranchLevelView/BtnFight");
    EXPECT_TRUE(ReturnsTo("BranchRegionMainView"));
    EXPECT_EQ(HallView::Current()->CurItem(), HallNavItem::Challenge);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(SideRunsTest, AHeroStoryIsPlayedAndLeadsBackToTheStories) {
    OpenPage();
    game.Tap("PlotLevelSlot");
    game.Tap("ListPlot/1");
    game.Tap("ListRegion/0/ListGroup1/0");
    ASSERT_TRUE(game.IsOpen("PlotLevelView"));
    PlayFromTap("PlotLevelView/BtnFight");
    EXPECT_TRUE(ReturnsTo("PlotRegionView"));
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

struct DeveloperChallenges {
    DeveloperChallenges() { ARPGDebugConfig::Instance()->TestChallenges = true; }
    ~DeveloperChallenges() { ARPGDebugConfig::Release(); }
};
class ElementRunsTest : public DeveloperChallenges, public SideRunsTest {};

TEST_F(ElementRunsTest, AnElementRegionIsPlayedAndLeadsBackToIt) {
    OpenPage();
    game.Tap("BtnElementEntry");
    game.Tap("ListElementRegionItem/2");
    const std::string region = game.Text("ElementRegionMainView/TxtTitle");
    PlayFromTap("ElementRegionMainView/BtnGo");
    ASSERT_TRUE(ReturnsTo("ElementRegionMainView"));
    EXPECT_EQ(game.Text("ElementRegionMainView/TxtTitle"), region);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

class EndlessRunsTest : public SideRunsTest {
protected:
    void OpenMode() {
        OpenPage();
        game.Tap("ComBranchLevel");
        game.Tap("BtnInfMode");
        game.Tap("ListInfMode/0");
    }
    void StartFromTap() {
        game.Tap("InfiniteModeMainWnd/BtnFight");
        ASSERT_TRUE(game.RunUntil(IsInBattleStage));
    }
    void Interrupt() {
        RogueLikeGame::Instance().LeaveUnsettled();
        ASSERT_TRUE(game.RunUntil([] { return HallView::Current() != nullptr; }));
        game.Run(2);
        game.ReturnToHall();
    }
    void GetRelics(int32_t count) {
        for (int32_t id = 11; count > 0; count--, id += 10)
            battle::RGDataManager::Instance().MyOwnPlayer()->AttachRelic(RelicOf(id));
    }
    static Ref<battle::RelicProto> RelicOf(int32_t id) {
        const auto relic = Make<battle::RelicProto>();
        relic->Level = 1;
        relic->SetCfg(battle::ConfigData().GetRelicByID(id));
        return relic;
    }
    static InfiniteModeData& Mode() { return *RegionController::Instance().TryGetInfiniteModeData(1); }
};

TEST_F(EndlessRunsTest, ARunHandsItsRelicsToTheNextAndItsPriceIsPaidOnce) {
    const auto energy = [] { return TokenController::Instance().GetToken(config::Token::Energy); };
    OpenMode();
    const int32_t before = energy();
    StartFromTap();
    const int32_t level = CurrentRun::Instance().LevelID;
    PlayToFight();
    GetRelics(3);
    EventDispatcher::TriggerEvent(EventDef::GM_CompleteAllLevelDpTasks);
    runs.Play([] { return BreakPoints().GetInfiniteModeFloor() >= 2; });
    if (IsInBattleStage()) InputDispacher::Quit();
    PlayToEnd();
    EXPECT_EQ(energy(), before - 10);
    EXPECT_EQ(AdventureController::Instance().GetLevelDpCollection(level).Collected, 0)
        << "these are of the normal run";
    const int32_t floor = Mode().ReachedFloor;
    EXPECT_GE(floor, 1);
    EXPECT_GE(Mode().WaitForUseRelicList.size(), 3);

    // The player is back where the run was started, and chooses among the relics.
    ASSERT_TRUE(ReturnsTo("InfiniteModeRelicSelectorWnd"));
    EXPECT_TRUE(game.IsOpen("BranchRegionMainView"));
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(EndlessRunsTest, ARunFromTheLevelWindowLeadsBackThere) {
    LevelWndView::Show(2);
    game.Tap("BtnInfModeEntry1");
    StartFromTap();
    PlayToFight();
    GetRelics(1);
    InputDispacher::Quit();
    PlayToEnd();
    ASSERT_TRUE(ReturnsTo("InfiniteModeRelicSelectorWnd"));
    EXPECT_TRUE(game.IsOpen("LevelWndView"));
    EXPECT_EQ(HallView::Current()->CurItem(), HallNavItem::Adventure);
    game.Tap("BtnLater");
    EXPECT_TRUE(game.RunUntil([&] { return !game.IsOpen("InfiniteModeRelicSelectorWnd"); }, 2));

    // Closing the window leads on to the map, but not when a run starts from it.
    SendViewCmd(UICMD::StartFightSuccess);
    EXPECT_FALSE(game.IsOpen("LevelWndView"));
    EXPECT_FALSE(game.IsOpen("RegionMainView") || RegionMainView::IsOpening());
}

TEST_F(EndlessRunsTest, AnInterruptedRunIsContinuedOrGivenUp) {
    OpenMode();
    StartFromTap();
    runs.Play([] { return BreakPoints().GetInfiniteModeFloor() >= 1; });
    Interrupt();

    OpenMode();
    ASSERT_TRUE(game.IsOpen("InfiniteModeResumeWnd"));
    EXPECT_EQ(Mode().BreakPoint->CurFloor, 1);
    EXPECT_FALSE(Mode().BreakPoint->Heroes.empty());
    game.RefuseNext("RaiseFightEvent");
    game.Tap("BtnResume");
    EXPECT_TRUE(Mode().BreakPoint); // it can be tried again
    game.Tap("BtnResume");
    ASSERT_TRUE(game.RunUntil(IsInBattleStage));
    EXPECT_FALSE(Mode().BreakPoint);
    runs.Play([] { return IsFighting(); });
    Interrupt();

    OpenMode();
    Mode().BreakPoint->ResumeCount = config::Global::Define()->ArchiveDataReadsMaxNum + 1;
    UIManager::Instance().Close<InfiniteModeResumeWnd>();
    InfiniteModeResumeWnd::Show(1);
    EXPECT_EQ(game.Text("TxtRemainResumeTime"), "还能继续 0 次");
    EXPECT_FALSE(game.Find("BtnResume"));
    game.Tap("BtnGiveUp");
    game.Tap("MessageBoxView/btnNo");
    EXPECT_TRUE(Mode().BreakPoint);
    game.Tap("BtnGiveUp");
    game.Tap("MessageBoxView/btnYes");
    ASSERT_TRUE(game.RunUntil(IsInBattleStage));
    PlayToEnd();
    EXPECT_TRUE(BreakPoints().Model().Bps.empty());
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

// The game was closed before the first save.
TEST_F(EndlessRunsTest, ARunWithoutASaveOnThisDeviceIsGivenUp) {
    OpenMode();
    StartFromTap();
    Interrupt();
    BattleArchive::Remove(CurrentRun::Instance().LevelID, config::PlayMode::Infinite);
    OpenMode();
    EXPECT_FALSE(game.Find("InfiniteModeResumeWnd/BtnResume"));
    game.Tap("InfiniteModeResumeWnd/BtnGiveUp");
    game.Tap("MessageBoxView/btnYes");
    EXPECT_FALSE(game.Shows("没能开始，再试一次"));
    EXPECT_TRUE(BreakPoints().Model().Bps.empty());
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(EndlessRunsTest, ThePauseMenuEndsARunOnlyWhenItCanNoLongerBeContinued) {
    RogueLikeGame::MakeShows = {};
    const auto leave = [&](int page) {
        ASSERT_TRUE(game.RunUntil([&] { return game.Find("GameMainView/pauseBtn") != nullptr; }));
        game.Run(2);
        game.Tap("GameMainView/pauseBtn");
        const Maybe<ui::Component> pane = UIManager::Instance().GetUI<FGUIBase>(NamedView("PauseView"))->ContentPanel();
        EXPECT_EQ(pane->GetController("CtrlLeave")->SelectedIndex(), page) << "what the button says";
        game.Tap("PauseView/homeBtn");
        game.Tap("MessageBoxView/btnYes");
    };
    OpenMode();
    StartFromTap();
    ASSERT_NO_FATAL_FAILURE(leave(1));
    ASSERT_TRUE(game.RunUntil([] { return HallView::Current() != nullptr; }));
    EXPECT_EQ(BreakPoints().Model().Bps.size(), 1u);

    game.Run(2);
    game.ReturnToHall();
    OpenMode();
    game.Tap("BtnResume");
    ASSERT_TRUE(game.RunUntil(IsInBattleStage));
    CurrentRun::Instance().ResumeCount = config::Global::Define()->ArchiveDataReadsMaxNum;
    ASSERT_NO_FATAL_FAILURE(leave(0));
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("BattleResultView"); }));
    game.Tap(*UIManager::Instance().GetUI<FGUIBase>(NamedView("BattleResultView"))->ContentPanel());
    ASSERT_TRUE(game.RunUntil([&] { return game.IsOpen("ScoreBalanceView"); }));
    game.Run(3);
    EXPECT_TRUE(game.Find("ScoreBalanceView/TxtInfiniteModePassFloor"));
    EXPECT_FALSE(game.Find("ScoreBalanceView/ListDp/0")) << "a task of the normal run";
    ASSERT_TRUE(game.BackOutUntil([&] { return game.IsInHall(); }));
    EXPECT_TRUE(BreakPoints().Model().Bps.empty());
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

} // namespace
} // namespace client
