#include "base/Delegate.h"

namespace base::detail {

// GCC prints "... [with auto Method = &ns::Hud::OnHit; ...]", Clang "... [Method = &ns::Hud::OnHit]".
std::string_view MethodName(std::string_view text) {
    text.remove_prefix(text.find("Method = ") + 9);
    text = text.substr(0, text.find_first_of(";]"));
    while (text.ends_with(')')) text.remove_suffix(1);
    return text.substr(text.find_last_of(":& ") + 1);
}

} // namespace base::detail
