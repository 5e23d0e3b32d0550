#include "client/run/RunContext.h"

#include "base/Context.h"

#include <optional>

namespace client {

namespace {

// Always at this place: whoever still returns to the context of an old run finds the new one.
std::optional<base::Context> battle;
std::optional<base::Context::Scope> inside;

} // namespace

void RunContext::Renew() {
    Leave();
    battle.emplace();
    Enter();
}

void RunContext::Enter() {
    if (!battle || &base::Context::Current() == &*battle) return;
    inside.reset();
    inside.emplace(*battle);
}

void RunContext::Leave() {
    inside.reset();
}

} // namespace client
