// The components that show a buff on a bar: one icon for each buff, or one icon with a count.
#pragma once

#include "ui/BattleInside.h"

namespace platform::ui::BattleInside {

class UI_BuffIcon : public UI_BuffIconBase {
public:
    // The name of a picture in this package.
    void SetIcon(std::string_view icon) override;
};

class UI_BuffNum : public UI_BuffNumBase {
public:
    void SetIcon(std::string_view icon) override;
    void SetNum(int32_t num);
};

} // namespace platform::ui::BattleInside
