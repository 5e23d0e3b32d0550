// A level's name in the form that suits its kind. The pause and score windows have one text field for each form.
#pragma once

#include "base/Object.h"
#include "client/Names.h"

#include <cstdint>

namespace platform::ui {
class TextField;
}

namespace client {

enum class LevelTitleForm : int32_t { Plain, Region, Branch, Racing, BossRush, Trophy };

struct LevelTitleFields {
    ui::TextField* plain = nullptr;
    ui::TextField* region = nullptr;
    ui::TextField* branch = nullptr;
    ui::TextField* racing = nullptr;
    ui::TextField* bossRush = nullptr;
    ui::TextField* trophy = nullptr;
};

// Fills the plain field and the field of the level's form. Returns the form to show: Plain if the window has no field
// for the level's own.
LevelTitleForm FillLevelTitle(int32_t levelID, const LevelTitleFields& fields);

} // namespace client
