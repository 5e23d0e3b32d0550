#include "client/features/daily/battlepass/BattlePassController.h"
#include "client/features/daily/battlepass/views/BattlePassPopups.h"
#include "client/features/daily/battlepass/views/BattlePassView.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/run/RogueLikeGame.h"
#include "client/support/Elements.h"
#include "client/support/GameTest.h"
#include "framework/mvc/UIManager.h"
#include "network/SandboxServer.h"
#include "platform/ui/List.h"

namespace client {

class HeroTrialLevelMain;

namespace {

class BattlePassTest : public GameTest {
protected:
    BattlePassTest() : GameTest(TestAccount::Advanced) {}

    static ActivityModuleBattlePass& Pass() {
        return *BattlePassController::Instance().ActiveBattlePassData()->BattlePassModule;
    }
    void BuyLevels(int32_t levels) {
        game.Tap("BattlePassView/BtnPurchaseLevel");
        for (int32_t i = 1; i < levels; i++) game.Tap("BtnAdd");
        game.Tap("BattlePassPurchaseLevelView/BtnPurchase");
    }
};

TEST_F(BattlePassTest, LevelsAndTiersAreBoughtAndTheirRewardsClaimed) {
    BattlePassView::Show();
    const int32_t gems = TokenController::Instance().GetToken(config::Token::Gem);
    game.RefuseNext("ReqBuyBattlePassLevel");
    BuyLevels(3);
    EXPECT_EQ(Pass().PassLevel(), 1);
    EXPECT_EQ(TokenController::Instance().GetToken(config::Token::Gem), gems);
    game.ReturnToHall();
    BattlePassView::Show();
    BuyLevels(3);
    EXPECT_FALSE(game.IsOpen("BattlePassPurchaseLevelView"));
    EXPECT_EQ(Pass().PassLevel(), 4);
    EXPECT_EQ(TokenController::Instance().GetToken(config::Token::Gem), gems - 150);

    game.Tap("ListPassLevel/0/ListFreeTier/0");
    EXPECT_TRUE(game.IsOpen("GeneralRewardView"));
    game.PressBack();
    game.Tap("ListPassLevel/0/ListFreeTier/0");
    EXPECT_TRUE(game.Shows("已经领过了"));
    // A tier that isn't bought only tells what it would give.
    game.Tap("ListPassLevel/0/ListPaidTier1/0");
    EXPECT_FALSE(Pass().IsReceivedReward(0, PassTier::Junior));
    game.PressBack();

    game.Tap("BtnBuyPassTier1");
    const auto kinds = [&](std::string_view list) { return dynamic_cast<ui::List&>(*game.Find(list)).NumItems(); };
    EXPECT_EQ(kinds("BattlePassPurchaseView/ListReward"), 1); // the first four levels only bring gold
    EXPECT_EQ(kinds("BattlePassPurchaseView/ListUnlock"), 2);
    game.Tap("BattlePassPurchaseView/BtnPurchase");
    EXPECT_TRUE(Pass().IsPurchased(PassTier::Junior));
    game.ReturnToHall();
    game.Tap("BtnBattleEntry");
    EXPECT_FALSE(Pass().HasUnReceivedReward()) << "claimed with the same tap";
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(BattlePassTest, ExperienceBeyondTheLastLevelBringsExtraRewards) {
    BattlePassView::Show();
    BattlePassController::Instance().RequestPurchaseLevel(Pass().MaxLevel() - 1);
    game.Settle();
    ASSERT_TRUE(Pass().IsMaxLevel());
    game.Command("errands $player 13");
    BattlePassController::Instance().OnPassDay();
    game.Settle();
    EXPECT_EQ(Pass().PassExp(), 13);
    EXPECT_TRUE(Pass().CanReceiveExtraReward());
    BattlePassController::Instance().RequestExtraReward();
    game.Settle();
    EXPECT_FALSE(Pass().CanReceiveExtraReward());
    EXPECT_EQ(Pass().PassExp(), 13);
    // A tier that is bought later gets the extra rewards of before.
    BattlePassController::Instance().OnTierPurchased(PassTier::Senior);
    EXPECT_TRUE(Pass().CanReceiveExtraReward());
}

// Daily quests that weren't claimed bring their experience when the day ends.
TEST_F(BattlePassTest, ADaysExperienceArrivesAfterARefusalAndAfterALostReply) {
    game.Command("quest $player 101 Completed");
    game.RefuseNext("ReqBattlePassData");
    game.PassServerTime(24 * 3600);
    EXPECT_EQ(game.HoldingsDifferences(), "");

    // The server has answered with the state of the old day, but the reply comes with the next connection.
    game.Server().Command("misbehave cut=1");
    BattlePassController::Instance().OnPassDay();
    game.Run(0.1);
    game.Server().Command("misbehave");
    game.Server().Command(Format("errands {0} 1", game.PlayerID()));
    BattlePassController::Instance().OnPassDay();
    game.Settle();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(BattlePassTest, AHastyFingerPaysAndClaimsOnce) {
    const auto tapThrice = [&](ui::Element* element) {
        const std::optional<Vector2> point = element ? Elements::ReachablePoint(*element) : std::nullopt;
        ASSERT_TRUE(point);
        for (int tap = 0; tap < 3; tap++)
            for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) Elements::Touch(phase, *point);
        game.Run(1);
        game.Settle();
    };
    const int32_t coins = TokenController::Instance().GetToken(config::Token::VorlaCoin);
    BattlePassView::Show();
    game.Tap("BtnBuyPassTier1");
    game.Run(1);
    tapThrice(game.Find("BattlePassPurchaseView/BtnPurchase"));
    EXPECT_EQ(TokenController::Instance().GetToken(config::Token::VorlaCoin), coins - 30);

    BattlePassController::Instance().RequestPurchaseLevel(Pass().MaxLevel() - 1);
    game.Settle();
    game.Command("errands $player 13");
    BattlePassController::Instance().OnPassDay();
    game.ReturnToHall();
    BattlePassView::Show();
    auto& levels = dynamic_cast<ui::List&>(*game.Find("ListPassLevel"));
    levels.ScrollToView(Pass().MaxLevel());
    game.Run(1);
    tapThrice(levels.GetChildAt(levels.NumChildren() - 1).Get()); // the extra rewards
    EXPECT_EQ(game.RequestCount("ReqBattlePassMoreReward"), 1);
    EXPECT_FALSE(Pass().CanReceiveExtraReward());
    game.ReturnToHall();
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(BattlePassTest, TheWindowsCloseWithTheSeason) {
    BattlePassView::Show();
    game.Tap("BattlePassView/BtnPurchaseLevel");
    game.Command("festival 5 0");
    game.Run(1);
    EXPECT_FALSE(game.IsOpen("BattlePassPurchaseLevelView"));
    EXPECT_FALSE(game.IsOpen("BattlePassView"));
    EXPECT_FALSE(game.Find("BtnBattleEntry"));
    const int requests = game.RequestCount("ReqBattlePassData");
    BattlePassController::Instance().OnPassDay();
    EXPECT_EQ(game.RequestCount("ReqBattlePassData"), requests);
}

TEST_F(BattlePassTest, OnlyWhatTheServerCallsClaimedIsClaimed) {
    Pass().RefreshByBattlePassActivityData({.Lv = 3, .GradeData = {{0, {.LvReward = {{1, true}, {2, true}}}}}});
    Pass().RefreshByBattlePassActivityData({.Lv = 3, .GradeData = {{0, {.LvReward = {{2, false}, {3, false}}}}}});
    EXPECT_TRUE(Pass().IsReceivedReward(0, PassTier::Free));
    EXPECT_FALSE(Pass().IsReceivedReward(1, PassTier::Free));
    EXPECT_FALSE(Pass().IsReceivedReward(2, PassTier::Free));
}

TEST_F(BattlePassTest, ALockedTrialTellsWhatItWaitsFor) {
    UIManager::Instance().Show<HeroTrialLevelMain>(std::vector<int32_t>{152});
    game.Tap("ListLevel/0/BtnEnterTrialFight");
    EXPECT_TRUE(game.IsOpen("TipsView"));
    EXPECT_FALSE(game.IsInBattle());
    EXPECT_EQ(game.RequestCount("StartFight"), 0);
}

TEST_F(BattlePassTest, ATrialLeadsBackToTheListOfTrials) {
    BattlePassView::Show();
    game.Tap("BtnHeroTrial");
    game.Tap("HeroTrialLevelMain/ListLevel/0/BtnEnterTrialFight");
    ASSERT_TRUE(game.RunUntil([&] { return game.IsInBattle(); }));
    game.Run(3);
    RogueLikeGame::Instance().RequestQuit(QuitReason::Manual, false);
    ASSERT_TRUE(game.BackOutUntil([&] { return game.IsInHall(); }));
    EXPECT_TRUE(game.RunUntil([&] { return game.IsOpen("HeroTrialLevelMain"); }, 5));
    game.PressBack();
    EXPECT_TRUE(game.IsOpen("BattlePassView"));
}

} // namespace
} // namespace client
