#include "config/Checker.h"

namespace config {

std::vector<std::string> Check(const Config& config) {
    std::vector<std::string> faults;
    if (!config.Global) faults.push_back("Global: the table is missing");
    return faults;
}

} // namespace config
