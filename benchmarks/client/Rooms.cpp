#include "benchmarks/Bench.h"
#include "battle/config/ConfigData.h"
#include "battle/levels/MapData.h"
#include "battle/shell/ILevelShows.h"
#include "battle/shell/Shows.h"
#include "client/support/ShownRun.h"
#include "config/records/RoomDefine.h"
#include "platform/screen/Screen.h"

namespace {

// From the core's request to the first painted picture, for a room of the other region, whose model isn't loaded.
BENCH("room_show_ms", "ms") {
    client::TestGame game(client::TestAccount::Advanced);
    const client::ShownRun run(game, {.rooms = {11}});
    game.Run(2);
    battle::ILevelShows& level = *battle::Shows::GameShows()->LevelShows();
    bool isCastle = false;
    return 1e3 * bench::Fastest(8, [&] {
        isCastle = !isCastle;
        level.UnloadSceneAsset();
        const auto request = level.RequestSceneAsset(isCastle ? 3 : 1, battle::ConfigData().GetRoomByID(isCastle ? 102 : 2));
        while (!request.IsDone()) game.Step(0);
        bench::Keep(platform::Screen::Capture());
    });
}

} // namespace
