// Redeem codes, from the text that the player enters to the rewards.
#include "client/features/hall/redeem/RewardSecretController.h"
#include "client/features/hall/redeem/RewardSecretUtility.h"
#include "client/features/hall/redeem/views/SecretKeyView.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/support/GameTest.h"
#include "client/support/HastyFinger.h"
#include "network/SandboxServer.h"
#include "platform/input/Devices.h"
#include "platform/system/Device.h"

namespace client {
namespace {

TEST(RedeemText, HasOneCodeALine) {
    using namespace RewardSecretUtility;
    const std::string text = " AB C\r\n\r\nabc\nABC\rabc ";
    EXPECT_EQ(String2Set(text), (std::vector<std::string>{"ABC", "abc"}));
    EXPECT_EQ(GetCount(text), 4);
    EXPECT_EQ(GetCount(" \r\n "), 0);
}

struct RedeemTest : BeginnerTest {
    static int32_t Gems() { return TokenController::Instance().GetToken(config::Token::Gem); }
};

TEST_F(RedeemTest, ASingleCodeIsRetriedAfterARefusalAndWorksOnce) {
    const int32_t before = Gems();
    SecretKeyView::Show();
    game.Type("InputSecretKey", "LULLABY");
    game.RefuseNext("RewardSecretOrder");
    game.Tap("BtnCheck");
    EXPECT_EQ(Gems(), before);
    game.Tap("BtnCheck"); // still cooling down
    EXPECT_EQ(game.RequestCount("RewardSecretOrder"), 1);
    game.PassServerTime(11);
    game.Run(2);
    game.Tap("BtnCheck");
    EXPECT_EQ(game.RequestCount("RewardSecretOrder"), 2);
    EXPECT_EQ(Gems(), before + 100);
    EXPECT_FALSE(game.IsOpen("SecretKeyView"));
    EXPECT_TRUE(game.IsOpen("GeneralRewardView"));
    EXPECT_FALSE(game.HasLogged("LULLABY"));
    game.ReturnToHall();

    RewardSecretController::Instance().RewardSecret({"lullaby"}); // capitals don't matter
    game.Settle();
    game.Run(0.3);
    EXPECT_TRUE(game.Shows("用过了"));
    EXPECT_EQ(Gems(), before + 100);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(RedeemTest, SeveralCodesShowTheirRewardsAndThenAllResults) {
    game.Command("word EMPTY Token 1 0");
    SecretKeyView::Show();
    game.Type("InputSecretKey", "OWL");
    Devices::Press(Key::Return, true);
    Devices::Press(Key::Return, false);
    Devices::Type("LULLABY");
    game.Settle();
    Device::SetClipboard("EMPTY\nWARMMILK");
    game.Tap("BtnPaste");
    game.Tap("BtnCheck");
    EXPECT_TRUE(game.BackOutUntil([&] { return game.IsOpen("RewardSecretResultView"); }));
    std::string codes;
    for (const RewardSecretResultData& result : RewardSecretController::Instance().TotalList())
        codes += result.SecretKey + " ";
    EXPECT_TRUE(codes.ends_with("OWL ")) << codes;
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(RedeemTest, SeveralRefusedCodesNeedNotBeTypedAgain) {
    SecretKeyView::Show();
    game.Type("InputSecretKey", "OWL\nLULLABY");
    game.RefuseNext("RewardSecretOrder");
    game.Tap("BtnCheck");
    SecretKeyView::Show();
    game.Settle();
    EXPECT_EQ(game.Text("InputSecretKey"), "OWL\nLULLABY\n");
    game.PassServerTime(11);
    game.Run(2);
    game.Tap("BtnCheck");
    EXPECT_TRUE(game.BackOutUntil([&] { return game.IsOpen("RewardSecretResultView"); }));
    game.ReturnToHall();
    SecretKeyView::Show();
    game.Settle();
    EXPECT_EQ(game.Text("InputSecretKey"), "");
}

// The player submits through the settings, with a hasty finger, and the answer is lost with the connection.
TEST_F(RedeemTest, ALostAnswerOrASecondTapRedeemsOnce) {
    const int32_t before = Gems();
    game.Tap("HallView/BtnSetting");
    game.Tap("SystemSettingView/BtnSecretKey");
    game.Type("InputSecretKey", "LULLABY");
    game.Server().Command("misbehave cut=1");
    TapHastily(game, "SecretKeyView/BtnCheck", 3);
    ASSERT_TRUE(game.RunUntil([&] { return game.RequestCount("RewardSecretOrder") > 0; }));
    game.Server().Command("misbehave");
    game.Run(5);
    game.ReturnToHall();
    EXPECT_EQ(Gems(), before + 100);
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(RedeemTest, APastedBookIsCutAndMarkupShownAsItStands) {
    SecretKeyView::Show();
    game.Settle();
    std::string book;
    for (int line = 0; line < 200'000; line++) book += std::to_string(line) + "\n";
    Device::SetClipboard(book);
    game.Tap("BtnPaste");
    game.Tap("BtnPaste");
    EXPECT_LE(game.Text("InputSecretKey").size(), 2000u);
    game.Type("InputSecretKey", book);
    EXPECT_LE(game.Text("InputSecretKey").size(), 2000u);
    game.Type("InputSecretKey", "[b]{0}[/b]\n'; drop table");
    game.Tap("BtnCheck");
    EXPECT_TRUE(game.IsOpen("RewardSecretResultView"));
    EXPECT_TRUE(game.Shows("[b]{0}[/b]"));
    EXPECT_TRUE(game.Shows("';droptable"));
    EXPECT_FALSE(game.HasLogged("droptable"));
}

} // namespace
} // namespace client
