/*
 * Serves consecutive ids from a counter kept in Context: after SetInitNo(100), Gen returns 100,
 * then 101, while GetSequence then gives 102 and InitSequence still gives 100.
 */
#include "battle/util/UniqueID.h"

#include "base/Context.h"
#include "base/Logger.h"

namespace battle {

namespace {
struct State {
    int32_t initSequence = 0;
    int32_t sequence = 0;
};
} // namespace

void UniqueID::SetInitNo(int32_t initNo) {
    Context::Local<State>() = {initNo, initNo};
    GAME_LOG("SetInitNo:{0}", initNo);
}

int32_t UniqueID::Gen() {
    return Context::Local<State>().sequence++;
}

int32_t UniqueID::GetSequence() {
    return Context::Local<State>().sequence;
}

int32_t UniqueID::InitSequence() {
    return Context::Local<State>().initSequence;
}

} // namespace battle
