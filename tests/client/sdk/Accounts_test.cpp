#include "SdkTest.h"
#include "client/features/tokens/TokenController.h"
#include "client/sdk/PlatformBridge.h"
#include "client/ui/boot/BindAccountPopupView.h"
#include "config/enums/Token.h"
#include "platform/draw/Picture.h"
#include "platform/system/Device.h"
#include "platform/ui/Element.h"

namespace client {
namespace {

struct EditionTest : testing::TestWithParam<const char*> {};
INSTANTIATE_TEST_SUITE_P(Accounts, EditionTest,
                         testing::Values("AndroidNVAccount", "AndroidNVTWAccount", "IosNvAbroadAccount",
                                         "IosNVAccount"));

TEST_P(EditionTest, LogsInAndSurvivesBrokenReplies) {
    const KeptSdkSettings kept;
    SdkSettings::Instance().AccountModule = GetParam();
    TestGame game(TestAccount::Beginner);
    EXPECT_TRUE(game.IsInHall());
    EXPECT_FALSE(game.HasLogged("jsonStr"));
    for (const char* reply : {"", "[", R"({"access_token": "hush", "extra": "{\"token\": 3}"})"})
        PlatformUtil::Instance().Receive("OnLoginSuccess", reply);
    EXPECT_FALSE(game.HasLogged("hush"));
    EXPECT_TRUE(game.TakeExceptions().empty());
}

using AccountTest = SdkTest;

TEST_F(AccountTest, WithoutAnSdkTheDeviceIsTheUser) {
    const Ref<BaseAccountModule> account = CreateAccountModule("DefaultAccount");
    EXPECT_EQ(account->UserInfo(), nullptr);
    account->Login();
    EXPECT_EQ(account->UserInfo()->UserID, platform.GetUserID());
}

TEST_F(AccountTest, BindingGrantsItsRewardOnce) {
    const auto drops = [] { return TokenController::Instance().GetToken(config::Token{1}); };
    const int32_t before = drops();
    for (const int32_t expected : {0, 50, 50}) {
        if (expected == 0) game.RefuseNext("RewardPlayerBind");
        BindAccountPopupView::Show(Action());
        game.Tap("ButtonGoBind");
        game.Tap("PreMessageBoxView/btnYes");
        game.Run(1);
        EXPECT_FALSE(game.IsOpen(UIID::BindAccountPopupView));
        EXPECT_EQ(drops() - before, expected);
        game.ReturnToHall();
    }
    EXPECT_EQ(game.HoldingsDifferences(), "");
}

TEST_F(AccountTest, TheServiceAddressIsCopiedAndPrivacyLinksReachThePlatform) {
    platform.OpenServiceChat();
    game.Tap("BtnCopy");
    EXPECT_EQ(Device::Clipboard(), game.Text("TxtMail"));
    game.Tap("CustomerServiceView/BtnClose");

    PlatformUtil::ManualShowPrivacy();
    game.Run(1);
    for (const char* target : {"59", "59x", ""}) game.Find("ContentTxt")->OnClickLink().Call(std::string(target));
    EXPECT_EQ(host.lastArgs["CallExtensionFunc"].at(0).Unbox<int32_t>(), 59);
    EXPECT_TRUE(game.HasLogged("解析url失败: 59x"));
}

TEST_F(AccountTest, AScreenshotIsSavedAndShownToTheGallery) {
    ASSERT_TRUE(PlatformBridge::SaveScreenShot(*Make<Picture>(32, 16, Color::White())));
    const std::filesystem::path file = host.lastArgs["ScanFile"].at(0).Unbox<std::string>();
    EXPECT_EQ(file.parent_path(), PlatformBridge::PhotoAlbumPath());
    EXPECT_EQ(Picture::Load(file)->Width(), 32);
}

} // namespace
} // namespace client
