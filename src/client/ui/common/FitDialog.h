// Fits a dialog's height to its text: what is above the text moves up, what is below moves down, and the background
// grows. Beyond three quarters of the screen the font shrinks.
#pragma once

#include "client/Names.h"

namespace platform::ui {
class Component;
class TextField;
} // namespace platform::ui

namespace client {

// The text must be a child of the dialog and already hold its new content.
void FitDialog(const platform::ui::Component& dialog, platform::ui::TextField& text);

} // namespace client
