// The frames that most windows, rows and cards share. A layout names one and fills its slots (docs/ui.md):
//
//   "HelpMain": {"frame": "popup", "title": ["帮助", "Help"], "close": "ButtonClose", "body": ["list"]}
//
// The frames themselves are templates in data/ui/Theme/Frames.json. This file expands a template into elements and the
// Flow that places them.
#pragma once

#include "platform/ui/layout/Design.h"

#include <string_view>

namespace base {
class Json;
}

namespace platform::ui {

class Frames {
public:
    // A text that can't be parsed is logged and leaves the frames as they were.
    static void Load(std::string_view json);
    // Replaces the generated look of `design` with the frame that `layout` names. `item` names it in warnings.
    static void Apply(ItemDesign& design, const base::Json& layout, const std::string& item);
    // The layout of a plain button of this look; null for an unknown look.
    static const base::Json& ButtonLook(std::string_view name);
};

} // namespace platform::ui
