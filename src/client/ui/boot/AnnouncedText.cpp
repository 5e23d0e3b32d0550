/*
 * Uses the current language code as the key into a JSON text. Empty text, text that can't be
 * parsed and a missing language all give the caller the same empty result; only the log tells an
 * empty text from the others.
 */
#include "client/ui/boot/AnnouncedText.h"

#include "base/Json.h"
#include "base/Logger.h"
#include "client/Names.h"
#include "framework/localization/LocalizationManager.h"

namespace client {

namespace {

constexpr std::string_view LogTag = "公告";

void Note(std::string_view text) {
    GAME_LOG_T(LogTag, "{0}", text);
}

} // namespace

std::optional<std::string> TranslateAnnounceContent(const std::string& text) {
    const std::string code(LocalizationManager::Instance().GetCurrentLocalLanguageCode());
    if (text.empty()) {
        Note("公告内容为空");
        return std::nullopt;
    }
    try {
        const Json languages = Json::Parse(text);
        // An entry that isn't a string counts as missing: for "en", {"en": 5} gives nothing.
        if (!code.empty() && languages[code].IsString()) return languages[code].AsString();
    } catch (const FormatException&) { // as without the language
    }
    Note("维护的公告没有" + code + "语言的内容");
    return std::nullopt;
}

} // namespace client
