#include "client/activities/ActivityList.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/daily/activities/catching/CatchMonsterActivityController.h"
#include "client/features/daily/activities/catching/CatchMonsterMainWnd.h"
#include "client/features/daily/activities/catching/CatchMonsterQuestMainWnd.h"
#include "client/features/daily/activities/views/PlayerIconDecorator.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/progress/character/AvatarAndPortraitController.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/support/GameTest.h"
#include "client/support/HeadlessRuns.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "platform/ui/Package.h"
#include "ui/CatchMonster.h"

namespace client {
namespace {

using config::Token;

class HuntTest : public GameTest {
protected:
    HuntTest() : GameTest(TestAccount::Advanced) { game.Command("festival 3 1000000"); }

    static CatchMonsterActivityController& Hunts() { return CatchMonsterActivityController::Instance(); }
    void CloseRewards() {
        while (game.IsOpen("GeneralRewardView")) {
            game.PressBack();
            game.Run(1);
        }
    }
};

TEST_F(HuntTest, OnItsLastDayTheQuestsCountDownToItsEnd) {
    game.Command("festival 3 7200");
    CatchMonsterQuestMainWnd::Show();
    EXPECT_EQ(game.Text("ListQuestCategory/0/TxtTime"), game.Text("ListQuestCategory/1/TxtTime"));
}

// Rows of the leaderboard are reused.
TEST_F(HuntTest, APlayerWithoutAFrameShowsNone) {
    const auto icon = ui::Package::Create<ui::CatchMonster::UI_PlayerIcon>();
    PlayerIconDecorator& decorator = *ComponentDecorator::Create<PlayerIconDecorator>(icon.Get());
    decorator.RfsIcon(1, 1);
    EXPECT_TRUE(icon->m_LoaderPlayerAvatarFrame->IsVisibleInParent());
    decorator.RfsIcon(1, AvatarAndPortraitController::GetEmptyAvatarFrameID());
    EXPECT_FALSE(icon->m_LoaderPlayerAvatarFrame->IsVisibleInParent());
}

TEST_F(HuntTest, ARunFromTheWindowBringsHomeAMonster) {
    const int32_t before = Hunts().GetMonsterCount();
    OpenActivityFromHall(game, "网兜季");
    game.Tap("BtnNext");
    game.RefuseNext("StartFight");
    game.Tap("BtnFight");
    EXPECT_FALSE(game.IsInBattle());
    game.ReturnToHall();
    const int32_t energy = TokenController::Instance().GetToken(Token::ActivityCatchMonsterEnergy);

    HeadlessRuns runs([&] { game.Run(1.0 / 30); });
    CatchMonsterMainWnd::Show(); // shows the last region again
    EXPECT_EQ(Hunts().LastRegionID, 2);
    game.Tap("BtnFight");
    ASSERT_TRUE(game.IsInBattle());
    runs.Play();
    ASSERT_TRUE(game.BackOutUntil([&] { return game.IsOpen("CatchMonsterMainWnd"); }));
    EXPECT_EQ(TokenController::Instance().GetToken(Token::ActivityCatchMonsterEnergy), energy - 1);
    EXPECT_GT(Hunts().GetMonsterCount(), before);

    game.Tap("BtnQuestEntry");
    game.Tap("ListQuestCategory/0/ListQuest/0");
    ASSERT_TRUE(game.IsOpen("GeneralRewardView"));
    CloseRewards();
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(HuntTest, TheBrochureKnowsWhatWasCaughtAndPaysForAFullPage) {
    game.Command("give $player Monster 1 1");
    game.LogInAgain();
    CatchMonsterMainWnd::Show();
    game.Tap("BtnHandbook");
    EXPECT_TRUE(Hunts().GetNewCollectState(1));
    game.Tap("ListCategory/1/ListMonster/0"); // not caught yet
    EXPECT_FALSE(game.IsOpen("MonsterBrochureInfo"));
    game.Tap("ListCategory/0/ListMonster/0");
    ASSERT_TRUE(game.IsOpen("MonsterBrochureInfo"));
    EXPECT_FALSE(Hunts().GetNewCollectState(1));
    game.PressBack();
    game.Tap("BtnReward"); // says that the page isn't full
    EXPECT_FALSE(game.IsOpen("GeneralRewardView"));

    game.Command("quest $player 881 Completed");
    game.RefuseNext("RewardQuest");
    game.Tap("BtnReward");
    game.ReturnToHall();
    CatchMonsterMainWnd::Show();
    game.Tap("BtnHandbook");
    game.Tap("BtnReward");
    ASSERT_TRUE(game.IsOpen("GeneralRewardView"));
    CloseRewards();
    EXPECT_EQ(QuestController::Instance().GetQuestState(881), config::QuestState::Rewarded);
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(HuntTest, PointsBringTheirRewardsByThemselves) {
    const int32_t gems = TokenController::Instance().GetToken(Token::Gem);
    game.Command("give $player Token 97 35");
    game.LogInAgain();
    EXPECT_EQ(QuestController::Instance().GetQuestState(883), config::QuestState::Rewarded);
    EXPECT_EQ(TokenController::Instance().GetToken(Token::Gem), gems + 20);
    CatchMonsterMainWnd::Show();
    EXPECT_EQ(game.Text("TxtNextTargetPoint"), "35/80");
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(HuntTest, InAFullBasketTheSmallestMakeRoom) {
    const int32_t space = config::Global::Define()->CatchMonsterItemBagUseSpace;
    game.Command(Format("give $player Monster 1 {0}", space));
    game.LogInAgain();
    game.ReturnToHall();
    Hunts().AddMonster(999999, 5); // unknown
    EXPECT_EQ(Hunts().GetMonster(1)->Num, space);
    ASSERT_TRUE(Hunts().IsBagFull());

    HeadlessRuns runs([&] { game.Run(1.0 / 30); });
    for (const bool isTold : {true, false}) { // once a day
        CatchMonsterMainWnd::Show();
        game.Tap("BtnFight");
        EXPECT_EQ(game.IsOpen("MessageBoxView"), isTold);
        if (isTold) game.Tap("MessageBoxView/btnYes");
        ASSERT_TRUE(game.IsInBattle());
        runs.Play();
        ASSERT_TRUE(game.BackOutUntil([&] { return game.IsOpen("CatchMonsterMainWnd"); }));
        game.ReturnToHall();
    }
    EXPECT_EQ(Hunts().GetMonsterCount(), space);
    EXPECT_LT(Hunts().GetMonster(1)->Num, space);
    EXPECT_EQ(game.HoldingsDifferences(), "");
    game.ReturnToHall();
    AdventureController::Instance().RequestStartFight(1); // other runs don't care
    game.Settle();
    EXPECT_TRUE(game.IsInBattle());
}

TEST_F(HuntTest, AnEndedHuntClosesItsWindowAndTheNextOnePaysForNewPoints) {
    game.Command("give $player Token 97 35");
    game.LogInAgain();
    game.ReturnToHall();
    CatchMonsterMainWnd::Show();
    game.Command("festival 3 0");
    game.Run(1);
    EXPECT_FALSE(game.IsOpen("CatchMonsterMainWnd"));
    game.Command("festival 3 1000000");
    game.Command("give $player Token 97 1");
    game.LogInAgain();
    game.ReturnToHall();
    EXPECT_NE(QuestController::Instance().GetQuestState(883), config::QuestState::Rewarded);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

} // namespace
} // namespace client
