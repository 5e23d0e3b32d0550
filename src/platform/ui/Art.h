// The pictures of items, skills, buttons and the like, drawn for their names.
//
// data/ui/Theme/Art.json tells which icon a word in a name stands for. Icons come from the icon package that
// tools/setup installs; on a machine without it, and for words without a row, a name still has its own colour and sign.
#pragma once

#include "platform/draw/Picture.h"

#include <string_view>

namespace platform::ui {

class Art {
public:
    static void Load(std::string_view json);
    // Where the icon package's icons.json lies; tried in turn at first use.
    static void SetIconFile(std::string_view path);

    static Sprite Picture(std::string_view name);
    // Whether the table has a word of the name, as buttons ask before they show an icon.
    static bool Knows(std::string_view name);
};

} // namespace platform::ui
