// A fixed text of a layout, written in the layout file as ["中文", "English"]. Players of other languages see English.
#pragma once

#include <string>

namespace platform::ui {

struct Caption {
    // Called whenever an element is built. Unset: English.
    static inline bool (*IsChinese)() = nullptr;

    static const std::string& Pick(const std::string& english, const std::string& chinese) {
        return !chinese.empty() && IsChinese && IsChinese() ? chinese : english;
    }
};

} // namespace platform::ui
