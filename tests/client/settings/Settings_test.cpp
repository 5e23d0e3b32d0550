#include "client/archive/Archive.h"
#include "client/features/items/fly/views/FlyTokenRootView.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/services/AudioManager.h"
#include "client/services/Prefs.h"
#include "client/support/GameTest.h"
#include "client/support/Panes.h"
#include "client/support/ShownRun.h"
#include "network/SandboxServer.h"
#include "platform/Application.h"
#include "platform/system/Device.h"
#include "platform/ui/Element.h"

namespace client {
namespace {

using engine::GraphicsQuality;
using engine::ScreenResolution;
using SettingsTest = BeginnerTest;

TEST_F(SettingsTest, PreferencesApplyAtOnceAndSurviveARestart) {
    game.Tap("HallView/BtnSetting");
    game.Tap("SystemSettingView/BtnGameSetting");
    for (const auto* name : {"SoundBtn", "MusicBtn", "BtnFixJoystick", "FigureBtn", "StateBarBtn", "DroppedBtn",
                             "SpecialSkillPosBtn_1", "LowBatteryBtn"})
        game.Tap(std::string("GameSettingView/") + name);
    EXPECT_EQ(Application::Current().FrameRate(), 30);

    // A choice by hand ends the low-battery mode, and changes nothing else.
    game.Tap("GameSettingView/PictureQualityBtn_2");
    EXPECT_FALSE(Prefs::Data().LowBatteryPattern);
    const auto check = [] {
        const GameSetting& now = Prefs::Data();
        EXPECT_TRUE(now.EffectMute && now.MusicMute && now.IsJoystickFixed);
        EXPECT_TRUE(now.HideFigure && now.HideStateBar && now.HideDropItem);
        EXPECT_EQ(now.SpecialSkillPos, SpecialSkillPos::Right);
        EXPECT_EQ(now.GraphicsQuality, GraphicsQuality::High);
        EXPECT_EQ(now.ScreenResolution, ScreenResolution::Low);
        EXPECT_FALSE(now.HighFPS);
    };
    const auto checkEffects = [] {
        EXPECT_EQ(AudioManager::Instance().EffectVolume(), 0);
        EXPECT_EQ(AudioManager::Instance().MusicVolume(), 0);
        EXPECT_EQ(Application::Current().FrameRate(), 30);
        EXPECT_EQ(engine::Settings::Instance().GraphicsQuality(), GraphicsQuality::High);
        EXPECT_EQ(engine::Settings::Instance().ScreenResolution(), ScreenResolution::Low);
    };
    check();
    checkEffects();
    game.Run(2);
    Prefs::Reset();
    AudioManager::Instance().SetEffectVolume(1);
    engine::Settings::Instance().SetGraphicsQuality(GraphicsQuality::Low);
    Prefs::Load();
    check();
    checkEffects();
    game.LogInAgain();
    check();
    checkEffects();
    game.Tap("HallView/BtnSetting");
    game.Tap("SystemSettingView/BtnGameSetting");
    game.Tap("GameSettingView/SoundBtn");
    EXPECT_EQ(AudioManager::Instance().EffectVolume(), ARPGBasicConfig::Instance().SoundVolume);
}

TEST_F(SettingsTest, ARunFollowsThePauseMenusSettingsAtOnce) {
    ShownRun run(game, {.level = 1});
    ASSERT_TRUE(run.PlayUntil(ShownRun::IsFighting));
    const auto* stick = Pane<ui::Component>("VirtualJoystickView");
    ASSERT_TRUE(stick && stick->GetController("CtrlSpecialPos"));
    EXPECT_EQ(stick->GetController("CtrlSpecialPos")->SelectedIndex(), 0);
    game.PressBack();
    game.Tap("PauseView/ButtonSettings");
    game.Tap("GameSettingView/SpecialSkillPosBtn_1");
    game.Tap("GameSettingView/LowBatteryBtn");
    EXPECT_EQ(stick->GetController("CtrlSpecialPos")->SelectedIndex(), 1);
    EXPECT_EQ(Application::Current().FrameRate(), 30);
    ASSERT_TRUE(game.BackOutUntil([&] { return !game.IsOpen("PauseView"); }));
    run.Play(3);
    run.Leave();
}

TEST_F(SettingsTest, TheLowBatteryModeSetsAllThreeAndGivesThemBack) {
    game.Tap("HallView/BtnSetting");
    game.Tap("SystemSettingView/BtnGameSetting");
    game.Tap("PictureQualityBtn_2");
    const ScreenResolution resolution = Prefs::Data().ScreenResolution;
    game.Tap("LowBatteryBtn");
    EXPECT_EQ(Prefs::Data().GraphicsQuality, GraphicsQuality::Low);
    EXPECT_EQ(Application::Current().FrameRate(), 30);
    game.Tap("LowBatteryBtn");
    EXPECT_EQ(Prefs::Data().GraphicsQuality, GraphicsQuality::High);
    EXPECT_EQ(Prefs::Data().ScreenResolution, resolution);
    EXPECT_EQ(Application::Current().FrameRate(), 60);
}

TEST_F(SettingsTest, AnotherLanguageRestartsTheClientInIt) {
    using config::LanguageSwitch;
    game.Tap("HallView/BtnSetting");
    game.Tap("SystemSettingView/BtnLanguageSwitch");
    game.Tap("ListLanguages/1");
    game.Tap("MessageBoxView/btnNo");
    EXPECT_EQ(Prefs::UILanguage(), LanguageSwitch::ChineseSimplified);
    game.Tap("ListLanguages/1");
    game.Tap("MessageBoxView/btnYes");
    EXPECT_EQ(Prefs::UILanguage(), LanguageSwitch::English);
    EXPECT_FALSE(game.IsInHall());
}

// The new language applies to open windows, to texts from the server, and to the next start.
TEST_F(SettingsTest, TheOtherLanguageIsInAllWindowsAfterwards) {
    game.Tap("BtnMail");
    EXPECT_TRUE(game.Shows("睡前的点心"));
    game.PressBack();
    FlyTokenRootView::Show(); // stays open from the first reward on
    game.Tap("HallView/BtnSetting");
    game.Tap("SystemSettingView/BtnLanguageSwitch");
    game.Tap("ListLanguages/1");
    game.Tap("MessageBoxView/btnYes");
    game.LogInAgain();
    for (const char* button : {"HallView/BtnSetting", "BtnMail", "HallView/ComPlayerIcon"}) {
        game.ReturnToHall();
        game.Tap(button);
        for (const char* text : {"设置", "邮件", "睡前的点心", "玩家信息"}) EXPECT_FALSE(game.Shows(text)) << text;
    }
    game.ReturnToHall();
    game.Tap("BtnMail");
    EXPECT_TRUE(game.Shows("A Bedtime Snack"));
    FlyTokenRootView::Show()->ShowKnapsack({});
    game.Run(0.5);
    EXPECT_EQ(game.Text("FlyTokenRootView/txt"), "Bag");
}

TEST_F(SettingsTest, ButtonsFollowTheServersSwitches) {
    game.Tap("HallView/BtnSetting");
    game.Tap("SystemSettingView/CopyBtn");
    EXPECT_EQ(Device::Clipboard(), std::to_string(game.PlayerID()));
    EXPECT_TRUE(game.IsOpen("TipsView"));
    ASSERT_TRUE(game.Find("BtnSecretKey"));
    game.Command(R"(push $player UpdateGlobalSetting {"disableSecretOrder": true, "disableLanguageSwitch": true})");
    EXPECT_FALSE(game.Find("BtnSecretKey"));
    EXPECT_FALSE(game.Find("BtnLanguageSwitch"));
    EXPECT_TRUE(game.Find("BtnGameSetting"));
}

TEST_F(SettingsTest, LoggingOutLeadsToTheLogin) {
    game.Tap("HallView/BtnSetting");
    game.Tap("SystemSettingView/BtnLogout");
    EXPECT_FALSE(game.IsInHall());
    EXPECT_TRUE(game.RunUntil([&] { return game.Find("LoginView/StartButton") != nullptr; }));
    EXPECT_GE(game.RequestCount("ReqLogout"), 1);
}

TEST_F(SettingsTest, ClearedDataStaysCleared) {
    const auto mark = [] { return Archive::LoadValue("Test", "Mark", ArchiveType::Player, 0); };
    game.Tap("HallView/BtnSetting");
    Archive::SaveValue(1, "Test", "Mark", ArchiveType::Player, true);
    game.Tap("SystemSettingView/BtnClearArchive");
    game.Tap("MessageBoxView/btnNo");
    EXPECT_TRUE(game.IsInHall());
    EXPECT_EQ(mark(), 1);
    game.Tap("SystemSettingView/BtnClearArchive");
    Archive::SaveValue(2, "Test", "Mark", ArchiveType::Player); // still queued when the files go
    game.Tap("MessageBoxView/btnYes");
    EXPECT_FALSE(game.IsInHall());
    game.Run(3);
    game.LogInAgain();
    EXPECT_EQ(mark(), 0);
}

TEST_F(SettingsTest, SevenQuickTapsOnTheVersionOfferFightsWithOthers) {
    game.Tap("HallView/BtnSetting");
    const auto tapVersion = [this](int count) {
        for (int i = 0; i < count; i++) game.Find("SystemSettingView/TxtVersion")->FireClick();
    };
    tapVersion(6);
    game.Run(0.5);
    tapVersion(6);
    EXPECT_EQ(game.Find("SystemSettingView/BtnPVE"), nullptr);
    tapVersion(1);
    EXPECT_NE(game.Find("SystemSettingView/BtnPVE"), nullptr);
}

} // namespace
} // namespace client
