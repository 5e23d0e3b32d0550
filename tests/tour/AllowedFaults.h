// The deliberate exceptions from the tour's checks, read from allowed.tsv.
#pragma once

#include <string_view>

namespace client {

bool IsAllowedFault(std::string_view view, std::string_view kind, std::string_view element);

} // namespace client
