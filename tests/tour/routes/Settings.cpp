#include "tour/Tour.h"

namespace client {

TOUR(Settings, Windows, Beginner) {
    game.Tap("HallView/BtnSetting");
    tour.Look(UIID::SystemSettingView);
    game.Tap("BtnLanguageSwitch");
    tour.Visit(UIID::LanguageSwitchWnd);
    game.Tap("BtnGameSetting");
    tour.Visit(UIID::GameSettingView);
}

} // namespace client
