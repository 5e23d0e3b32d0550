// What a run looks like: fights in each region, the bosses, and the keepers' rooms.
#include "tour/Tour.h"

#include "battle/shell/GameCoreFacade.h"
#include "battle/shell/GameEnvironment.h"
#include "client/support/ShownRun.h"

namespace client {

namespace {

void VisitFight(Tour& tour, TestGame& game, int32_t level, int32_t room, const std::string& name) {
    ShownRun run(game, {.level = level, .rooms = {room}});
    run.PlayUntil(ShownRun::IsFighting);
    tour.Scene(name + "_start");
    run.Play(3);
    tour.Scene(name + "_fight");
    run.PlayUntil([] { return battle::GameEnvironment::Status() == battle::GameStatus::Cleared; });
    run.Play(1.6);
    tour.Scene(name + "_gate");
}

void VisitBoss(Tour& tour, TestGame& game, int32_t level, int32_t room, const std::string& name) {
    ShownRun run(game, {.level = level, .rooms = {room}});
    run.Play(2);
    tour.Scene(name + "_entrance");
    run.PlayUntil(ShownRun::IsFighting);
    run.Play(5);
    tour.Scene(name + "_fight");
}

} // namespace

TOUR(Battle, Woods, Advanced) {
    VisitFight(tour, game, 2, 2, "woods");
}

TOUR(Battle, Castle, Advanced) {
    VisitFight(tour, game, 3, 102, "castle");
}

TOUR(Battle, Armchair, Advanced) {
    VisitBoss(tour, game, 2, 21, "armchair");
}

TOUR(Battle, Clock, Advanced) {
    VisitBoss(tour, game, 3, 121, "clock");
}

} // namespace client
