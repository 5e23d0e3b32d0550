// UI packages that windows need beside those that their own package names.
#pragma once

#include <span>
#include <string_view>

namespace client::UIPackageManualDepend {

// By a package, or by "Package/Component". Empty for most.
std::span<const std::string_view> Find(std::string_view key);

} // namespace client::UIPackageManualDepend
