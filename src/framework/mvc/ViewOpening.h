#pragma once

#include <functional>

namespace framework {

class UIBase;

// For measurements: called after UIManager::Show has opened a view, with the time it took in seconds.
inline std::function<void(UIBase& view, double seconds)> OnViewOpened;

} // namespace framework
