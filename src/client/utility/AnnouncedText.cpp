/*
 * Picks the player's language out of a JSON document of translations and puts the game's time zone
 * into texts. TranslateAnnounceContent passes the current language code to PickLanguage, which
 * tries the codes from ReadableLanguages in turn.
 */
#include "client/utility/AnnouncedText.h"

#include "base/Exceptions.h"
#include "base/Json.h"
#include "base/Logger.h"
#include "client/Names.h"
#include "framework/localization/LocalizationManager.h"
#include "framework/time/TimeController.h"

namespace client {

std::array<std::string_view, 3> ReadableLanguages(std::string_view code) {
    // "cht" gives cht, chs, en; "de" gives de, en, en, where the repeated entry changes nothing.
    // The first view points into the caller's code, which must live as long as the result.
    return {code, code == "cht" ? "chs" : "en", "en"};
}

std::optional<std::string> PickLanguage(const std::string& document, std::string_view code, std::string_view wrapper) {
    // An unknown player language gets no text, not even the English one.
    if (code.empty() || code == "unknown" || document.empty()) return std::nullopt;
    try {
        const Json parsed = Json::Parse(document);
        const Json& texts = wrapper.empty() ? parsed : parsed[wrapper];
        for (const std::string_view language : ReadableLanguages(code))
            if (const Json& text = texts[language]; text.IsString()) return text.AsString();
    } catch (const FormatException&) { // treated like a missing language
    }
    return std::nullopt;
}

std::optional<std::string> TranslateAnnounceContent(const std::string& text) {
    const std::string_view code = LocalizationManager::Instance().GetCurrentLocalLanguageCode();
    std::optional<std::string> translated = PickLanguage(text, code);
    if (text.empty()) GAME_LOG_T("公告", "公告内容为空");
    if (!translated) GAME_LOG_T("公告", "维护的公告没有{0}语言的内容", code);
    return translated;
}

std::string WithTimeZone(std::string text) {
    constexpr std::string_view Placeholder = "@@UTC";
    const std::string zone = "UTC" + TimeController::Instance().DisplayZone();
    // The search goes on behind the inserted zone, so replaced text is not scanned again.
    for (size_t at = text.find(Placeholder); at != text.npos; at = text.find(Placeholder, at + zone.size()))
        text.replace(at, Placeholder.size(), zone);
    return text;
}

} // namespace client
