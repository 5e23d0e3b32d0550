// Whether the player's finger is on the interface or on the world behind it.
#pragma once

namespace client::InputHelper {

bool IsOverGUI();
// A press that began in this frame.
bool IsPressedOnGUI();

} // namespace client::InputHelper
