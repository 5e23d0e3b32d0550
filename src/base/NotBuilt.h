// Calls into subsystems that are still to come.
//
//   Ref<Mail> mail = NotBuilt("MailController.OpenMail");   logs one error for the call, and answers "none"
//
// NotBuiltCalls() lists all that were met so far; `grep -rn 'NotBuilt('` lists all that are left.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace base {

// Turns into the "none" of whatever is expected.
struct None {
    template <class T>
    operator T() const {
        return T();
    }
};

None NotBuilt(std::string_view call);
std::vector<std::string> NotBuiltCalls();

} // namespace base
