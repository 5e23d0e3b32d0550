// The display form of any player's name.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace client {

struct CharacterDataHelper {
    // The name itself, or a default name made from the player's id if it is empty. Very long names are cut, and the
    // result is valid UTF-8 in one line.
    static std::string GetNameNormalization(int64_t uid, std::string_view name);
    // The same, but the current name of the player, whatever a list says.
    static std::string GetDisplayName(int64_t uid, std::string_view name);
};

} // namespace client
