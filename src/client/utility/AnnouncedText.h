// Texts that servers send in several languages at once: {"chs": "...", "en": "..."}.
#pragma once

#include <array>
#include <optional>
#include <string>
#include <string_view>

namespace client {

// Returns the codes of the languages in which a player with this code reads a text, in order of preference.
std::array<std::string_view, 3> ReadableLanguages(std::string_view code);
// Returns the text in the first of these languages that the document has, or nullopt if it has none or is invalid. With
// `wrapper`, the languages are read from the document's member of that name.
std::optional<std::string> PickLanguage(const std::string& document, std::string_view code,
                                        std::string_view wrapper = {});
// The same for the player's language. A missing text is logged.
std::optional<std::string> TranslateAnnounceContent(const std::string& text);
// Replaces each "@@UTC" by the game's time zone, such as "UTC+8".
std::string WithTimeZone(std::string text);

} // namespace client
