// How an event reaches the client's handler. What the client does with it can't disturb the battle.
#pragma once

#include "base/Context.h"
#include "base/Multicast.h"
#include "battle/shell/GameRisingEvent.h"
#include "battle/shell/IGameEventHandler.h"

namespace battle {

struct ClientHandler {
    Ref<IGameEventHandler> handler;
};

template <class F>
void GameRisingEvent::Tell(F tell) {
    const Ref<IGameEventHandler> handler = Context::Local<ClientHandler>().handler;
    if (!handler) return;
    try {
        tell(*handler);
    } catch (...) {
        base::detail::LogCallbackException("of a battle's event");
    }
}

} // namespace battle
