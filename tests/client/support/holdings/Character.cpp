/*
 * Records the character's name, levels and worn portrait and frame as CharacterController knows
 * them, each unconditionally, so that a value the client loses over a new login shows up as
 * changed.
 */
#include "client/features/progress/character/CharacterController.h"
#include "client/support/Holdings.h"

namespace client {

HOLDINGS(Character) {
    const CharacterController& character = CharacterController::Instance();
    holdings.Add("character name", character.Name());
    holdings.Add("character renamed", character.HaveRenamed());
    holdings.Add("character level", character.CharacterLv());
    holdings.Add("world level", character.WorldLv());
    holdings.Add("top world level", character.TopWorldLv());
    holdings.Add("worn portrait", character.HeadID());
    holdings.Add("worn frame", character.AvatarFrameID());
}

} // namespace client
