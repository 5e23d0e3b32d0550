// Tells whether a touch is on the UI or on the world behind it.
#pragma once

namespace client::InputHelper {

bool IsOverGUI();
// For a press that began in this frame.
bool IsPressedOnGUI();

} // namespace client::InputHelper
