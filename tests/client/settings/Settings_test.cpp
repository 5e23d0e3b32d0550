#include "client/services/Prefs.h"
#include "client/support/GameTest.h"
#include "framework/mvc/UIID.h"
#include "platform/Application.h"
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
    check();
    game.Run(2);
    Prefs::Reset();
    Prefs::Load();
    check();
}

TEST_F(SettingsTest, TheLowBatteryModeSetsAllThree) {
    game.Tap("HallView/BtnSetting");
    game.Tap("SystemSettingView/BtnGameSetting");
    game.Tap("LowBatteryBtn");
    EXPECT_EQ(Prefs::Data().GraphicsQuality, GraphicsQuality::Low);
    game.Tap("LowBatteryBtn");
    EXPECT_EQ(Prefs::Data().GraphicsQuality, GraphicsQuality::Middle);
    EXPECT_EQ(Prefs::Data().ScreenResolution, ScreenResolution::High);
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
