// Finds forbidden words in text that the player typed. Letter case and separators inside a word are ignored.
//
//   if (!IllegalWordDetection::DetectIllegalWords(name).empty()) return ShowTips(MessageType::RenameFailedByIllegal);
//
// Texts are UTF-8; positions and lengths count UTF-16 code units. Main thread only.
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace client {

class IllegalWordDetection {
public:
    // Adds to the words that are already loaded.
    static void Init(const std::vector<std::string_view>& badWords);
    // Start position to length. From each position the shortest word of two or more characters wins.
    static std::map<int32_t, int32_t> DetectIllegalWords(std::string_view text);
    // Replaces every character of every match with the first character of the mask.
    static std::string Filter(std::string_view text, std::string_view mask = "*");

    // Lowers the ASCII capitals only.
    static std::string OriginalToLower(std::string_view text);
    // True if the text has an ASCII capital.
    static bool EnsuranceLower(std::string_view text);
};

} // namespace client
