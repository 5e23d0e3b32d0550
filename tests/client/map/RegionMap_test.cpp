/*
 * Checks the map of a region, the window of a level and the chapter selector. The tests prepare
 * progress by server commands, followed by a new log-in, or set it on the client's controllers;
 * then they open a window directly and watch what the player would see. A mask in RegionMainView
 * holds back input while the map shows new levels, stars, rewards and cards in turn, so several
 * tests wait for it to disappear.
 */
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/map/AdventureEvents.h"
#include "client/features/adventure/map/ChallengeSetting.h"
#include "client/features/adventure/map/RegionController.h"
#include "client/features/adventure/map/views/ChapterSelectorView.h"
#include "client/features/adventure/map/views/LevelWndView.h"
#include "client/features/adventure/map/views/RegionMainView.h"
#include "client/features/heroes/collection/CardRelicController.h"
#include "client/features/progress/guide/GuidePointer.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/support/GameTest.h"
#include "client/ui/common/FGUIBase.h"
#include "config/enums/DifficultyType.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/UIManager.h"
#include "platform/ui/Controller.h"

namespace client {
namespace {

class RegionMapTest : public BeginnerTest {
protected:
    // An ASSERT in a helper leaves the helper and not the test, so the test goes on after a
    // failure here.
    void Open(RegionMainView::LevelIDs newLevels = {}) {
        RegionMainView::Show(1, std::move(newLevels));
        game.Settle();
        ASSERT_TRUE(game.IsOpen("RegionMainView"));
    }
    bool TakesInputSoon() {
        return game.RunUntil([&] { return !game.Find("RegionMainView/mask"); }, 5);
    }
    bool OpensSoon(NamedView view) {
        return game.RunUntil([&] { return game.IsOpen(view); }, 5);
    }
};

TEST_F(RegionMapTest, OpensAndTakesInputAfterARefusedSync) {
    game.RefuseNext("SyncQuest");
    Open();
    EXPECT_TRUE(TakesInputSoon());
    game.PressBack();
    EXPECT_FALSE(game.IsOpen("RegionMainView"));
}

using LostFirstLevelTest = FreshTest;

TEST_F(LostFirstLevelTest, TheTutorialPointsAtTheOpenLevelNotAtTheLockedOneBelow) {
    RegionMainView::Show(1, {});
    game.Settle();
    const auto region = UIManager::Instance().GetUI<FGUIBase>(NamedView("RegionMainView"));
    region->ContentPanel()->GetController("CtrlGuideText")->SetSelectedIndex(1);
    const ui::Component& levels = *region->ContentPanel()->GetChild("ListLevelItems")->AsComponent();
    ASSERT_EQ(levels.NumChildren(), 2);
    const auto pointer = region->ContentPanel()->GetChild<ui::General::UI_GuidePointer>("pointLevel");
    // The pointer aims at a part inside a list item, so the parent of its target is compared with
    // the first item.
    EXPECT_EQ(pointer->FindTarget()->Parent().Get(), levels.GetChildAt(0).Get());
}

TEST_F(RegionMapTest, TakesInputWhenTheNewLevelAndTheFoughtLevelAreOfAnotherDifficulty) {
    AdventureController& adventure = AdventureController::Instance();
    Open();
    const std::string stars = game.Text("TxtRegionDPProcess");
    UIManager::Instance().Close<RegionMainView>();

    // Pretends that level 11 was just fought for 2 stars. It belongs to another difficulty than
    // the one shown, so the map must neither wait for it nor change the star count.
    adventure.RecordChallengeLevelID = 11;
    adventure.CurrentChallengeLevelDpNum = 2;
    Open({11});
    EXPECT_TRUE(TakesInputSoon());
    EXPECT_EQ(game.Text("TxtRegionDPProcess"), stars);
    // The fought stars are used up even when they are not shown, so a later opening does not count
    // them as new.
    EXPECT_EQ(adventure.CurrentChallengeLevelDpNum, 0);
}

TEST_F(RegionMapTest, ShowsTheNewLevelThenTheCardsAndSurvivesTheirWindowBeingClosedFromOutside) {
    CardRelicController::Instance().AddUnlockShowCard(7);
    Open({2});
    // Level 2 is the second item, index 1. It keeps its lock until it has been shown opening.
    EXPECT_TRUE(game.Find("ListLevelItems/1/lock"));
    game.PressBack();
    ASSERT_TRUE(OpensSoon("CardRelicUnlockShowView"));
    EXPECT_FALSE(game.Find("ListLevelItems/1/lock"));
    // Closes the cards' window without a tap on it; the map has to go on all the same and drop its
    // mask.
    UIManager::Instance().CloseAllUIAboveUI<RegionMainView>();
    EXPECT_TRUE(TakesInputSoon());
}

TEST_F(RegionMapTest, StarsFlyInAndOnlyGrantedRewardsAreShown) {
    for (const int quest : {2011, 2012}) game.Command(Format("quest $player {0} Rewarded", quest));
    for (const int quest : {711, 712}) game.Command(Format("quest $player {0} Completed", quest));
    game.LogInAgain();
    game.ReturnToHall();
    // Opening the map claims the completed quests by itself. When that is refused, no reward may
    // be shown.
    game.RefuseNext("RewardQuest");
    Open();
    EXPECT_TRUE(TakesInputSoon());
    EXPECT_FALSE(game.IsOpen("RewardView"));
    UIManager::Instance().Close<RegionMainView>();

    AdventureController::Instance().RecordChallengeLevelID = 1;
    AdventureController::Instance().CurrentChallengeLevelDpNum = 2;
    Open();
    // The text starts without the 2 stars just won (2 - 2 = 0) and stands at 2 when the rewards
    // come.
    EXPECT_EQ(game.Text("TxtRegionDPProcess"), "0/6");
    ASSERT_TRUE(OpensSoon("RewardView"));
    EXPECT_EQ(game.Text("TxtRegionDPProcess"), "2/6");
    // Two quests were completed, so two reward windows follow one another, for 2 and for 4 stars.
    for (const char* stars : {"2", "4"}) {
        game.Run(1);
        EXPECT_NE(game.Text("RewardView/Txt").find(stars), std::string::npos);
        game.Tap("RewardView/BlackBackground");
    }
    EXPECT_TRUE(TakesInputSoon());
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(RegionMapTest, AStarBoxThatWasRefusedIsClaimedWithATap) {
    for (const int quest : {2011, 2012}) game.Command(Format("quest $player {0} Rewarded", quest));
    game.Command("quest $player 711 Completed");
    game.LogInAgain();
    game.ReturnToHall();
    game.RefuseNext("RewardQuest");
    Open();
    ASSERT_TRUE(TakesInputSoon());
    EXPECT_FALSE(game.IsOpen("RewardView"));
    const auto state = [&] {
        return game.Find("ListRegionDiffReward/0")->AsComponent()->GetController("CtrlState")->SelectedIndex();
    };
    EXPECT_EQ(state(), 1) << "waits";
    // The box has to outlast two refusals, one on opening the map and one on a tap, and stays at
    // state 1 until a tap succeeds.
    game.RefuseNext("RewardQuest");
    game.Tap("ListRegionDiffReward/0");
    EXPECT_EQ(state(), 1);
    game.Tap("ListRegionDiffReward/0");
    ASSERT_TRUE(OpensSoon("RewardView"));
    game.BackOutUntil([&] { return !game.IsOpen("RewardView"); });
    game.Run(1);
    EXPECT_EQ(state(), 2) << "claimed";
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(RegionMapTest, ARefusedStartLeavesTheWindowUsable) {
    LevelWndView::Show(2);
    game.RefuseNext("StartFight");
    // This start goes through the controller, past the button, and is refused; the failed request
    // must not keep the button from starting the fight afterwards.
    AdventureController::Instance().RequestStartFight(2);
    game.Settle();
    game.BackOutUntil([&] { return !game.IsOpen("MessageBoxView"); });
    game.Tap("BtnFight1_1");
    EXPECT_TRUE(game.RunUntil([&] { return game.IsInBattle(); }));
}

using FinishedRegionTest = AdvancedTest;

TEST_F(FinishedRegionTest, TheNextLevelIsTheFirstThatCanBePassedWithoutGettingHarder) {
    using config::DifficultyType;
    using Levels = std::vector<int32_t>;
    const Levels all{1, 2, 3, 4, 5, 11, 12, 13, 21, 22, 23};
    // An id in neither passed nor open is locked. After region 1, level 3 comes before the harder
    // 11. After region 3 the answer is the locked 5, not the open 11; once 1 to 5 are passed, 11
    // is next. After region 12, the easier 5 is taken while 23 is locked, but an open 23 wins over
    // 11. After region 13 the search turns back to the skipped 21. With everything passed there is
    // no next level, written as 0.
    const struct {
        int32_t region;
        DifficultyType type;
        Levels passed, open;
        int32_t next;
    } cases[] = {
        {1, DifficultyType::Simple, {1, 2}, {3, 11}, 3},
        {3, DifficultyType::Simple, {1, 2, 3, 4}, {11}, 5}, // locked, which the map explains
        {4, DifficultyType::Simple, {1, 2, 3, 4, 5}, {11, 21, 22, 23}, 11},
        {1, DifficultyType::Hard, {1, 2, 11, 12}, {3, 13}, 13},
        {12, DifficultyType::Elite, {1, 2, 3, 4, 21, 22}, {5, 11}, 5},
        {12, DifficultyType::Elite, {1, 2, 3, 4, 5, 21, 22}, {11, 23}, 23},
        {13, DifficultyType::Elite, {1, 2, 3, 4, 5, 22, 23}, {11, 21}, 21},
        {13, DifficultyType::Elite, all, {}, 0},
    };
    const RegionController& regions = RegionController::Instance();
    for (const auto& [region, type, passed, open, next] : cases) {
        for (const int32_t id : all) {
            const Ref<LevelData> level = AdventureController::Instance().GetLevelData(id);
            level->IsPassed = std::ranges::count(passed, id) > 0;
            // The cases share the same level data, so the state left by the case before has to be
            // cleared. Having a progress record is what makes a level open; without one it is
            // locked.
            level->ModeIDToProgressDic.reset();
            if (level->IsPassed || std::ranges::count(open, id) > 0) level->ModeIDToProgressDic.emplace();
        }
        const auto found = regions.NextLevelAfterRegion(*regions.GetRegionData(region), type);
        EXPECT_EQ(found ? found->ID() : 0, next) << "after region " << region;
    }
}

TEST_F(FinishedRegionTest, TheMapLeadsOnByItsButtonAndOnceByItself) {
    game.Command("pass $player 5 21");
    game.LogInAgain();
    game.ReturnToHall();
    EventDispatcher::TriggerEvent(EventDef::LevelFirstPass, 22);
    AdventureController::Instance().SetAsPassed(22, 7);

    RegionController& regions = RegionController::Instance();
    // Passing 22 for the first time makes the map move the selection from 12 to 13. That happens
    // once: after the second opening the selection stays at 12.
    for (const int32_t selected : {13, 12}) { // the second time the player has chosen the finished region
        regions.SetSelectedRegionID(12);
        RegionMainView::Show(12);
        game.Settle();
        ASSERT_TRUE(game.RunUntil([&] { return !game.Find("RegionMainView/mask"); }, 5));
        game.PressBack();
        EXPECT_EQ(regions.SelectedRegionID(), selected);
    }
    RegionMainView::Show(12);
    game.Settle();
    game.Run(1);
    game.Tap("RegionMainView/BtnNextRegion");
    game.Settle();
    EXPECT_EQ(RegionMainView::ShownRegionID(), 13);
}

using LevelWindowTest = AdvancedTest;

TEST_F(LevelWindowTest, AChallengeLevelStartsOnlyWithExactlyItsMaximumPoints) {
    const auto level = AdventureController::Instance().GetLevelData(11); // 2 points
    level->SetCustomChallengeItemList({});
    LevelWndView::Show(11);
    game.Tap("BtnSetChallenge");
    game.Tap("ListCustomChallenge/0/btnDifficultyIncrease");
    // The level has 1 of its 2 points now, so the fight button must not send a request.
    const int starts = game.RequestCount("StartFight");
    game.Tap("BtnFight2_1");
    EXPECT_EQ(game.RequestCount("StartFight"), starts);

    // 1 + 2 would be 3, above the maximum of 2, so this tap changes nothing. The tap on item 3
    // adds 1 and makes exactly 2.
    game.Tap("ListCustomChallenge/4/btnDifficultyIncrease"); // worth 2
    EXPECT_EQ(level->GetSumChallengeValue(), 1);
    game.Tap("ListCustomChallenge/3/btnDifficultyIncrease");
    EXPECT_FALSE(ChallengeSetting(11, 4).Up().IsAllowed);
    game.Tap("BtnFight2_1");
    EXPECT_TRUE(game.RunUntil([&] { return game.IsInBattle(); }));
}

TEST_F(LevelWindowTest, AllChallengesCanBeTakenOff) {
    const auto points = [] { return AdventureController::Instance().GetLevelData(11)->GetSumChallengeValue(); };
    const auto setFirst = [&](const char* button) {
        LevelWndView::Show(11);
        game.Tap("BtnSetChallenge");
        game.Tap(std::string("ListCustomChallenge/0/") + button);
        game.PressBack();
        game.Tap("MessageBoxView/btnYes");
        // Logging in again lets points() tell what was saved, not what the window left behind on
        // the client.
        game.LogInAgain();
        game.ReturnToHall();
    };
    AdventureController::Instance().GetLevelData(11)->SetCustomChallengeItemList({});
    setFirst("btnDifficultyIncrease");
    EXPECT_EQ(points(), 1);
    setFirst("btnDifficultyReduce");
    EXPECT_EQ(points(), 0);
}

TEST_F(LevelWindowTest, DiscardedSettingsAreRestored) {
    const auto level = AdventureController::Instance().GetLevelData(11);
    level->SetCustomChallengeItemList({{1, 1}});
    LevelWndView::Show(11);
    game.Tap("BtnSetChallenge");
    game.Tap("ListCustomChallenge/0/btnDifficultyReduce");
    game.PressBack();
    game.Tap("MessageBoxView/btnNo");
    // Answering No undoes the reduction: the sum is back at 1 instead of 0.
    EXPECT_EQ(level->GetSumChallengeValue(), 1);
    EXPECT_TRUE(game.Find("BtnSetChallenge"));
}

TEST_F(LevelWindowTest, TheChapterSelectorOpensOnTheCurrentChapterAndSelectsAnother) {
    RegionController::Instance().SetSelectChapter(1, 1);
    ChapterSelectorView::Show(346);
    EXPECT_TRUE(game.Find("ListChapter/2/go"));
    game.Tap("ListChapter/1/BtnDiffculty1"); // stays here
    EXPECT_TRUE(game.IsOpen("ChapterSelectorView"));
    game.Run(1); // until the chapter is in focus
    // A tap on the entry itself selects its chapter and closes the window, unlike the tap on its
    // difficulty button above.
    game.Tap("ListChapter/1");
    EXPECT_FALSE(game.IsOpen("ChapterSelectorView"));
    EXPECT_EQ(RegionController::Instance().SelectedChapterDifficulty()->ID, 2);
}

} // namespace
} // namespace client
