/*
 * Resolves the language in effect and converts between the game's language values and the
 * system's. Both conversions scan one table of pairs, so a language added there works in both
 * directions. Languages outside the table are logged and become English. The current language is
 * read from the settings on each call, unless English is forced, which leaves the stored choice as
 * it is.
 */
#include "client/services/LocalizationHelper.h"

#include "base/Logger.h"
#include "client/services/GameFunctionController.h"
#include "client/services/Prefs.h"

#include <algorithm>

namespace client::LocalizationHelper {

namespace {

constexpr std::string_view Tag = "语言设置";

// Each value occurs once in its column, so converting a listed language there and back returns the
// same value.
constexpr std::pair<config::LanguageSwitch, SystemLanguage> Languages[] = {
    {config::LanguageSwitch::ChineseSimplified, SystemLanguage::ChineseSimplified},
    {config::LanguageSwitch::English, SystemLanguage::English},
    {config::LanguageSwitch::ChineseTraditional, SystemLanguage::ChineseTraditional},
    {config::LanguageSwitch::Japanese, SystemLanguage::Japanese},
    {config::LanguageSwitch::Korean, SystemLanguage::Korean},
};

bool isOnlyEnglish = false;

} // namespace

void ShowOnlyEnglish(bool isOnly) {
    isOnlyEnglish = isOnly;
}

SystemLanguage GetLanguage() {
    // Returning here also skips Prefs::UILanguage, whose first call can store a default language.
    if (isOnlyEnglish) return SystemLanguage::English;
    return GameDefLanguageToSystemLanguage(Prefs::UILanguage());
}

SystemLanguage GameDefLanguageToSystemLanguage(config::LanguageSwitch language) {
    for (const auto& [game, system] : Languages)
        if (game == language) return system;
    GAME_LOG_T(Tag,
               "[LocalizationHelper:GameDefLanguageToSystemLanguage], "
               "没有找到对应语言{0}设置，使用默认English",
               language);
    return SystemLanguage::English;
}

config::LanguageSwitch SystemLanguageToGameDefLanguage(SystemLanguage language) {
    GAME_LOG_T(Tag, "[LocalizationHelper:SystemLanguageToGameDefLanguage], SystemLanguage: {0}", language);
    for (const auto& [game, system] : Languages)
        if (system == language) return game;
    GAME_LOG_T(Tag,
               "[LocalizationHelper:SystemLanguageToGameDefLanguage], "
               "游戏中定义的语言没有对应系统语言{0}设置，使用默认English",
               language);
    return config::LanguageSwitch::English;
}

bool IsChinese(SystemLanguage language) {
    // The table yields only the two script variants; the general Chinese value can only come from
    // a caller's own argument.
    return language == SystemLanguage::Chinese || language == SystemLanguage::ChineseSimplified ||
           language == SystemLanguage::ChineseTraditional;
}

bool IsChinese() {
    return IsChinese(GetLanguage());
}

bool IsKorean() {
    return GetLanguage() == SystemLanguage::Korean;
}

bool IsShowEntry() {
    const bool isDisabled = GameFunctionController::Instance().IsFunctionDisable(DisableType::LanguageSwitch);
    if (isDisabled) GAME_LOG_T(Tag, "[LocalizationHelper:IsShowEntry], 多语言功能被禁止");
    return !isDisabled;
}

} // namespace client::LocalizationHelper
