// Rolls a text that is taller than its frame from top to bottom, again and again, at the speed of the tuning values.
//
//   scrolling_.Run(RollText(*title, frame->Height()));      the text returns to its place when the scope ends
#pragma once

#include "base/Task.h"
#include "client/Names.h"

namespace platform::ui {
class TextField;
}

namespace client {

Task<> RollText(ui::TextField& field, float frameHeight);

} // namespace client
