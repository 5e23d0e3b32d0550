// A dialog as high as its text needs: what lies above the text moves up, what lies below moves down, and the sheet
// behind it grows. Beyond three quarters of the screen the letters shrink.
#pragma once

#include "client/Names.h"

namespace platform::ui {
class Component;
class TextField;
} // namespace platform::ui

namespace client {

// The text is a child of the dialog, and has its new content already.
void FitDialog(const platform::ui::Component& dialog, platform::ui::TextField& text);

} // namespace client
