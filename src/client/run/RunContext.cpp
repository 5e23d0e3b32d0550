#include "client/run/RunContext.h"

#include <memory>
#include <optional>

namespace client {

namespace {

std::optional<base::Context::Scope> inside;

} // namespace

// The address never changes, so a scope that restores an old run's context finds the new one. Never freed, because
// static objects may refer to it at exit.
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
