#include "battle/shell/Shows.h"

#include "base/Context.h"

namespace battle {

namespace {
struct State {
    Ref<IGameShows> gameShows;
};
} // namespace

Maybe<IGameShows> Shows::GameShows() {
    return Context::Local<State>().gameShows.Get();
}

void Shows::SetGameShows(Ref<IGameShows> gameShows) {
    Context::Local<State>().gameShows = std::move(gameShows);
}

} // namespace battle
