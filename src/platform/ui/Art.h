// Pictures of items, skills, buttons and so on, generated from their names.
//
// data/ui/Theme/Art.json maps words in a name to icons. Icons come from the package that tools/setup installs; without
// it, and for unmapped words, a name gets a generated colour and symbol.
// Characters and what players can own are drawn from their models instead (render/Portrait.h).
#pragma once

#include "base/Delegate.h"
#include "platform/draw/Picture.h"

#include <optional>
#include <string>
#include <string_view>

namespace platform::ui {

class Art {
public:
    // Loads the word table, and a function that reads icons.json on first use; the default reads it from the source
    // tree.
    static void Load(std::string_view json, base::Delegate<std::optional<std::string>()> readIcons);

    static Sprite Picture(std::string_view name);
    // One of these pictures, or a smaller copy of it for a width of so many pixels: fine lines flicker and break when a
    // picture is drawn at less than half of its size.
    static Sprite Fitting(const Sprite& picture, float pixels);
    // Whether a word of the name is mapped. Buttons only show an icon then.
    static bool Knows(std::string_view name);
};

} // namespace platform::ui
