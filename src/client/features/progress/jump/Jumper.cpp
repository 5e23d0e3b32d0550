/*
 * Holds the table of jump rules by window type, which JUMPER lines fill and UiJumper reads.
 */
#include "client/features/progress/jump/Jumper.h"

#include "base/Exceptions.h"

#include <map>

namespace client {

namespace {

// Filled during static initialisation.
std::map<config::UIJumpWndType, Jumper>& Jumpers() {
    // Built on first use, so registrations work in whatever order the source files' static
    // initialisers run.
    static std::map<config::UIJumpWndType, Jumper> jumpers{{config::UIJumpWndType::None, {}}};
    return jumpers;
}

} // namespace

const Jumper& JumperFactory::Generate(const JumpLink& link) {
    const auto found = Jumpers().find(link.WndType);
    if (found == Jumpers().end()) ThrowOutOfRange(static_cast<int32_t>(link.WndType), Jumpers().size());
    return found->second;
}

bool JumperFactory::Add(config::UIJumpWndType type, const Jumper& jumper) {
    // The first registration of a type stays; a second changes nothing and returns false.
    return Jumpers().emplace(type, jumper).second;
}

} // namespace client
