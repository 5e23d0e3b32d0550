// The player's language, and conversions between the game's and the devices' names for languages.
#pragma once

#include "config/enums/LanguageSwitch.h"
#include "framework/localization/SystemLanguage.h"

namespace client::LocalizationHelper {

framework::SystemLanguage GetLanguage();
// Forces English until the process ends, for when no font has the other languages' letters.
void ShowOnlyEnglish(bool isOnly);
// Languages that the game doesn't have give English.
framework::SystemLanguage GameDefLanguageToSystemLanguage(config::LanguageSwitch language);
config::LanguageSwitch SystemLanguageToGameDefLanguage(framework::SystemLanguage language);

bool IsChinese(framework::SystemLanguage language);
bool IsChinese();
bool IsKorean();
// Whether the player may choose a language.
bool IsShowEntry();

} // namespace client::LocalizationHelper
