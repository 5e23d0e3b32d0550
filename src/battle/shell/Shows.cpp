/*
 * Keeps the presentation in context-local state: SetGameShows takes a share in its ownership,
 * while GameShows returns it without passing ownership on.
 */
#include "battle/shell/Shows.h"

#include "base/Context.h"

namespace battle {

namespace {
struct ShowsState {
    Ref<IGameShows> gameShows;
};
} // namespace

Maybe<IGameShows> Shows::GameShows() {
    return Context::Local<ShowsState>().gameShows.Get();
}

void Shows::SetGameShows(Ref<IGameShows> gameShows) {
    Context::Local<ShowsState>().gameShows = std::move(gameShows);
}

} // namespace battle
