#include "client/features/adventure/challenge/ChallengeEvents.h"
#include "client/features/adventure/map/ChallengeController.h"
#include "client/features/adventure/map/MapUnlockShows.h"
#include "client/features/daily/exposure/ExposurePositionActivityController.h"
#include "client/features/hall/home/views/HallView.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/progress/reddots/RedPointController.h"
#include "client/support/GameTest.h"
#include "config/enums/ItemChangeReason.h"
#include "framework/mvc/ViewCmd.h"
#include "framework/reddot/RPath.h"

namespace client {
namespace {

class ChallengePageTest : public GameTest {
protected:
    ChallengePageTest() : GameTest(TestAccount::Beginner, {.commands = {"pass $player 3"}}) {}
    void OpenPage() {
        HallView::Current()->SwitchToPage(HallNavItem::Challenge, false);
        game.Run(1.5);
    }
};

TEST_F(ChallengePageTest, ALockedModeTellsWhatIsMissing) {
    OpenPage();
    game.Tap("ComBossRush");
    EXPECT_TRUE(game.Shows("先通过“长积木的林子”"));
    EXPECT_TRUE(game.IsInHall());
    EXPECT_FALSE(game.Find("BtnElementEntry"));
    game.Tap("ComBranchLevel");
    EXPECT_TRUE(game.IsOpen("BranchRegionMainView"));
}

TEST_F(ChallengePageTest, ANewModeLooksLockedUntilItsShowHasPlayed) {
    game.Command("win $player 4");
    ShowSysManager::Instance().TryAddSys<ChallengeUnlockShow>().Data = {ChallengeType::BranchLevel,
                                                                        ChallengeType::ElementRegion};
    SendViewCmd(UICMD::RefreshChallengeBtnRedDot);
    HallView::Current()->SwitchToPage(HallNavItem::Challenge, false);
    game.Step(0.02);
    EXPECT_TRUE(game.Find("ComBranchLevel/lock"));
    game.Run(2);
    EXPECT_FALSE(game.Find("ComBranchLevel/lock"));
    EXPECT_TRUE(ShowSysManager::Instance().TryGetSys<ChallengeUnlockShow>()->Data.empty());
}

using ChallengeDotsTest = AdvancedTest;

TEST_F(ChallengeDotsTest, ASideWayForFullAdvancedEnergyLightsTheDot) {
    const auto isOn = [] { return RedPointController::Instance().IsActive(RPath::HallChallengeBtn_BranchLevelSlot); };
    game.Run(0.1);
    EXPECT_TRUE(isOn());
    TokenController& tokens = TokenController::Instance();
    tokens.UseToken(config::Token::AdvancedEnergy, 1, config::ItemChangeReason::Other);
    game.Run(0.1);
    EXPECT_FALSE(isOn());
}

using ExposureTest = AdvancedTest;

TEST_F(ExposureTest, OnlyUnreadPromotionsLightTheDot) {
    ExposurePositionActivityController& promotions = ExposurePositionActivityController::Instance();
    const auto push = [&](std::string_view ids) {
        game.Command(Format("push $player UpdateGlobalSetting {{\"exposurePosition\": [{0}]}}", ids));
    };
    const auto isOn = [] { return RedPointController::Instance().IsActive(RPath::ExposurePosition); };
    push(R"({"id": 1, "title": "One"}, {"id": 2, "label": "HotLabel"})");
    ASSERT_EQ(promotions.GetData().size(), 2);
    EXPECT_EQ(promotions.GetData()[1].Tag, ExposurePositionActivityData::TagType::Hot);
    promotions.SetDataReadStatus(promotions.GetData()[0]);
    EXPECT_TRUE(isOn());
    promotions.SetDataReadStatus(promotions.GetData()[1]);
    EXPECT_FALSE(isOn());
    push(R"({"id": 2})");
    EXPECT_FALSE(isOn());
    push(R"({"id": 1}, {"id": 2})"); // left the list and came back
    EXPECT_TRUE(isOn());
}

} // namespace
} // namespace client
