#include "client/features/daily/activities/increase/IncreaseActivityController.h"
#include "client/features/daily/exposure/views/ExposurePositionMain.h"
#include "client/features/progress/privileges/PrivilegeManager.h"
#include "client/support/GameTest.h"
#include "framework/time/TimeUtility.h"

namespace client {
namespace {

using PromotionsTest = AdvancedTest;

TEST_F(PromotionsTest, OnlyPagesThatAskOverHttpsLearnWhoThePlayerIs) {
    const auto isIdentified = [](const std::string& url) {
        return ExposurePositionMain::LinkFor(url).find("role_id=" + std::to_string(10001)) != std::string::npos;
    };
    EXPECT_TRUE(isIdentified("https://a.example/x?GAME_ID=7"));
    EXPECT_FALSE(isIdentified("http://a.example/x?game_id=7"));
    EXPECT_FALSE(isIdentified("https://a.example/game_id"));
    const std::string link = ExposurePositionMain::LinkFor("https://a.example/x?game_id=7#top");
    EXPECT_TRUE(link.ends_with("#top")) << link;
    EXPECT_EQ(link.find(' '), std::string::npos);
}

TEST_F(PromotionsTest, TheBoardFollowsTheServersList) {
    const auto push = [&](std::string_view entries) {
        game.Command(Format("push $player UpdateGlobalSetting {{\"exposurePosition\": [{0}]}}", entries));
    };
    push(
        R"({"id": 1, "title": "One"}, {"id": 2, "title": "Two"}, {"id": 3, "title": "Three", "url": "https://a.example"})");
    ExposurePositionMain::Show();
    game.Tap("ListLabel/2");
    EXPECT_TRUE(game.Find("ExposurePositionMain/BtnGoto"));
    push(R"({"id": 1, "title": "One"})"); // the selected one is gone
    game.Run(0.5);
    EXPECT_FALSE(game.Find("ExposurePositionMain/BtnGoto"));
    push("");
    game.Run(0.5);
    EXPECT_FALSE(game.IsOpen("ExposurePositionMain"));
}

// The sample's benefits begin on Saturday and last two days. The server's clock starts on a Wednesday.
TEST_F(PromotionsTest, WeeklyBenefitsComeAndGo) {
    constexpr auto Benefit = config::Privilege::AFKRewardIncrease;
    std::string days;
    for (int day = 0; day < 11; day++) {
        days += PrivilegeManager::Instance().ContainPrivilege(Benefit) ? 'x' : '.';
        game.PassServerTime(TimeUtility::DaySeconds);
    }
    EXPECT_EQ(days, "...xx.....x");
    EXPECT_FALSE(IncreaseActivityController::Instance().GetIncreaseActivityPrivilegeTypeDes(Benefit).empty());
}

} // namespace
} // namespace client
