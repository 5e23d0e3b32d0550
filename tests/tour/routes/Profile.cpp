/*
 * Starts at the player's icon in the hall and goes by taps through the profile, the rename window
 * and the avatar settings.
 */
#include "tour/Tour.h"

namespace client {

TOUR(Profile, Own, Advanced) {
    game.Tap("HallView/ComPlayerIcon");
    tour.Look("PlayerInfoView", "own");
    game.Tap("RenameBtn");
    tour.Visit("RenameView");
    game.Tap("CurPlayerIcon");
    tour.Look("AvatarSettingMainView");
    game.Tap("AvatarSettingMainView/ListPlayerIcon/0");
    tour.Look("AvatarSettingMainView", "details");
}

} // namespace client
