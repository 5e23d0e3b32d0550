// A call from outside into the battle, for as long as it takes: a frame, an input, a scene that has loaded.
//
// The client may end the battle whenever it is told of something, in the middle of a call. The battle then ends behind
// it, and tells the client nothing more.
#pragma once

#include "base/Context.h"

namespace battle {

class BattleCall {
public:
    explicit BattleCall(base::Context& context = base::Context::Current());
    ~BattleCall();
    BattleCall(const BattleCall&) = delete;
    BattleCall& operator=(const BattleCall&) = delete;

    // Whether the battle can't end right now. It will then, as soon as it can.
    static bool DefersEnd();
    static bool IsEnding();

private:
    const base::Context::Scope inside_;
};

} // namespace battle
