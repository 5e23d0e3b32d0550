#pragma once

#include <functional>

namespace framework {

class UIBase;

// For measurements: called after each view that UIManager::Show opens, with the seconds that it took.
inline std::function<void(UIBase& view, double seconds)> OnViewOpened;

} // namespace framework
