// The player's language, as the game's settings and as devices name it.
#pragma once

#include "config/enums/LanguageSwitch.h"
#include "framework/localization/SystemLanguage.h"

namespace client::LocalizationHelper {

framework::SystemLanguage GetLanguage();
// No font has the letters of the others: English, whatever the player chose, until the program ends.
void ShowOnlyEnglish(bool isOnly);
// English for those that the game doesn't have.
framework::SystemLanguage GameDefLanguageToSystemLanguage(config::LanguageSwitch language);
config::LanguageSwitch SystemLanguageToGameDefLanguage(framework::SystemLanguage language);

bool IsChinese(framework::SystemLanguage language);
bool IsChinese();
bool IsKorean();
// Whether the player may choose a language.
bool IsShowEntry();

} // namespace client::LocalizationHelper
