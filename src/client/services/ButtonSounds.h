// Buttons without a sound of their own ("sfx=" in their custom data) click with those of the table Sound.
#pragma once

namespace platform::ui {
class Element;
}

namespace client {

// For all buttons below `root`, now and later.
void AddDefaultButtonSounds(platform::ui::Element& root);

} // namespace client
