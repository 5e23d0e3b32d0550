/*
 * Parses one named failure setting, given as text, into the matching field of Faults.
 */
#include "sandbox/Faults.h"

#include "base/ParseNumber.h"

namespace sandbox {

bool Faults::Set(std::string_view name, std::string_view value) {
    const auto number = base::ParseNumber<double>(value);
    if (!number) return false;
    // Member pointers let one loop serve all the probabilities: 'drop' with '0.1' sets this->drop
    // to 0.1. A delay loses its fraction, and a seed restarts the random sequence, so failures can
    // be repeated.
    const std::pair<std::string_view, double Faults::*> kinds[] = {
        {"lose", &Faults::lose}, {"drop", &Faults::drop}, {"repeat", &Faults::repeat}, {"reorder", &Faults::reorder},
        {"cut", &Faults::cut},   {"lie", &Faults::lie},   {"refuse", &Faults::refuse}};
    for (const auto& [kind, member] : kinds) {
        if (kind != name) continue;
        this->*member = *number;
        return true;
    }
    if (name == "delay")
        delay = static_cast<int>(*number);
    else if (name == "seed")
        random.seed(static_cast<unsigned>(*number));
    else
        return false;
    return true;
}

} // namespace sandbox
