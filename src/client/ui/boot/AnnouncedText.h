// Texts that servers send in several languages at once: {"chs": "...", "en": "..."}.
#pragma once

#include <optional>
#include <string>

namespace client {

// In the player's language. Nothing, and a line in the log, when the text doesn't have it, or is no such text.
std::optional<std::string> TranslateAnnounceContent(const std::string& text);

} // namespace client
