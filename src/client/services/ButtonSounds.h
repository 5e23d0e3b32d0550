// Everything that answers a tap clicks with a sound of the table Sound, unless it has one of its own ("sfx=" in its
// custom data).
#pragma once

namespace platform::ui {
class Element;
}

namespace client {

// For all elements below `root`, now and later.
void AddDefaultClickSounds(platform::ui::Element& root);

} // namespace client
