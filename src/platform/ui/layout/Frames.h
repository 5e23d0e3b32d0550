// Common layouts for windows, rows and cards. An item's layout names a frame and fills its slots (docs/ui.md):
//
//   "HelpMain": {"frame": "popup", "title": ["帮助", "Help"], "close": "ButtonClose", "body": ["list"]}
//
// Frames are defined as templates in data/ui/Theme/Frames.json. This class expands a template into elements and the
// Flow that arranges them.
#pragma once

#include "platform/ui/layout/Design.h"

#include <string_view>

namespace base {
class Json;
}

namespace platform::ui {

class Frames {
public:
    // Invalid JSON is logged and leaves the current frames unchanged.
    static void Load(std::string_view json);
    // Replaces the generated look of `design` with the frame that `layout` names. `item` names it in warnings.
    static void Apply(ItemDesign& design, const base::Json& layout, const std::string& item);
    // The layout of a plain button of this look; null for an unknown look.
    static const base::Json& ButtonLook(std::string_view name);
};

} // namespace platform::ui
