/*
 * Counts nested calls per context and holds back an end requested during them: DefersEnd sets a
 * flag, and the destructor of the outermost call clears it and quits.
 */
#include "battle/shell/BattleCall.h"

#include "base/Multicast.h"
#include "battle/Names.h"
#include "battle/shell/GameCoreFacade.h"

#include <utility>

namespace battle {

namespace {
struct CallState {
    int32_t calls = 0; // nesting depth
    bool isEnding = false;

    static CallState& Current() { return Context::Local<CallState>(); }
};
} // namespace

BattleCall::BattleCall(Context& context) : inside_(context) {
    CallState::Current().calls++;
}

BattleCall::~BattleCall() {
    CallState& state = CallState::Current();
    if (state.calls == 0) return; // another battle has replaced this one
    // An inner call leaves the flag for the outermost one. Depth is already 0 when Quit runs, so
    // DefersEnd then returns false.
    if (--state.calls > 0 || !std::exchange(state.isEnding, false)) return;
    try {
        GameCoreFacade::Quit();
    } catch (...) {
        // An exception that left a destructor would terminate the program.
        base::detail::LogCallbackException("of a battle's end");
    }
}

bool BattleCall::DefersEnd() {
    CallState& state = CallState::Current();
    if (state.calls > 0) state.isEnding = true;
    return state.calls > 0;
}

bool BattleCall::IsEnding() {
    return CallState::Current().isEnding;
}

} // namespace battle
