// The scope of a call from outside into the battle: a frame, an input, a loaded scene.
//
// The client may end the battle in any callback, even during a call. The battle then ends when the call returns, and
// sends no more events to the client.
#pragma once

#include "base/Context.h"

namespace battle {

class BattleCall {
public:
    explicit BattleCall(base::Context& context = base::Context::Current());
    ~BattleCall();
    BattleCall(const BattleCall&) = delete;
    BattleCall& operator=(const BattleCall&) = delete;

    // Returns true if the battle can't end now. It then ends as soon as possible.
    static bool DefersEnd();
    static bool IsEnding();

private:
    const base::Context::Scope inside_;
};

} // namespace battle
