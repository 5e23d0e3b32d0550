/*
 * Searches the recorded calls by operation name and prints them in the order in which they were
 * added.
 */
#include "battle/shell/CallLog.h"

#include <algorithm>

namespace battle {

int32_t CallLog::Count(std::string_view operation) const {
    return static_cast<int32_t>(std::ranges::count(calls_, operation, &Call::operation));
}

// Searches from the newest call back. The result points into calls_, so a later Add or Clear can
// invalidate it.
Maybe<const Call> CallLog::Last(std::string_view operation) const {
    const auto found =
        std::find_if(calls_.rbegin(), calls_.rend(), [=](const Call& call) { return call.operation == operation; });
    return found == calls_.rend() ? nullptr : &*found;
}

std::string CallLog::Text() const {
    std::string text;
    for (const Call& call : calls_) {
        text += call.operation;
        text += "(";
        for (size_t i = 0; i < call.arguments.size(); i++) text += (i ? ", " : "") + call.arguments[i].Text();
        text += ")\n";
    }
    return text;
}

} // namespace battle
