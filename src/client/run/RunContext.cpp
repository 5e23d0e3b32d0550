#include "client/run/RunContext.h"

#include <memory>
#include <optional>

namespace client {

namespace {

std::optional<base::Context::Scope> inside;

} // namespace

// Always at one place: whoever still returns to the context of an old run finds the new one. It outlives all that may
// refer to it while the program ends.
base::Context& RunContext::Battle() {
    static base::Context& battle = *new base::Context();
    return battle;
}

void RunContext::Renew() {
    Leave();
    std::destroy_at(&Battle());
    std::construct_at(&Battle());
    Enter();
}

void RunContext::Enter() {
    if (&base::Context::Current() != &Battle()) inside.emplace(Battle());
}

void RunContext::Leave() {
    inside.reset();
}

} // namespace client
