// UI packages that windows need in addition to the dependencies of their own package.
#pragma once

#include <span>
#include <string_view>

namespace client::UIPackageManualDepend {

// The key is a package or "Package/Component". Most keys give an empty list.
std::span<const std::string_view> Find(std::string_view key);

} // namespace client::UIPackageManualDepend
