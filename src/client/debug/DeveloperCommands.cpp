/*
 * Holds the registered console commands in a local static, so that source files can register in
 * any order, and finds one by its exact name.
 */
#include "client/debug/DeveloperCommands.h"

#include <algorithm>

namespace client {

std::vector<DeveloperCommand>& DeveloperCommand::All() {
    static std::vector<DeveloperCommand> commands;
    return commands;
}

// The pointer leads into the vector, so a later registration can invalidate it.
const DeveloperCommand* DeveloperCommand::Find(std::string_view opCode) {
    const auto found = std::ranges::find(All(), opCode, &DeveloperCommand::opCode);
    return found == All().end() ? nullptr : &*found;
}

} // namespace client
