/*
 * Opens the settings from the hall and then the language and game windows from there.
 */
#include "tour/Tour.h"

namespace client {

TOUR(Settings, Windows, Beginner) {
    game.Tap("HallView/BtnSetting");
    tour.Look("SystemSettingView");
    game.Tap("BtnLanguageSwitch");
    tour.Visit("LanguageSwitchWnd");
    game.Tap("BtnGameSetting");
    tour.Visit("GameSettingView");
}

} // namespace client
