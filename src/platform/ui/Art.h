// The pictures of items, skills, buttons and the like, drawn for their names.
//
// Characters are drawn from their models (render/Portrait.h). For the rest, data/ui/Theme/Art.json tells which icon a word in a name stands for. Icons come from the icon package that
// tools/setup installs; on a machine without it, and for words without a row, a name still has its own colour and sign.
#pragma once

#include "base/Delegate.h"
#include "platform/draw/Picture.h"

#include <optional>
#include <string>
#include <string_view>

namespace platform::ui {

class Art {
public:
    // The table, and what reads the icon package's icons.json at first use. Without it the source tree's is taken.
    static void Load(std::string_view json, base::Delegate<std::optional<std::string>()> readIcons);

    static Sprite Picture(std::string_view name);
    // Whether the table has a word of the name, as buttons ask before they show an icon.
    static bool Knows(std::string_view name);
};

} // namespace platform::ui
