/*
 * Records the player's ID and register time, which tell whether a new login reached the same
 * player.
 */
#include "client/session/PlayerController.h"
#include "client/support/Holdings.h"

namespace client {

HOLDINGS(Player) {
    const PlayerController& player = PlayerController::Instance();
    holdings.Add("player id", player.PlayerID);
    holdings.Add("register time", player.RegisterTime);
}

} // namespace client
