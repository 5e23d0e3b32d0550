// Marks calls into subsystems that aren't implemented yet.
//
//   Ref<Mail> mail = NotBuilt("MailController.OpenMail");   logs one error for the call, and returns null
//
// NotBuiltCalls() lists the calls reached so far; `grep -rn 'NotBuilt('` lists all that remain.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace base {

// Converts to the default value of any type.
struct None {
    template <class T>
    operator T() const {
        return T();
    }
};

None NotBuilt(std::string_view call);
std::vector<std::string> NotBuiltCalls();

} // namespace base
